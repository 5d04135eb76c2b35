import { t, type TextKey } from '@/i18n';
import { callFunction, unanswered, type CallsOf } from '@/platform/cloud';
import { storage } from '@/platform/storage';
import { push } from '@/runtime';
import { getUserInfo } from '@/session/user';
import { aboutEthnic } from './ethnicGroups';

/** The details that a speaker fills in about the language he records. */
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
  /** The number of recorded words; the server sends it with a list of projects. */
  recordedWords?: number;
  /** The recorded words are its keys; the server sends it with a single project. */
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

/** The fields that a user fills in; those that the project lacks are empty. */
export function formOf(project: Partial<ProjectForm>): ProjectForm {
  const form = emptyForm();
  for (const field of Object.keys(form) as (keyof ProjectForm)[])
    form[field] = project[field] || '';
  return form;
}

/** Makes this the project that the word list and the recorder work on. */
export const chooseProject = (project: Partial<ProjectForm>, id: string): void =>
  storage.set(HAND_OVER, { id, ...formOf(project) });

export const handedOver = (): HandedOver | undefined => storage.get<HandedOver>(HAND_OVER);

/** Chooses a project and opens its word list. */
export function recordWords(project: Partial<ProjectForm>, id: string): void {
  chooseProject(project, id);
  void push('/pages/yinpin/word-list');
}

type Named = Pick<ProjectForm, 'ethnic' | 'dialect'>;

/**
 * The dialect's name. Without one, the ethnic group's name and the word for dialect: `word`, or
 * else the one of the interface language.
 */
export const dialectName = ({ dialect, ethnic }: Named, word?: string): string =>
  dialect ||
  (ethnic && (word ? ethnic + word : aboutEthnic(ethnic, (name) => name + t('dialect'))));

export const statusKey = ({ isActive }: Pick<LanguageProject, 'isActive'>): TextKey =>
  isActive ? 'inProgress' : 'completed';

/** Calls an action of the recording service for the signed-in user. */
export const callRecording: CallsOf<'languageRecordService'> = async (action, data) => {
  const user = getUserInfo();
  const userId = user?.id || user?.userId;
  if (!userId) return unanswered({ failed: false, message: t('userInfoNotExists') });
  const answer = await callFunction('languageRecordService', { userId, ...data, action });
  // Another user may have signed in meanwhile: he must neither see nor store this answer.
  return getUserInfo()?._id === user._id ? answer : unanswered({});
};
