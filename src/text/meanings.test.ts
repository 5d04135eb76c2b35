import { expect, it } from 'vitest';
import { explainer } from './meanings';

const explain = explainer(
  {
    父亲: 'father',
    '水；河水': 'water',
    国家: 'country',
    '背；背部|名词': 'back',
    '背|动词': 'to carry',
    '想念；想|动词': 'to miss',
    '想；思考|动词': 'to think',
    '灰|名词': 'ash',
    '灰；灰色|形容词': 'grey',
    '他；她': 'he; she',
    它: 'it',
    '木；树|': 'tree; wood',
  },
  {
    senses: { 爹: 'dad', 河水: 'river water', '国家；水': 'realm' },
    rare: { 萨满: 'shaman', 爹: 'daddy' },
  },
);

it.each([
  ['a whole text', '水；河水', '', 'water'],
  ['one of its senses', '背部', '', 'back'],
  ['a text that is only found whole', '木；树', '名词', 'tree; wood'],
  ['none of its senses', '木', '', undefined],
  ['a text of its own before it as one of the senses', '河水', '', 'river water'],
  ['several senses', '水；国家', '', 'water; country'],
  ['a list of words, each meaning once', '他、她、它', '', 'he; she; it'],
  ['no list in part', '爹、鼻、水', '', undefined],
  ['no senses in part', '水；鼻', '', undefined],
  ['each of a list by its first word', '爹、背部、他、国家', '', 'dad; back; he; country'],
  [
    'a long list as far as it fits',
    '水、国家、爹、背部、灰色、他、它、鼻',
    '',
    'water; country; dad; back; grey; he …',
  ],
  ['a text with a remark and a story', '父亲（书面）。象手持石斧之形', '', 'father'],
  ['numbered senses', '❶水❷国家', '', 'water; country'],
  ['a text that is explained as a whole', '国家；水', '', 'realm'],
  ['what only few vocabularies have', '萨满', '', 'shaman'],
  ['a sense with two meanings by its part of speech', '背', '动词', 'to carry'],
  ['the meaning that has it as its whole text', '灰', '', 'ash'],
  ['the part of speech before that', '灰', '形容词', 'grey'],
  ['no sense that could be either', '想', '动词', undefined],
  ['nothing without its chief sense', '鼻；水', '', undefined],
  ['no name that every object has', 'constructor', '', undefined],
  ['nothing of an empty text', '', '', undefined],
])('explains %s', (_, chinese, partOfSpeech, meaning) => {
  expect(explain(chinese, partOfSpeech)).toBe(meaning);
});
