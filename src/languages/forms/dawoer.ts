import { endings, type Inflection } from '@/text/forms';
import { plain } from '@/text/plain';

const NOUN = endings('sul nur', 'i ii ji d de aas ees oos aar eer oor tai tei tii', 'aa ee oo');
const VERB = endings(
  'bei wei sen dz dzi j ji ts tsi aar eer oor aas ees oos gu ja laa lee tgai',
  'bi si',
);

export default {
  write: (text) =>
    plain(text.replace(/(.)ː/g, '$1$1'))
      .replace(/y/g, 'j')
      .replace(/ch/g, 'ts')
      .replace(/sh/g, 's'),
  beginningsOf: (name) => {
    // "geri" loses its last vowel in "gerd", and "udʒi" may be written "uji".
    const short = name.replace(/(?<=.[^aeiou])[aeiou]$/, '');
    return [name, short, name.replace('dz', 'j'), short.replace('dz', 'j')].flatMap(
      (text) =>
        [
          [text, NOUN],
          [text, VERB],
        ] as const,
    );
  },
  others: { end: 'ende', bi: 'minii namd namii', si: 'sinii samd samii' },
  inLatin: 2,
} satisfies Inflection;
