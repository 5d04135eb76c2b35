import { t } from '@/i18n';
import { callFunction, type CallResult } from '@/platform/cloud';
import type { Page } from '@/utils/usePagedList';

/** A symbol that its writer has saved. */
export interface Writing {
  _id: string;
  pinyin: string;
  imageUrl: string;
  /** The same as `imageUrl`, in older records. */
  imagePath?: string;
  createTime?: number | string;
}

export const PAGE_SIZE = 20;

/** A page of a user's symbols, or the reason why it didn't load. */
export async function askForWritings(query: {
  action: string;
  userId: string;
  page: number;
  searchKeyword: string;
}): Promise<Page<Writing> | string> {
  const call = { ...query, pageSize: PAGE_SIZE };
  const answer = await callFunction<{ data?: Writing[]; total?: number }>('writeService', call);
  if (!answer.ok) return answer.message || t(answer.failed ? 'loadFailed' : 'getListFailed');
  const items = (answer.data?.data ?? []).map((writing) => ({
    ...writing,
    imageUrl: writing.imageUrl || writing.imagePath || '',
  }));
  return { items, total: answer.data?.total ?? 0 };
}

export const removeWriting = ({ _id }: Writing, userId?: string): Promise<CallResult> =>
  callFunction('writeService', { action: 'deleteWriting', writingId: _id, userId });
