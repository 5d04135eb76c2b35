import { ref } from 'vue';
import { historyOf } from './history';

/** A character that was put together. */
export interface ZaoziHistoryItem {
  input: string;
  svg: string;
  timestamp: number;
}

export const composedCharacters = historyOf<ZaoziHistoryItem>('zaozi_history', 10);

/** What is being described; signing in closes the screen, not this. */
export const typedDescription = ref('');
