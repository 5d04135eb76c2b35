import { endings, type Inflection } from '@/text/forms';
import { plain } from '@/text/plain';

const NOUN = endings('la', 'ni de se re le ghala tu', 'ne');
const VERB = endings('gva', 'ne wo zhi zhiwo zho dene san sen ku chin se tala le ye dan', 'ni de');

export default {
  write: plain,
  beginningsOf: (name) => [
    [name, NOUN],
    [name, VERB],
  ],
  others: {
    bi: 'mini nama namade made nami namiyi',
    chi: 'chini chima chimade chade',
    ta: 'tani tayi tade',
  },
  inLatin: 2,
} satisfies Inflection;
