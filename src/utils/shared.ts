/** Calls for the same thing share one request while it is under way; a later call loads it anew. */
export function shared<Thing, More extends unknown[], Answer>(
  load: (thing: Thing, ...more: More) => Promise<Answer>,
  keyOf: (thing: Thing) => string,
): typeof load {
  const underWay = new Map<string, Promise<Answer>>();
  return (thing, ...more) => {
    const key = keyOf(thing);
    const loading = underWay.get(key) ?? load(thing, ...more).finally(() => underWay.delete(key));
    underWay.set(key, loading);
    return loading;
  };
}
