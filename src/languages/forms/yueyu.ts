import { endings, type Inflection } from '@/text/forms';
import { plain } from '@/text/plain';

/** 食咗 is "ate", 食紧 "is eating", 佢嘅 "his", and 大啲 "bigger". */
const BEHIND = endings('咗 紧 晒 啲 哋', '嘅');

export default {
  write: plain,
  beginningsOf: (name) => (/^\p{Script=Han}+$/u.test(name) ? [[name, BEHIND]] : []),
} satisfies Inflection;
