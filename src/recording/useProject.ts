import { ref, shallowRef } from 'vue';
import { t } from '@/i18n';
import { latest } from '@/utils/latest';
import { callRecording, type LanguageProject } from './project';

/** A project of the signed-in user's; until it has come, `failure` may say why not. */
export function useProject() {
  const project = shallowRef<LanguageProject>();
  const failure = ref('');
  const begin = latest();

  async function load(languageId: string): Promise<void> {
    const isCurrent = begin();
    failure.value = '';
    const answer = await callRecording<LanguageProject>('getLanguageDetail', { languageId });
    if (!isCurrent()) return;
    if (answer.ok && answer.data) {
      project.value = answer.data;
      return;
    }
    const text = answer.failed || answer.ok ? 'loadFailed' : 'loadLanguageDataFailed';
    failure.value = answer.message || t(text);
  }

  return { project, failure, load };
}
