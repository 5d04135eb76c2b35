/*
 * Asks the cloud for users with recordings, or for one user's recordings, in pages of 20, and
 * deletes single recordings. Both queries pass through `read`, which makes a page of the answer or
 * shows a toast. Deleting bypasses it, so its caller gets the raw result and has to handle a
 * failure.
 */
import { t } from '@/i18n';
import { callFunction, type CallResult } from '@/platform/cloud';
import type { RowOf } from '@/platform/functions';
import { toast } from '@/runtime';
import { loadHanzi } from '@/text/hanzi';
import type { Page } from '@/utils/usePagedList';
import { ethnicGroupsNamed, loadEthnicNames } from './ethnicGroups';

/** A user who has recorded words. */
export type UserAudioSummary = RowOf<'languageRecordService', 'getUsersWithAudios'>;

export type UserAudio = RowOf<'languageRecordService', 'getUserAudios'>;

const PAGE_SIZE = 20;

async function read<T>(
  asked: Promise<CallResult<{ data?: { data?: T[]; total?: number } }>>,
): Promise<Page<T> | undefined> {
  const answer = await asked;
  // Missing rows or a missing total make an empty page, so undefined stands only for a failed
  // call.
  if (answer.ok) return { items: answer.data?.data ?? [], total: answer.data?.total ?? 0 };
  void toast(answer.message || t('networkRequestError'), { duration: 3000 });
  return undefined;
}

export async function askForSpeakers(page: number, searchKeyword: string) {
  // Both loads end before `ethnicGroupsNamed` is called below; an empty keyword skips the ethnic
  // names.
  await Promise.all([loadHanzi(), searchKeyword && loadEthnicNames()]);
  return read(
    callFunction('languageRecordService', {
      action: 'getUsersWithAudios',
      page,
      pageSize: PAGE_SIZE,
      searchKeyword,
      ethnicGroups: ethnicGroupsNamed(searchKeyword),
    }),
  );
}

export const askForAudios = (userId: string, page: number, searchKeyword: string) =>
  read(
    callFunction('languageRecordService', {
      action: 'getUserAudios',
      userId,
      page,
      pageSize: PAGE_SIZE,
      searchKeyword,
    }),
  );

export const deleteAudio = ({ userId, word, ethnic, languageId, audioUrl }: UserAudio) =>
  callFunction('languageRecordService', {
    action: 'deleteAudio',
    userId,
    word,
    ethnic,
    languageId,
    audioUrl,
  });
