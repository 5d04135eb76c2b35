import { computed, ref, toValue, type MaybeRef } from 'vue';
import { t } from '@/i18n';
import { latest } from '@/utils/latest';
import { forgetProject, keepProject, knownProjects } from './knownProjects';
import { callRecording, type LanguageProject } from './project';

/** A project of the signed-in user's, as far as it is known; `failure` says why none is. */
export function useProject(id: MaybeRef<string>) {
  const project = computed(() => knownProjects.value.find((one) => one.id === toValue(id)));
  const failure = ref('');
  /** It was deleted, perhaps on another device. */
  const isGone = ref(false);
  const begin = latest();

  async function load(): Promise<void> {
    const languageId = toValue(id);
    if (!languageId) return;
    const isCurrent = begin();
    failure.value = '';
    const answer = await callRecording<LanguageProject>('getLanguageDetail', { languageId });
    if (!isCurrent()) return;
    isGone.value = answer.reason === 'projectMissing';
    if (isGone.value) forgetProject(languageId);
    if (answer.ok && answer.data) {
      const { vocabularyList, ...told } = answer.data;
      const words = Object.keys(vocabularyList ?? {});
      keepProject({ ...told, words, recordedWords: words.length });
    }
    if (project.value) return;
    const text = answer.failed || answer.ok ? 'loadFailed' : 'loadLanguageDataFailed';
    failure.value = answer.message || t(text);
  }

  return { project, failure, isGone, load };
}
