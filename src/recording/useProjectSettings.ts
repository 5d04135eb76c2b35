import { promiseTimeout } from '@vueuse/core';
import { computed, reactive, ref, shallowRef, watch } from 'vue';
import { t } from '@/i18n';
import { isGone } from '@/platform/cloud';
import { back, getCurrentPages, toast, usePage } from '@/runtime';
import { askUser } from '@/utils/askUser';
import { forgetProject, keepProject, type KnownProject } from './knownProjects';
import {
  callRecording,
  emptyForm,
  formOf,
  handedOver,
  recordWords,
  type ProjectForm,
} from './project';
import { useProject } from './useProject';

const READING_TIME = 1500;
const FIELDS = Object.keys(emptyForm()) as (keyof ProjectForm)[];

/** The screens that show one project; without its id in their address, the one chosen last. */
const OF_PROJECT = /yinpin\/(language-settings|language-detail|word-list|recording)$/;

/** Closes the open screens of a deleted project; the user may have gone back from some. */
async function closeProject(id: string): Promise<void> {
  const pages = getCurrentPages();
  const below = pages.findLastIndex(
    ({ route, query }) => !OF_PROJECT.test(route) || (query.languageId ?? handedOver()?.id) !== id,
  );
  const open = pages.length - 1 - below;
  if (open > 0) await back(open);
}

/** The form of a project, new or stored, and what can be done with it. */
export function useProjectSettings(id = '') {
  const { staysFor } = usePage();
  const languageId = ref(id);
  const isCreateMode = computed(() => !languageId.value);
  const isBusy = ref(false);
  const { project: known, failure, load } = useProject(languageId);
  /** A deleted project, which this screen shows until it closes. */
  const deleted = shallowRef<KnownProject>();
  const project = computed(() => known.value ?? deleted.value);
  const stored = computed(() => formOf(project.value ?? {}));
  const formData = ref({ ...stored.value });
  const hasChanges = computed(() =>
    FIELDS.some((field) => formData.value[field] !== stored.value[field]),
  );
  // The server's answer fills only the fields that the user hasn't changed.
  watch(stored, (now, before) => {
    for (const field of FIELDS)
      if (formData.value[field] === before[field]) formData.value[field] = now[field];
  });
  void load();

  /** Runs one action at a time: a second tap meanwhile does nothing. */
  const once = (run: () => Promise<unknown>) => async () => {
    if (isBusy.value) return;
    isBusy.value = true;
    await run();
    isBusy.value = false;
  };

  const createLanguage = once(async () => {
    const languageInfo = { ...formData.value };
    if (!languageInfo.ethnic.trim()) return toast(t('pleaseInputEthnicLanguage'));
    const answer = await callRecording('createLanguage', { languageInfo });
    if (answer.failed) return toast(t('createFailed'));
    if (!answer.ok || !answer.data?.id) {
      const reason = answer.message || t('unknown');
      return toast(`${t('createFailed')}: ${reason}`, { duration: 3000 });
    }
    // Coming back from the word list, the user finds this project, and creates no second one.
    const { id } = answer.data;
    languageId.value = id;
    keepProject({ ...languageInfo, id, isActive: true });
    void toast(t('createSuccess'), { icon: 'success' });
    if (await staysFor(0)) recordWords(languageInfo, id);
  });

  const saveSettings = once(async () => {
    if (!project.value) return;
    const languageInfo = { ...formData.value };
    const call = { languageId: languageId.value, languageInfo };
    const answer = await callRecording('updateLanguageInfo', call);
    if (!answer.ok) return toast(answer.message || t('saveFailed'));
    keepProject({ ...project.value, ...languageInfo });
    void toast(t('saveSuccess'), { icon: 'success' });
  });

  const deleteLanguage = once(async () => {
    const yes = 'delete';
    if (!(await askUser('confirmDelete', 'confirmDeleteLanguageContent', { yes }))) return;
    const answer = await callRecording('deleteLanguage', { languageId: languageId.value });
    if (!isGone(answer)) return toast(answer.message || t('deleteFailed'));
    deleted.value = project.value;
    forgetProject(languageId.value);
    void toast(t('deleteSuccess'), { icon: 'success' });
    await promiseTimeout(READING_TIME);
    await closeProject(languageId.value);
  });

  async function leave() {
    const agreed = !hasChanges.value || (await askUser('confirmLeave', 'unsavedChangesLeave'));
    if (agreed) await back();
  }

  return reactive({
    languageId,
    isCreateMode,
    formData,
    hasChanges,
    isBusy,
    project,
    failure,
    load,
    createLanguage,
    saveSettings,
    deleteLanguage,
    leave,
  });
}
