import { endings, NOTHING, type Beginning, type Inflection } from '@/text/forms';

/** Each letter is compared as the one that stands below: ᠨᠣᠮ is "num", as is its transcription "nom". */
const LETTERS = 'йёᠠᠡᠧēᠢᠣᠤoᠥᠦöᠪᠫᠮᠨᠬᠭᠻqgγᠯᠰᠱšᠲᠳdᠴčᠵᠶᠷᠸ\u180E\u202F-';
const WRITTEN = 'иеaeeeiuuuüüübpmnkkkkkklssstttccjyrw   ';

const write = (text: string): string =>
  text
    .toLowerCase()
    .replace(/[\u180B-\u180D]/g, '')
    .replace(/ᠩ/g, 'ng')
    .replace(/./g, (letter) => WRITTEN[LETTERS.indexOf(letter)] ?? letter)
    // "ner-e" is one word, and "sayin" the same as "sain".
    .replace(/ (?=[ae](?![a-z]))|(?<=[aeuü])y(?=i)/g, '');

// "а" stands for the vowel that suits the word: номоос, гэрээс. Mongolian script sets endings apart.
const PLURAL = 'ууд иуд нууд чууд ид д нар nuγud ud čud d s nar';
const CASE =
  'ын ы ийн ий н ынх ых ийнх ийх ыг ийг г ад д т аас иас аар иар тай руу луу гүй ' +
  'un u yin i yi du dur ača bar iyar tai luγa daγan ügei';
const OWN = 'аа иа гаа ban iyan γan';
const TENSE =
  'на н лаа в жээ чээ сан сны сныг санд снаас даг ж ч аад ад гаад маар бал вал магц тал саар нгаа нгуут ' +
  'ъя ъе ье я е цгаая г г?а?арай г?а?ач аа гаа гч ' +
  'na n ba bai γsan ju ji jai ču či čai γad daγ bal basu tala γarai γa γsaγar luγa ya tuγai';

const suiting = (vowel: string, ...lists: readonly string[]): RegExp =>
  endings(
    ...lists.map((list) =>
      write(list)
        .replace(/[аa]/g, vowel)
        .replace(/[уүuü]/g, '[уүuü]'),
    ),
  );
const [BACK, FRONT] = ['[аоa]', '[эөоe]'].map((vowel) => ({
  noun: suiting(vowel, '\\s', PLURAL, 'г н ан n', '\\s', CASE, '\\s', OWN),
  verb: suiting(vowel, 'чих', TENSE, 'гүй'),
}));

type Changes = readonly (readonly [from: RegExp, to: string])[];
/** How a noun may begin: ажил, ажлаа; морь, морио, морины; малчин, малчид; нөхөр, нөхөд. */
const NOUN_CHANGES: Changes = [
  [/(?<=[аоуэөүияею].*[^аоуэөүияею])[аоэөи](?=[^аоуэөүияею]?$)/, ''],
  [/ь$/, ''],
  [/ь$/, 'и'],
  [/(?<=и)н$/, ''],
  [/(?<=....)р$/, 'д'],
  [/(?<=....)r$/, 't'],
];
/** How a verb may begin: явах, явсан; ярих, ярьсан; амрах, амарсан; abqu, abuγsan. */
const VERB_CHANGES: Changes = [
  [/(?<=[^аоуэөүияею])[аоэөи]$/, ''],
  [/и$/, 'ь'],
  [/(?<=[^аоуэөүияею])([лмнр])([аоэө])$/, '$2$1'],
  [/(?<=[bklnrst])$/, 'u'],
];

function beginnings(text: string, changes: Changes, endings: RegExp): Beginning[] {
  const changed = changes.filter(([from]) => from.test(text));
  const all = [text, ...changed.map(([from, to]) => text.replace(from, to))];
  // Not every keyboard has ө and ү.
  const plain = all.map((one) => one.replace(/ө/g, 'о').replace(/ү/g, 'у').replace(/ü/g, 'u'));
  return [...new Set([...all, ...plain])]
    .filter((one) => one.length > 1)
    .map((one) => [one, endings]);
}

export default {
  write,
  beginningsOf: (name) => {
    const { noun, verb } = (/[аоуяюau]/.test(name) ? BACK : FRONT)!;
    const [stem] = /^(?:...+|уу)(?<=[аоуэөүияею])(?=х$)|^..+(?=k[uü]$)/.exec(name) ?? [];
    // Scholars write "morin" for mori. An "n" alone is too short an ending for Latin letters.
    const withN: Beginning[] = /[aeiuü]$/.test(name) ? [[`${name}n`, NOTHING]] : [];
    if (!stem) return [...beginnings(name, NOUN_CHANGES, noun), ...withN];
    return [[name, noun], ...beginnings(stem, VERB_CHANGES, verb)];
  },
  others: {
    би: 'над намай nada nama',
    чи: 'чам чамай čima',
    та: 'тан tan',
    бид: 'манай bida man',
    тэр: 'түүн tegün',
    энэ: 'үүн egün',
    хүн: 'хүмүүс kümüs',
    хаана: 'хаанаас',
    түүх: 'түүхийн',
    идэх: 'идээд',
    олох: 'олсон',
    гэх: 'гэж гэсэн гэнэ гэв гээд',
  },
  inLatin: 3,
} satisfies Inflection;
