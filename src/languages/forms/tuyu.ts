import { endings, type Inflection } from '@/text/forms';
import { plain } from '@/text/plain';

const NOUN = endings('sge', 'ni nu du di re sa za la ji', 'naa');
const VERB = endings('na nii wa ba ja jia ji jina aa sa san gu guna gunii la ya');

export default {
  write: plain,
  beginningsOf: (name) => [
    [name, NOUN],
    [name, VERB],
  ],
  others: { bu: 'muni ndaa', qi: 'qini qimu' },
  inLatin: 2,
} satisfies Inflection;
