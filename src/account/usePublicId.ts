import type { TextKey } from '@/i18n';
import { computed, ref, type Ref } from 'vue';
import { callFunction } from '@/platform/cloud';
import { isPublicId } from './rules';

/** A text key, or "" without an id. */
type Verdict = TextKey | '';

/** Finds out whether a wished id is free; each answer belongs to the id that was asked about. */
export function usePublicId(wished: Ref<string>) {
  const checked = ref<{ id: string; verdict: Verdict }>({ id: '', verdict: '' });
  let running = { id: '', verdict: Promise.resolve<Verdict>('') };

  async function ask(newId: string): Promise<Verdict> {
    const answer = await callFunction('userService', { action: 'checkIdAvailability', newId });
    if (answer.failed) return 'validationFailed';
    return answer.code === 0 && answer.available === true ? 'userIdAvailable' : 'userIdTaken';
  }

  /** Gives the text key for what is wrong with the id, or "". */
  async function checkIdUnique(): Promise<Verdict> {
    const id = wished.value;
    if (!id) return '';
    if (running.id !== id) {
      running = { id, verdict: isPublicId(id) ? ask(id) : Promise.resolve('userIdFormatError') };
    }
    const verdict = await running.verdict;
    // The next check asks again: somebody else may have taken the id by then.
    if (running.id === id) running.id = '';
    checked.value = { id, verdict };
    return verdict === 'userIdAvailable' ? '' : verdict;
  }

  /** The result of the last check, as long as the id is the same. */
  const verdict = computed(() => (checked.value.id === wished.value ? checked.value.verdict : ''));

  return { verdict, checkIdUnique };
}
