import { endings, type Inflection } from '@/text/forms';
import { plain } from '@/text/plain';

/** yapoy, "land", becomes yapoyne, "in the land", and yapoymeṃ, "from the land". */
const CASES = plain('ntse tse ts sa mpa ne meṃ śc ṣṣe');
const NOUN = endings(CASES);
/** Behind a vowel there are more: kokale, "chariot", kokaleṃ; pelaikne, "law", pelaiknenta. */
const OPEN_NOUN = endings(plain('ṃ nta'), CASES);
/** The last sounds of some words change: ṣamāne, "monk", ṣamāni, "monks"; pyāpyo, "flower", pyāpyaisa. */
const CHANGED: readonly (readonly [last: RegExp, other: string])[] = [
  [/e$/, 'i'],
  [/o$/, 'ai'],
  [/iya$/, 'yai'],
];

export default {
  write: plain,
  beginningsOf: (name) =>
    name.length < 3
      ? []
      : [
          [name, /[aeo]$/.test(name) ? OPEN_NOUN : NOUN],
          ...CHANGED.filter(([last]) => last.test(name)).map(
            ([last, other]) => [name.replace(last, other), NOUN] as const,
          ),
        ],
  others: {
    walo: 'lānt lānte lāñc',
    pācer: 'pātär pātri',
    mācer: 'mātär mātri',
    rīye: 'rīne rīntse rimeṃ',
  },
  inLatin: 2,
} satisfies Inflection;
