const tidy = (text: string) => text.replace(/\s+/g, ' ').trim();

/** Splits a reading, which may hold both phonetic signs and Cyrillic words. */
export function soundParts(sound: string): { ipa: string; cyrillic: string } {
  const cyrillic = /\p{Script=Cyrillic}[\p{Script=Cyrillic}\p{M}]*/gu;
  return {
    ipa: tidy(sound.replace(cyrillic, '')),
    cyrillic: tidy(sound.match(cyrillic)?.join(' ') ?? ''),
  };
}
