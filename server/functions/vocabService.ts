import { Type } from 'typebox';
import { done } from '../answer';
import { action } from '../dispatch';
import { loadVocabulary, searchVocabulary } from '../vocabulary';

const language = Type.String({ maxLength: 32 });
const count = Type.Optional(Type.Integer({ minimum: 0, maximum: 1_000_000 }));

/** The kana table is read in pages from 0, every other vocabulary from 1. */
const firstPage = (language: string): number => (language === 'hanyujiaming' ? 0 : 1);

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
};
