import { historyOf } from './history';

/** A character that was put together. */
export interface ZaoziHistoryItem {
  input: string;
  svg: string;
  timestamp: number;
}

export const composedCharacters = historyOf<ZaoziHistoryItem>('zaozi_history', 10);
