/** The entries that have a tier, lowest tier first, in their own order within a tier. */
export function ranked<T>(
  entries: readonly T[],
  tierOf: (entry: T, place: number) => number | undefined,
): T[] {
  const tiers = new Map<number, T[]>();
  for (let place = 0; place < entries.length; place++) {
    const entry = entries[place] as T;
    const tier = tierOf(entry, place);
    if (tier === undefined) continue;
    const same = tiers.get(tier);
    if (same) same.push(entry);
    else tiers.set(tier, [entry]);
  }
  const lists = [...tiers].sort(([a], [b]) => a - b).map(([, same]) => same);
  // For tens of thousands of hits this is several times faster than `flat`.
  return ([] as T[]).concat(...lists);
}
