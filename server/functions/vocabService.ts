import { Type } from 'typebox';
import { done, Refusal } from '../answer';
import { action } from '../dispatch';
import { loadVocabulary, searchVocabulary } from '../vocabulary';

const language = Type.String({ maxLength: 32 });
const count = Type.Optional(Type.Integer({ minimum: 0, maximum: 1_000_000 }));

/** The kana table is read in pages from 0, every other vocabulary from 1. */
const firstPage = (language: string): number => (language === 'hanyujiaming' ? 0 : 1);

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
    async run({ language, page = firstPage(language), pageSize }, { contentDir }) {
      const rows = await loadVocabulary(contentDir, language);
      const size = pageSize || rows.length;
      const start = Math.max(0, page - firstPage(language)) * size;
      return done({ data: rows.slice(start, start + size), total: rows.length });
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
    input: { language, word: Type.String({ maxLength: 200 }) },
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

  /** The characters that have a reading in a dialect. */
  getYindianCharData: action({
    who: 'everyone',
    input: { category: place, dialect: place },
    async run({ category, dialect }, call) {
      if (!(await categoriesOf(call)).get(category)?.includes(dialect)) {
        throw new Refusal(404, 'notFound');
      }
      const data = (await loadDialects(call)).flatMap((row) => {
        const yinbiao = row[`${category}/${dialect}`];
        return yinbiao ? { hanzi: row.hanzi, yinbiao } : [];
      });
      return done({ data });
    },
  }),
};
