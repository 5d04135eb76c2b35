import { endings, NOTHING, type Beginning, type Inflection } from '@/text/forms';
import { plain } from '@/text/plain';

const CYRILLIC = 'абвгдеёзийклмнӈопрстуфхчыэюя';
const LATIN = 'abwgdeoziyklmnŋoprstufxcieua';

/** Evenki and Oroqen words in the same letters: дюду is "judu", and so is "dʒuːduː". */
const write = (text: string): string =>
  plain(
    text
      .toLowerCase()
      .replace(/д(?=[еёиюя])/g, 'j')
      // A vowel or nothing before it: ая is "aya".
      .replace(/(?<![^аеёиоуыэюя])(?=[еёюя])/g, 'y')
      .replace(/[а-ӿ]/g, (letter) => LATIN[CYRILLIC.indexOf(letter)] ?? letter),
  )
    .replace(/dz/g, 'j')
    .replace(/ts/g, 'c')
    .replace(/([aeiou])\1/g, '$1');

const oneOf = (list: string) => `(?:${list.split(' ').join('|')})`;
/** "a" stands for the vowel that suits the word: "birala", but "degile". */
const harmonic = (...lists: readonly string[]): RegExp =>
  endings(...lists.map((list) => list.replaceAll('a', '[aeo]')));

const NOUN = harmonic(
  'l r sal',
  'ngi',
  'wa awa ba ma pa du tu la dula tula tki tiki duk tuk li duli tuli git ji it t nun i',
  'w wi war m mi mar s si n in ni nin wun mun wut mut t ti sun tin',
);
const TENSE = oneOf('ra da ta na ja ca nga');
const PERSON = oneOf('m nni n w p wun t s sun tin l');
const OTHER = oneOf('m im an am kal kallu gat gin wki ngki ri ksa dawi dawar raki mi mnak mca');
const VERB = harmonic(`${oneOf('sin wkan ja ca')}?(?:${TENSE}${PERSON}?|${OTHER})`);

export default {
  write,
  beginningsOf: (name) => {
    // "bi" (I) has its endings behind "min".
    if (/^[bs][iu]$/.test(name)) return [[name, NOTHING]];
    const noun: Beginning[] = [
      [name, NOUN],
      // The plural of "oron" is "oror".
      [name.replace(/n$/, 'r'), NOUN],
    ];
    const stem = /^(.+)(?:mi|-)$/.exec(name)?.[1];
    if (!stem) return noun;
    // Some verbs are named as something that goes on: хавалдями is "xawal-ja-mi".
    return [...noun, [stem, VERB], [stem.replace(/(?<=..)(?:j|(?<=t)c)[aeo]$/, ''), VERB]];
  },
  others: {
    bi: 'min',
    si: 'sin',
    bu: 'mun',
    su: 'sun',
    аси: 'асал',
    хунат: 'хунил',
    акин: 'акнил',
    экин: 'экнил',
    бими: 'бисин бисим',
    'bi-': 'bisin',
  },
  inLatin: 2,
} satisfies Inflection;
