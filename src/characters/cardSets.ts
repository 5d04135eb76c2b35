import type { TextKey } from '@/i18n';
import type { StudyLanguage } from '@/languages';
import { LANGUAGES } from '@/languages';
import type { DetailList } from '@/languages/detail';
import { exampleWords } from '@/languages/hannom';
import { plainGlyph } from '@/languages/naxi';
import { first, isRecord, type Names, type Row } from '@/text/record';
import { kangxi } from '@/vocabulary/kangxi';
import { definitionOf } from '@/vocabulary/meanings';

/** The characters of one script, as cards. */
export interface CardSet {
  /** Names the copy on the device, `memo_data_<kind>`, and the set in a card's address. */
  kind: string;
  /** A file of the content store, or "cloud"; without one the words of the language. */
  source?: string;
  /** Reads a file that is neither CSV nor JSON. */
  read?: (text: string) => Row[];
  /** The column with the characters of a row: each is a card of its own. */
  each?: string;
  /** Path of a card's picture. */
  picture?: (card: Row) => string;
  /** Fields, face and what the card's own screen shows. */
  about: StudyLanguage;
  /** Fields that are searched, the character itself first. */
  search: readonly string[];
  /** Fields with the card's meaning; their hits come after those of `search`. */
  meanings?: readonly string[];
  /** A searched field whose Chinese characters are also found by their pinyin, and each by its meaning. */
  hanzi?: string;
  /** A searched field that begins with the character's pinyin, also found by the number of its tone. */
  pinyin?: string;
  /**
   * A large dictionary, which explains in English below the pinyin: its search puts common
   * characters first.
   */
  isDictionary?: boolean;
  /** Fields that show small under the character. */
  lines?: readonly string[];
  /** The heading that a card stands under. */
  groupOf?: (card: Row) => string;
  /** Text key of the search field's placeholder. */
  placeholder: TextKey;
}

const OTHERS = '#';
const initial = (names: Names) => (card: Row) => {
  const letter = first(card, names).normalize('NFD').match(/\p{L}/u)?.[0];
  return letter?.toUpperCase() ?? OTHERS;
};

const language = (code: string): StudyLanguage => LANGUAGES[code] as StudyLanguage;

const nushu: CardSet = {
  kind: 'nushu',
  source: '汉字转女书映射文件/女书单字映射.json',
  about: {
    code: 'nushu',
    font: 'Nushu',
    fields: { word: ['nushu'] },
    derive: ({ pronunciations }) => ({
      sounds: Object.entries(isRecord(pronunciations) ? pronunciations : {}).map(
        ([reading, characters]) => ({ reading, characters }),
      ),
    }),
    detail: {
      sections: [
        { label: 'strokeCount', field: 'strokes' },
        {
          label: 'pronunciationAndCorrespondingHanzi',
          field: 'sounds',
          list: { cutAt: '|', lines: [['reading'], ['characters']] },
        },
      ],
    },
  },
  search: ['word', 'sounds.reading', 'sounds.characters', 'strokes'],
  hanzi: 'sounds.characters',
  lines: ['sounds.characters'],
  groupOf: (card) => first(card, ['strokes']) || OTHERS,
  placeholder: 'searchNushuCards',
};

/** The readings of a character, each with its own meaning. */
const readingMeanings: DetailList = {
  columns: ['读音#', '读音#（释义）'],
  meaningAt: 1,
  translated: '读音#（@）',
};

/** The character's pinyin, and its Chinese meaning where no Vietnamese reading has that meaning. */
const chineseMeaning: DetailList = {
  columns: ['pinyin', '汉语（释义）'],
  meaningAt: 1,
  alsoMeaningAlone: true,
  translated: '汉语（@）',
};

/**
 * What a character means in Chinese is known of many cards only in English, or not at all: readers of
 * Chinese get its definition. Cards of other files stay as they are.
 */
function withDefinition(card: Row, reader: string): Row {
  const character = first(card, ['汉喃字']);
  const isOurs = card.id === character;
  if (!isOurs || /\p{Script=Han}/u.test(first(card, ['汉语（释义）']))) return card;
  const definition = definitionOf(character, reader);
  return definition ? { ...card, '汉语（释义）': definition } : card;
}

/** Some files have one text with all meanings of a character: it is shown as that of its reading. */
function sensesOfText(row: Row): Row {
  const isParted = row['读音1'] || row['汉语（释义）'];
  return isParted || !row['释义'] ? {} : { 读音1: row['越南语'], '读音1（释义）': row['释义'] };
}

const hannom: CardSet = {
  kind: 'hannom',
  source: '汉喃字越南语学习/汉喃词条大全/汉喃文字典.json',
  about: {
    ...language('hannom'),
    fields: {
      ...language('hannom').fields,
      word: ['汉喃字'],
      reading: ['越南语'],
      inEnglish: ['en'],
    },
    card: { translated: true },
    derive: sensesOfText,
    detail: {
      told: withDefinition,
      badge: 'pos',
      sections: [
        { label: 'vietnamese', field: 'reading' },
        { label: 'alternativePronunciation', field: '又音' },
        { label: 'variantCharacter', field: '汉喃异体字' },
        { label: 'definition', field: 'readings', list: readingMeanings },
        { label: 'chinese', field: 'inChinese', list: chineseMeaning },
        { label: 'hannomVocabulary', field: 'examples', list: exampleWords },
      ],
    },
  },
  search: ['word', 'reading', '又音'],
  meanings: ['meaning'],
  lines: ['reading'],
  groupOf: initial(['越南语']),
  placeholder: 'searchHannomCards',
};

const zhuang: CardSet = {
  kind: 'fangkuaizhuangzi',
  source: 'cloud',
  each: 'Headword',
  about: {
    code: 'zhuang',
    font: 'Huanzhuangzisong',
    fields: {
      word: ['parts', 'Headword'],
      reading: ['Zhuang'],
      meaning: ['Definition'],
      notes: ['Notes'],
    },
    detail: {
      sections: [
        { label: 'latinTranscription', field: 'reading' },
        { label: 'definition', field: 'meaning' },
        { label: 'notes', field: 'notes' },
        { label: 'glyphStructure', field: 'parts' },
        { label: 'unicodeLabel', field: 'unicode' },
      ],
    },
  },
  search: ['word', 'Headword', 'reading'],
  meanings: ['meaning'],
  lines: ['reading'],
  groupOf: initial(['Zhuang']),
  placeholder: 'searchZhuangCards',
};

const glyphs = language('naxi').dictionary?.parts?.[0];

const dongba: CardSet = {
  kind: 'dongba',
  source: glyphs?.source,
  read: glyphs?.read,
  picture: glyphs?.picture,
  about: {
    code: 'dongba',
    fields: {
      word: ['dongba', 'unicode'],
      reading: ['sound'],
      meaning: ['chinese'],
      inEnglish: ['english'],
    },
    derive: plainGlyph,
    detail: {
      sections: [
        { label: 'soundLabel', field: 'reading' },
        { label: 'englishLabel', field: 'english' },
        { label: 'chineseLabel', field: 'chinese' },
        { label: 'semanticDomain', field: 'area' },
      ],
    },
  },
  search: ['word', 'reading', 'unicode'],
  meanings: ['english', 'chinese', 'domain'],
  lines: ['reading'],
  groupOf: initial(['dongba']),
  placeholder: 'searchPlaceholderGeneric',
};

/** The file with Mandarin's syllables in Xiao'erjing. */
export const XIAOERJING = '小儿经_汉族汉语/xiaoerjing.json';

const SETS: readonly CardSet[] = [
  nushu,
  hannom,
  zhuang,
  dongba,
  {
    kind: 'jiaguwen',
    source: '甲骨文学习/甲骨文单词卡/jiaguwen.json',
    about: language('jiaguwen'),
    search: ['word', 'phonetic'],
    pinyin: 'phonetic',
    meanings: ['mandarin'],
    lines: ['phonetic', 'mandarin'],
    groupOf: initial(['phonetic']),
    placeholder: 'searchOracleBoneCards',
  },
  {
    kind: 'kangxi',
    source: '汉字字典大全_康熙字典/康熙字典.json',
    about: kangxi,
    search: ['word'],
    pinyin: 'meaning',
    meanings: ['meaning'],
    isDictionary: true,
    placeholder: 'searchHanCards',
  },
  {
    kind: 'xixiawen',
    source: '西夏文/输入法映射/xixiawen.csv',
    about: language('xixiawen'),
    search: ['word', 'syllable'],
    meanings: ['chinese_meaning', 'english_meaning'],
    lines: ['reading'],
    placeholder: 'searchXixiawenCharacter',
  },
  {
    kind: 'shuishu',
    about: language('shuishu'),
    search: ['word', 'hanzi', 'reading'],
    meanings: ['meaning'],
    lines: ['hanzi', 'reading', 'meaning'],
    placeholder: 'searchShuiCards',
  },
];

/** The sets by their kind. */
export const CARD_SETS: ReadonlyMap<string, CardSet> = new Map(SETS.map((set) => [set.kind, set]));

/** The set that a study language's characters are in. */
export function cardSetOf({ code, kangxi: isInKangxi }: StudyLanguage): CardSet | undefined {
  return CARD_SETS.get(isInKangxi ? 'kangxi' : code);
}
