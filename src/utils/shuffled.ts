/** A copy in random order. */
export function shuffled<T>(list: readonly T[], random = Math.random): T[] {
  const copy = [...list];
  for (let last = copy.length - 1; last > 0; last--) {
    // `last + 1` lets an item stay in its place: with `last` 3, a random 0.9 gives 3.
    const other = Math.floor(random() * (last + 1));
    [copy[last], copy[other]] = [copy[other] as T, copy[last] as T];
  }
  return copy;
}
