import { callFunction } from '@/platform/cloud';
import { storage } from '@/platform/storage';
import { fateOf } from '@/session/fate';
import { outbox } from '@/session/outbox';
import { mergeProgressData, type Progress } from './merge';

/** Levels of a study language that somebody has passed, and the server may not know of. */
interface Passed {
  user: string;
  language: string;
  entries: readonly string[];
}

export const passedLevels = outbox<Passed>({
  name: 'levels',
  keyOf: ({ language }) => language,
  ownerOf: ({ user }) => user,
  join: (waiting, { entries, ...passed }) => ({
    ...passed,
    entries: [...new Set([...waiting.entries, ...entries])],
  }),
  async send({ user, language, entries }) {
    const progressData = { [language]: entries };
    const answer = await callFunction('saveLevelProgress', { user_id: user, progressData });
    return answer.ok ? 'sent' : fateOf(answer);
  },
  async leftBefore() {
    const prefix = 'unsentLevels_';
    const keys = storage.keys().filter((key) => key.startsWith(prefix));
    return keys.map((key) => ({
      contents: Object.entries(mergeProgressData(storage.get(key))).map(([language, entries]) => ({
        user: key.slice(prefix.length),
        language,
        entries,
      })),
      forget: () => storage.remove(key),
    }));
  },
});

/** Keeps passed levels on the device until the server has them. */
export const keepPassed = (user: string, passed: Progress) =>
  Promise.all(
    Object.entries(passed).map(([language, entries]) =>
      passedLevels.put({ user, language, entries }),
    ),
  );

/** The signed-in user's passed levels that the server doesn't have yet. */
export const waitingProgress = (): Progress =>
  Object.fromEntries(
    passedLevels.letters.value.map(({ content }) => [content.language, content.entries]),
  );
