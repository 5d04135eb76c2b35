import { computed, ref, watch } from 'vue';
import { t } from '@/i18n';
import { back, staysFor, toast } from '@/runtime';
import { askUser } from '@/utils/askUser';
import { callRecording, emptyForm, formOf, recordWords, type LanguageProject } from './project';
import { useProject } from './useProject';

const READING_TIME = 1500;

/** The form of a project, new or stored, and what can be done with it. */
export function useProjectSettings(id = '') {
  const languageId = ref(id);
  const isCreateMode = computed(() => !languageId.value);
  const formData = ref(emptyForm());
  const hasChanges = ref(false);
  const isBusy = ref(false);
  const { project, failure, load } = useProject();

  watch(formData, () => (hasChanges.value = true), { deep: true, flush: 'sync' });

  function show(stored: LanguageProject) {
    project.value = stored;
    formData.value = formOf(stored);
    hasChanges.value = false;
  }

  async function loadLanguageData() {
    await load(languageId.value);
    if (project.value) show(project.value);
  }
  if (id) void loadLanguageData();

  /** One at a time: a second tap is the same wish. */
  const once = (run: () => Promise<unknown>) => async () => {
    if (isBusy.value) return;
    isBusy.value = true;
    await run();
    isBusy.value = false;
  };

  const createLanguage = once(async () => {
    const languageInfo = { ...formData.value };
    if (!languageInfo.ethnic.trim()) return toast(t('pleaseInputEthnicLanguage'));
    const answer = await callRecording<{ id: string }>('createLanguage', { languageInfo });
    if (answer.failed) return toast(t('createFailed'));
    if (!answer.ok || !answer.data) {
      const reason = answer.message || t('unknown');
      return toast(`${t('createFailed')}: ${reason}`, { duration: 3000 });
    }
    // Who comes back from the words finds the project here, and makes no second one.
    languageId.value = answer.data.id;
    show({ ...languageInfo, id: answer.data.id, isActive: true });
    void toast(t('createSuccess'), { icon: 'success' });
    recordWords(languageInfo, answer.data.id);
  });

  const saveSettings = once(async () => {
    if (!project.value) return;
    const languageInfo = { ...formData.value };
    const call = { languageId: languageId.value, languageInfo };
    const answer = await callRecording('updateLanguageInfo', call);
    if (!answer.ok) return toast(answer.message || t('saveFailed'));
    show({ ...project.value, ...languageInfo });
    void toast(t('saveSuccess'), { icon: 'success' });
  });

  const deleteLanguage = once(async () => {
    const yes = 'delete';
    if (!(await askUser('confirmDelete', 'confirmDeleteLanguageContent', { yes }))) return;
    const answer = await callRecording('deleteLanguage', { languageId: languageId.value });
    if (!answer.ok) return toast(answer.message || t('deleteFailed'));
    void toast(t('deleteSuccess'), { icon: 'success' });
    if (await staysFor(READING_TIME)) await back();
  });

  async function leave() {
    const agreed = !hasChanges.value || (await askUser('confirmLeave', 'unsavedChangesLeave'));
    if (agreed) await back();
  }

  return {
    languageId,
    isCreateMode,
    formData,
    hasChanges,
    isBusy,
    project,
    failure,
    loadLanguageData,
    createLanguage,
    saveSettings,
    deleteLanguage,
    leave,
  };
}
