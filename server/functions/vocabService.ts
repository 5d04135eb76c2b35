import { Type } from 'typebox';
import type { Row } from '../../rows/row';
import { done, Refusal } from '../answer';
import { action, unread } from '../dispatch';
import { loadList, loadTable } from '../files/contentFile';
import { courseFile, levelFile } from '../languages';
import { loadVocabulary, searchVocabulary } from '../vocabulary';

const language = Type.String({ maxLength: 32 });
const count = Type.Optional(Type.Integer({ minimum: 0, maximum: 1_000_000 }));

/** The kana table is read like a vocabulary, but in pages from 0, where all others begin with 1. */
const KANA = { language: 'hanyujiaming', path: '汉语假名/映射方案/putonghua_hanyukana.json' };
const firstPage = (language: string): number => (language === KANA.language ? 0 : 1);

const HANNOM_CHARACTERS = '汉喃字越南语学习/汉喃词条大全/汉喃文字典.json';

const convertsWith = (path: string) =>
  action({
    who: 'everyone',
    input: {},
    run: async (_, call) => done({ data: await loadTable(call, path) }),
  });

const place = Type.String({ maxLength: 32 });

/** How characters are read in China's dialects: a column for each, named `category/dialect`. */
const loadDialects = ({ contentDir }: { contentDir: string }) =>
  loadVocabulary(contentDir, 'dialects');

/** The dialects by category, in the order of the table. */
async function categoriesOf(call: { contentDir: string }): Promise<Map<string, string[]>> {
  const [row = {}] = await loadDialects(call);
  const categories = new Map<string, string[]>();
  for (const column of Object.keys(row)) {
    const [category = '', dialect] = column.split('/');
    if (dialect) categories.set(category, [...(categories.get(category) ?? []), dialect]);
  }
  return categories;
}

export const vocabService = {
  /** The whole vocabulary, or one page of it. */
  getVocabData: action({
    who: 'everyone',
    input: { language, page: count, pageSize: count },
    async run({ language, page = firstPage(language), pageSize }, call) {
      const rows = await (language === KANA.language
        ? loadTable<Row[]>(call, KANA.path)
        : loadVocabulary(call.contentDir, language));
      const size = pageSize || rows.length;
      const start = Math.max(0, page - firstPage(language)) * size;
      return done({ data: rows.slice(start, start + size), total: rows.length });
    },
  }),

  /** A language's course; or the words of its levels, by the names of levels and units. */
  getLevelData: action({
    who: 'everyone',
    input: { language, dataType: Type.Union([Type.Literal('level'), Type.Literal('data')]) },
    async run({ language, dataType }, call) {
      const code = language || 'nushu';
      const words = levelFile(code);
      if (!words) throw new Refusal(404, 'notFound');
      if (dataType === 'data') return done({ data: await loadTable(call, words) });
      const units = await loadList(call, courseFile(code));
      // If the language has no course of its own, the app makes one of the words.
      return done({ data: units.length > 0 ? { units } : {} });
    },
  }),

  getVocabByLanguage: action({
    who: 'everyone',
    input: { language },
    run: async ({ language }, { contentDir }) =>
      done({ data: await loadVocabulary(contentDir, language) }),
  }),

  /** Answers with all hits: the app sorts them and cuts out the page that it shows. */
  searchVocab: action({
    who: 'everyone',
    input: {
      language,
      word: Type.String({ maxLength: 200 }),
      page: unread,
      pageSize: unread,
    },
    async run({ language, word }, { contentDir }) {
      const data = await searchVocabulary(contentDir, language, word);
      return done({ data, total: data.length });
    },
  }),

  getYindianCategories: action({
    who: 'everyone',
    input: {},
    run: async (_, call) => done({ data: Object.fromEntries(await categoriesOf(call)) }),
  }),

  getYindianDialects: action({
    who: 'everyone',
    input: { category: place },
    async run({ category }, call) {
      const dialects = (await categoriesOf(call)).get(category);
      if (!dialects) throw new Refusal(404, 'notFound');
      return done({ data: dialects });
    },
  }),

  /**
   * How characters are read in a dialect. Those without a known reading are left out, but a second
   * meaning, which has `words`, stays: its words aren't read as the first one.
   */
  getYindianCharData: action({
    who: 'everyone',
    input: { category: place, dialect: place },
    async run({ category, dialect }, call) {
      if (!(await categoriesOf(call)).get(category)?.includes(dialect)) {
        throw new Refusal(404, 'notFound');
      }
      const data = (await loadDialects(call)).map(
        ({ hanzi, forms, words, explain, ...places }) => ({
          hanzi,
          forms,
          words,
          explain,
          yinbiao: places[`${category}/${dialect}`],
        }),
      );
      return done({ data: data.filter(({ words, yinbiao }) => words || yinbiao) });
    },
  }),

  /** The Hán-Nôm characters, each with its readings and words. */
  getHanNomCharMapping: action({
    who: 'everyone',
    input: {},
    async run(_, call) {
      const characters = Object.values(await loadTable<Row[]>(call, HANNOM_CHARACTERS));
      return done({ data: characters.map((row, place) => ({ id: place + 1, ...row })) });
    },
  }),

  getNushuMapping: convertsWith('汉字转女书映射文件/hanzi_nushu.json'),
  getPinyinLib: convertsWith('拼音映射/pinyin.json'),
  getPinyinMapping: convertsWith('汉字转女书映射文件/pinyin_nushu.json'),
  getYanwenMapping: convertsWith('谚文/汉语谚文/映射方案/putonghua.dict_yanwen.json'),
  getHomonMapping: convertsWith('cloud/hannom-pairs.json'),
  getGuzhuangMapping: convertsWith('cloud/zhuang-characters.json'),
  getThaiHanziMapping: convertsWith('cloud/thai-hanzi.json'),
  getEnglishHanziMapping: convertsWith('cloud/english-hanzi.json'),
  getGermanHanziMapping: convertsWith('cloud/german-hanzi.json'),
};
