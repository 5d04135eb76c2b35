type Go = () => void;

/**
 * Lets a few pieces of work go on at a time. Of each caller one stands in the queue: his next one
 * joins its end when that one's turn has come, so that nobody waits behind all that another sent.
 */
export function inTurns(atOnce: number) {
  let underWay = 0;
  const waiting = new Map<string, Go[]>();

  function callNext(): void {
    const [first] = waiting;
    if (!first) return void underWay--;
    const [caller, [go, ...later]] = first;
    waiting.delete(caller);
    if (later.length > 0) waiting.set(caller, later);
    go?.();
  }

  return async <T>(caller: string, work: () => Promise<T>): Promise<T> => {
    if (underWay < atOnce) underWay++;
    else {
      await new Promise<void>((go) => {
        waiting.set(caller, [...(waiting.get(caller) ?? []), go]);
      });
    }
    try {
      return await work();
    } finally {
      callNext();
    }
  };
}
