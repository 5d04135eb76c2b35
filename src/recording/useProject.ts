import { computed, ref, toValue, type MaybeRef } from 'vue';
import { t } from '@/i18n';
import type { DataFrom } from '@/platform/functions';
import { latest } from '@/utils/latest';
import { forgetProject, keepProject, knownProjects } from './knownProjects';
import { callRecording, formOf } from './project';

const askFor = (languageId: string) => callRecording('getLanguageDetail', { languageId });

function keepTold(id: string, told: DataFrom<'languageRecordService', 'getLanguageDetail'>): void {
  const words = Object.keys(told.vocabularyList ?? {});
  const { isActive } = told;
  keepProject({ ...formOf(told), id, isActive, words, recordedWords: words.length });
}

/**
 * Loads the words of projects of which only their number is known, so that nobody records them
 * again where there is no network.
 */
export async function learnWords(): Promise<void> {
  for (const { id, words = [], recordedWords = 0 } of knownProjects.value) {
    if (words.length === recordedWords) continue;
    const { data, failed } = await askFor(id);
    if (failed) return;
    if (data) keepTold(id, data);
  }
}

/** A project of the signed-in user, as the device knows it; `failure` says why it doesn't. */
export function useProject(id: MaybeRef<string>) {
  const project = computed(() => knownProjects.value.find((one) => one.id === toValue(id)));
  const failure = ref('');
  /** The project was deleted, perhaps on another device. */
  const isGone = ref(false);
  const begin = latest();

  async function load(): Promise<void> {
    const languageId = toValue(id);
    if (!languageId) return;
    const isCurrent = begin();
    failure.value = '';
    const answer = await askFor(languageId);
    if (!isCurrent()) return;
    isGone.value = answer.reason === 'projectMissing';
    if (isGone.value) forgetProject(languageId);
    if (answer.ok && answer.data) keepTold(languageId, answer.data);
    if (project.value) return;
    const text = answer.failed || answer.ok ? 'loadFailed' : 'loadLanguageDataFailed';
    failure.value = answer.message || t(text);
  }

  return { project, failure, isGone, load };
}
