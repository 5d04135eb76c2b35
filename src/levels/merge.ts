import { isRecord } from '@/text/record';

/** The levels that were passed, by study language: each entry is "language:level". */
export type Progress = Readonly<Record<string, readonly string[]>>;

/** Older entries are level ids alone, and a list may come as a record whose keys are entries. */
function entriesOf(language: string, value: unknown): string[] {
  const entries = Array.isArray(value) ? value : isRecord(value) ? Object.keys(value) : [];
  const texts = entries.filter((entry): entry is string => typeof entry === 'string');
  return texts.map((entry) => (entry.includes(':') ? entry : `${language}:${entry}`));
}

/** Merges progress into one list for each language, without repeats; earlier arguments come first. */
export function mergeProgressData(...all: unknown[]): Progress {
  const merged = new Map<string, string[]>();
  for (const progress of all) {
    if (!isRecord(progress) || Array.isArray(progress)) continue;
    for (const [language, value] of Object.entries(progress)) {
      const before = merged.get(language) ?? [];
      merged.set(language, [...new Set([...before, ...entriesOf(language, value)])]);
    }
  }
  return Object.fromEntries(merged);
}

/** The entries of `progress` that `other` lacks; languages without any are left out. */
export function missingIn(progress: Progress, other: Progress): Progress {
  const others = new Map(Object.entries(other));
  const lists = Object.entries(progress).map(([language, entries]) => {
    const known = new Set(others.get(language));
    return [language, entries.filter((entry) => !known.has(entry))] as const;
  });
  return Object.fromEntries(lists.filter(([, entries]) => entries.length > 0));
}
