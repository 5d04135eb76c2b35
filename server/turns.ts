type Go = () => void;

/**
 * Runs at most `atOnce` pieces of work at a time. Each caller has one place in the queue, and after
 * his turn joins its end again: nobody waits for all that another one has sent.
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
