import { endings, type Inflection } from '@/text/forms';
import { plain } from '@/text/plain';

/** Chinese syllables that Dungan writes together with the word: зули is 走了, and җяни 家里. */
const BEHIND = endings(
  plain(
    'му гә шон ха лэ чи чў җян зу гуә чилэ чўлэ чўчи шонлэ шончи халэ хачи дёли доли хуэйлэ хуэйчи',
  ),
  plain('ли ди ни дини шон ха'),
);

export default {
  write: plain,
  beginningsOf: (name) => (/[^а-яё]/.test(name) ? [] : [[name, BEHIND]]),
} satisfies Inflection;
