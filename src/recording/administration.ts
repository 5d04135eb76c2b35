import { t } from '@/i18n';
import { callFunction } from '@/platform/cloud';
import { toast } from '@/runtime';
import { loadHanzi } from '@/text/hanzi';
import type { Page } from '@/utils/usePagedList';
import { ethnicGroupsNamed } from './ethnicGroups';

/** A user who has recorded words. */
export interface UserAudioSummary {
  userId: string;
  nickname: string;
  totalAudios: number;
  lastAudioTime: number | string;
}

export interface UserAudio {
  id: string;
  word: string;
  inputWord: string;
  ethnic: string;
  province: string;
  city: string;
  address: string;
  audioUrl: string;
  duration: number;
  createTime: number | string;
  languageId: string;
}

const PAGE_SIZE = 20;

async function ask<T>(
  action: string,
  page: number,
  searchKeyword: string,
  data: object = {},
): Promise<Page<T> | undefined> {
  const answer = await callFunction<{ data?: T[]; total?: number }>('languageRecordService', {
    ...data,
    action,
    page,
    pageSize: PAGE_SIZE,
    searchKeyword,
  });
  if (answer.ok) return { items: answer.data?.data ?? [], total: answer.data?.total ?? 0 };
  void toast(answer.message || t('networkRequestError'), { duration: 3000 });
  return undefined;
}

export async function askForSpeakers(page: number, keyword: string) {
  await loadHanzi();
  const ethnicGroups = ethnicGroupsNamed(keyword);
  return ask<UserAudioSummary>('getUsersWithAudios', page, keyword, { ethnicGroups });
}

export const askForAudios = (userId: string, page: number, keyword: string) =>
  ask<UserAudio>('getUserAudios', page, keyword, { userId });

export const deleteAudio = (userId: string, { word, ethnic, languageId }: UserAudio) =>
  callFunction('languageRecordService', {
    action: 'deleteAudio',
    userId,
    word,
    ethnic,
    languageId,
  });
