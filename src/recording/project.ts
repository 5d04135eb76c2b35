import { t } from '@/i18n';
import { callFunction, type CallResult } from '@/platform/cloud';
import { storage } from '@/platform/storage';
import { push } from '@/runtime';
import { getUserInfo } from '@/session/user';
import { aboutEthnic } from './ethnicGroups';

/** What a speaker tells about the language that he records. */
export interface ProjectForm {
  ethnic: string;
  dialect: string;
  languageLevel: string;
  province: string;
  city: string;
  district: string;
  street: string;
  address: string;
  remark: string;
}

export interface LanguageProject extends ProjectForm {
  id: string;
  isActive?: boolean;
  /** How many words are recorded; a list of projects tells it. */
  recordedWords?: number;
  /** The recorded words are its keys; a single project tells them. */
  vocabularyList?: Record<string, unknown>;
}

/** The project that the word list and the recorder work on. */
export type HandedOver = ProjectForm & { id: string };

const HAND_OVER = 'languageInfo';

export const emptyForm = (): ProjectForm => ({
  ethnic: '',
  dialect: '',
  languageLevel: '',
  province: '',
  city: '',
  district: '',
  street: '',
  address: '',
  remark: '',
});

/** The fields that a user sets; one that the project lacks is empty. */
export function formOf(project: Partial<ProjectForm>): ProjectForm {
  const form = emptyForm();
  for (const field of Object.keys(form) as (keyof ProjectForm)[])
    form[field] = project[field] || '';
  return form;
}

/** From now on this project is recorded into. */
export const chooseProject = (project: Partial<ProjectForm>, id: string): void =>
  storage.set(HAND_OVER, { id, ...formOf(project) });

export const handedOver = (): HandedOver | undefined => storage.get<HandedOver>(HAND_OVER);

/** Hands a project over and opens its words. */
export function recordWords(project: Partial<ProjectForm>, id: string): void {
  chooseProject(project, id);
  void push('/pages/yinpin/word-list');
}

type Named = Pick<ProjectForm, 'ethnic' | 'dialect'>;

/**
 * The dialect's name, else the ethnic group's with the word for dialect: the user's, or the one that
 * is kept with a recording.
 */
export const dialectName = ({ dialect, ethnic }: Named, word?: string): string =>
  dialect ||
  (ethnic && (word ? ethnic + word : aboutEthnic(ethnic, (name) => name + t('dialect'))));

export const placeOf = ({ province, city }: Pick<ProjectForm, 'province' | 'city'>): string =>
  province + city;

export const statusKey = ({ isActive }: Pick<LanguageProject, 'isActive'>): string =>
  isActive ? 'inProgress' : 'completed';

/** Calls an action of the recording service for the signed-in user. */
export async function callRecording<T = unknown>(
  action: string,
  data: object = {},
): Promise<CallResult<T>> {
  const user = getUserInfo();
  const userId = user?.id || user?.userId;
  if (!userId)
    return { ok: false, failed: false, code: -1, status: 0, message: t('userInfoNotExists') };
  const answer = await callFunction<T>('languageRecordService', { userId, ...data, action });
  // Who has signed in meanwhile neither sees nor keeps what is another one's.
  return getUserInfo()?._id === user._id
    ? answer
    : { ok: false, failed: true, code: -1, status: 0 };
}
