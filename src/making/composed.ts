import { computed, ref, watch } from 'vue';
import { accountId } from '@/session/user';
import { historyOf } from './history';

/** A character that was put together. */
export interface ZaoziHistoryItem {
  input: string;
  svg: string;
  timestamp: number;
}

export const composedCharacters = historyOf<ZaoziHistoryItem>('zaozi_history', 10);

/** A text and whose it is: a guest takes it along when he signs in. */
const typed = ref({ text: '', account: accountId() });
watch(accountId, (account) => (typed.value.account ??= account), { flush: 'sync' });

/** The description under way. It outlasts its screen, which signing in closes, but is for nobody else. */
export const typedDescription = computed({
  get: () => (typed.value.account === accountId() ? typed.value.text : ''),
  set: (text) => (typed.value = { text, account: accountId() }),
});
