import { first, type Row } from './record';

const tidy = (text: string) => text.replace(/\s+/g, ' ').trim();

/** A reading may hold both phonetic signs and Cyrillic words: gives each its own field. */
export function soundParts(row: Row): Row {
  const sound = first(row, ['phonetic']);
  const cyrillic = /[\p{Script=Cyrillic}\p{M}]+/gu;
  return {
    ipa: first(row, ['ipa', 'IPA']) || tidy(sound.replace(cyrillic, '')),
    cyrillic: first(row, ['cyrillic', 'Cyrillic']) || tidy(sound.match(cyrillic)?.join(' ') ?? ''),
  };
}
