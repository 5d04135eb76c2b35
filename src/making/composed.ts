import { computed, ref, watch } from 'vue';
import { accountId } from '@/session/user';
import { historyOf } from './history';

/** A composed character of the history. */
export interface ZaoziHistoryItem {
  input: string;
  svg: string;
  timestamp: number;
}

export const composedCharacters = historyOf<ZaoziHistoryItem>('zaozi_history', 10);

/** The typed text and its account. A guest's text goes to the account in which he signs in. */
const typed = ref({ text: '', account: accountId() });
watch(accountId, (account) => (typed.value.account ??= account), { flush: 'sync' });

/**
 * The description that the user is typing. It outlives its screen, which closes when he signs in,
 * and no other account sees it.
 */
export const typedDescription = computed({
  get: () => (typed.value.account === accountId() ? typed.value.text : ''),
  set: (text) => (typed.value = { text, account: accountId() }),
});
