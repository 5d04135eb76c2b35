import { t, type TextKey } from '@/i18n';
import { hideLoading, showLoading } from '@/runtime';
import { keepToken } from '@/session/session';
import { getUserInfo, updateUserInfo, type UserRecord } from '@/session/user';
import { askAccount } from './studyLanguage';
import type { WithProof } from './useProof';

/** The parts of a user's profile that he can edit. */
export interface ProfileForm {
  nickname: string;
  gender: string;
  birthDate: string;
  bio: string;
}

export const profileOf = (user: UserRecord | null): ProfileForm => ({
  nickname: user?.nickname || '',
  gender: user?.gender || 'male',
  birthDate: user?.birthDate || '',
  bio: user?.bio || '',
});

interface NewAccountFields {
  languagePreference?: string;
  userId?: string;
  password?: string;
}

const NOT_ALLOWED = /sensitive|敏感词/i;

/**
 * Saves the profile on the server and on the device. `problem` is the message for the user, or "";
 * `reason` is the server's code for it, and `failed` means that no answer came.
 */
export async function saveProfile(
  userData: Partial<ProfileForm> & NewAccountFields,
  refused: TextKey = 'saveFailed',
  withProof: WithProof = (ask) => ask({}),
): Promise<{ problem: string; reason?: string; hasChanged: boolean; failed?: boolean }> {
  const user = getUserInfo();
  const userId = user?.id;
  if (!userId) return { problem: t('invalidUserId'), hasChanged: false };
  const answer = await withProof(async () => {
    void showLoading(t('saving'));
    const saved = await askAccount('updateProfile', { userId, userData });
    await hideLoading();
    return saved;
  });
  if (answer.code === 0) {
    if (answer.data) updateUserInfo(user, answer.data);
    keepToken(user, answer.token);
    return { problem: '', hasChanged: !answer.noChanges };
  }
  const { failed, message, reason } = answer;
  const problem = failed ? t('networkErrorRetry') : message || t(refused);
  const isNotAllowed = NOT_ALLOWED.test(`${reason} ${message}`);
  return {
    problem: isNotAllowed ? t('contentNotAllowed') : problem,
    reason,
    hasChanged: false,
    failed,
  };
}
