import { Type } from 'typebox';
import { done, Refusal } from '../answer';
import { action } from '../dispatch';
import { loadList } from '../files/contentFile';

/** An article in Vietnamese and in Hán-Nôm; its other fields are for the reader alone. */
interface Article {
  _id?: string | number;
  news_id?: string | number;
  /** As in 2024-05-31, or a year alone. */
  publish_date?: string | number | null;
}

/** The articles, the newest first; without dates, in the order of the file. */
async function loadNews(call: { contentDir: string }): Promise<Article[]> {
  const news = await loadList<Article>(call, 'cloud/news.json');
  const dateOf = ({ publish_date }: Article) => String(publish_date ?? '');
  return [...news].sort((one, other) => dateOf(other).localeCompare(dateOf(one)));
}

export const newsService = {
  getNews: action({
    who: 'everyone',
    input: {
      page: Type.Optional(Type.Integer({ minimum: 1, maximum: 1_000_000 })),
      pageSize: Type.Optional(Type.Integer({ minimum: 1, maximum: 100 })),
    },
    async run({ page = 1, pageSize = 20 }, call) {
      const news = await loadNews(call);
      const start = (page - 1) * pageSize;
      return done({ data: { news: news.slice(start, start + pageSize), total: news.length } });
    },
  }),

  getNewsById: action({
    who: 'everyone',
    input: { newsId: Type.String({ minLength: 1, maxLength: 64 }) },
    async run({ newsId }, call) {
      const news = await loadNews(call);
      const article = news.find(({ _id, news_id }) =>
        [_id, news_id].some((id) => id !== undefined && String(id) === newsId),
      );
      if (!article) throw new Refusal(404, 'notFound');
      return done({ data: article });
    },
  }),
};
