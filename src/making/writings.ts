import { t } from '@/i18n';
import { callFunction, type CallResult } from '@/platform/cloud';
import type { RowOf } from '@/platform/functions';
import type { Page } from '@/utils/usePagedList';

/** A symbol that its writer has saved. */
export type Writing = RowOf<'writeService', 'getUserWritings'> & {
  /** The same as `imageUrl`, in older records. */
  imagePath?: string;
};

export const PAGE_SIZE = 20;

/** A page of a user's symbols, or the reason why it didn't load. */
export async function askForWritings(query: {
  action: 'getUserWritings' | 'getAllUserWritings';
  userId: string;
  page: number;
  searchKeyword: string;
}): Promise<Page<Writing> | string> {
  const answer = await callFunction('writeService', { ...query, pageSize: PAGE_SIZE });
  if (!answer.ok) return answer.message || t(answer.failed ? 'loadFailed' : 'getListFailed');
  const items = (answer.data?.data ?? []).map((writing: Writing) => ({
    ...writing,
    imageUrl: writing.imageUrl || writing.imagePath || '',
  }));
  return { items, total: answer.data?.total ?? 0 };
}

export const removeWriting = ({ _id }: Writing, userId?: string): Promise<CallResult> =>
  callFunction('writeService', { action: 'deleteWriting', writingId: _id, userId });
