import { $t } from '@/i18n';
import { callFunction } from '@/platform/cloud';
import { SENTENCE_END, splitIntoSentences } from '@/text/pages';
import { Refused, whyNoAnswer } from '@/utils/failures';

/** An article in Hán-Nôm with its Vietnamese text; the texts may hold markup. */
export interface Article {
  news_id?: string | number;
  _id?: string | number;
  title?: string;
  titleHanNom?: string;
  text?: string;
  summary?: string;
  textHanNom?: string;
  summaryHanNom?: string;
}

export interface ArticlePair {
  hanNom: string;
  vietnamese: string;
}

export type Mode = 'single' | 'bilingual';

/** The reading position in an article. */
export interface Place {
  mode: Mode;
  /** The page's number, from 1. */
  page: number;
  /** How far the page is scrolled. */
  top: number;
}

const LONGEST = 50;
const PAIRS_PER_PAGE = 8;

/** Null when there is no such article; throws a `Refused` when the server gave no answer. */
export async function findArticle(newsId: string): Promise<Article | null> {
  const { ok, data } = await callFunction('newsService', { action: 'getNewsById', newsId });
  if (ok && data) return data;
  const latest = await callFunction('newsService', {
    action: 'getNews',
    page: 1,
    pageSize: 50,
  });
  if (!latest.ok) throw new Refused(whyNoAnswer(latest, $t('articleFailed')));
  const isWanted = ({ news_id, _id }: Article) =>
    [news_id, _id].some((id) => String(id ?? '') === newsId);
  return latest.data?.news?.find(isWanted) ?? null;
}

export const hanNomOf = ({ textHanNom, summaryHanNom }: Article): string =>
  textHanNom || summaryHanNom || '';

export const vietnameseOf = ({ text, summary }: Article): string => text || summary || '';

const LINE_ENDS = /<(?:br|\/(?:p|div|li|h\d|blockquote))\b[^>]*>/gi;

const sentencesOf = (markup: string): string[] =>
  splitIntoSentences(markup.replace(LINE_ENDS, '\n').replace(/<[^>]*>/g, ''))
    .map((sentence) => sentence.replace(SENTENCE_END, '').trim())
    .filter(Boolean)
    .slice(0, LONGEST);

/** The sentences of both texts side by side, in pages. */
export function pairPages(article: Article): ArticlePair[][] {
  const hanNom = sentencesOf(hanNomOf(article));
  const vietnamese = sentencesOf(vietnameseOf(article));
  if (hanNom.length === 0 || vietnamese.length === 0) return [];
  const longer = hanNom.length > vietnamese.length ? hanNom : vietnamese;
  const pairs = longer.map((_, place) => ({
    hanNom: hanNom[place] ?? '',
    vietnamese: vietnamese[place] ?? '',
  }));
  const pages: ArticlePair[][] = [];
  while (pairs.length > 0) pages.push(pairs.splice(0, PAIRS_PER_PAGE));
  return pages;
}
