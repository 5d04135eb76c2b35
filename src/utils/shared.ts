/** Whoever asks for the same thing while it is on its way gets that answer; later it is asked for anew. */
export function shared<Asked extends unknown[], Answer>(
  load: (key: string, ...asked: Asked) => Promise<Answer>,
): typeof load {
  const underWay = new Map<string, Promise<Answer>>();
  return (key, ...asked) => {
    const loading = underWay.get(key) ?? load(key, ...asked).finally(() => underWay.delete(key));
    underWay.set(key, loading);
    return loading;
  };
}
