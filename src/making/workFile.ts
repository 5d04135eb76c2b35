import { $t } from '@/i18n';
import { callFunction } from '@/platform/cloud';
import { dataCache } from '@/platform/dataCache';
import { http } from '@/platform/http';
import { fateOf, say, type Why } from '@/session/fate';
import { outbox } from '@/session/outbox';
import { getCdnUrl } from '@/utils/cdn';
import { writingsOf } from '../../rows/writings';
import { addParts, layOver, type SinicizationMap } from './sinicization';

export const SHARED = { file: '英语汉化/映射/基础词汉化工作.json' };
/** The key of the device's copy of the whole map, for use without a network. */
const COPY = 'word_mapping_edits';

/** A writing of an English word that the user has typed for the shared file. */
interface Typed {
  word: string;
  part: string;
}

const typedWords = outbox<Typed>({
  name: 'words',
  keyOf: ({ word, part }) => `${word} ${part}`,
  // Typed words belong to no account, and are sent without a sign-in too.
  ownerOf: () => undefined,
  async send({ word, part }) {
    const answer = await callFunction('updateWordMapping', {
      action: 'updateMapping',
      wordData: { [word]: { 汉化: part } },
      updateTime: new Date().toISOString(),
    });
    return answer.ok ? 'sent' : fateOf(answer);
  },
  async leftBefore() {
    const key = 'unsentWords';
    const unsent = (await dataCache.get<SinicizationMap>(key)) ?? {};
    const contents = Object.entries(unsent).flatMap(([word, { 汉化: written }]) =>
      writingsOf(written).map((part) => ({ word, part })),
    );
    return [{ contents, forget: () => dataCache.remove(key) }];
  },
});

/**
 * The typed words that the shared file doesn't have. Those that the server refused are kept as long
 * as the copy exists.
 */
async function ownWords(): Promise<SinicizationMap> {
  await typedWords.ready();
  const hasCopy = Boolean(await readCopy());
  const own: Record<string, { 汉化: string }> = {};
  for (const letter of typedWords.letters.value) {
    const { word, part } = letter.content;
    if (letter.refusal === undefined || hasCopy)
      own[word] = { 汉化: addParts(own[word]?.汉化, part) };
    else void typedWords.drop(letter);
  }
  return own;
}

/**
 * The shared file with the words that only this device has. If it didn't come there is no `map`,
 * and `status` is that of the answer, or 0 for none.
 */
export async function readWorkFile(): Promise<{ map?: SinicizationMap; status: number }> {
  const { status, body } = await http.text(getCdnUrl(SHARED.file));
  try {
    const map: SinicizationMap | null = status === 200 ? JSON.parse(body ?? '') : null;
    return map ? { map: layOver(map, await ownWords()), status } : { status };
  } catch {
    return { status };
  }
}

export async function readCopy(): Promise<SinicizationMap | undefined> {
  const copy = await dataCache.get<SinicizationMap>(COPY);
  return Object.keys(copy ?? {}).length > 0 ? copy : undefined;
}

/** Replaces the copy, so that words which left the shared file leave the device too. */
export const renewCopy = (map: SinicizationMap): Promise<boolean> => dataCache.set(COPY, map);

/** Lays the map over the device's copy, to which another tab may have added. */
export const keepCopy = (map: SinicizationMap): Promise<boolean> =>
  dataCache.update<SinicizationMap>(COPY, (copy = {}) => layOver({ ...copy, ...map }, copy));

/** Why the shared file never takes what somebody has typed. */
function refusalOf(text: string, why: Why): string {
  const isForbidden = typeof why === 'string' || why.reason === 'textSensitive';
  return isForbidden ? $t('partsRefused', { text }) : `${text}: ${say(why)}`;
}

/**
 * Saves the map on the device and sends the typed writings. Tells where they are saved now, and
 * which were refused.
 */
export async function saveMap(map: SinicizationMap, changed: string, typed: string) {
  const isKept = await keepCopy(map);
  const parts = writingsOf(typed).map((part) => typedWords.put({ word: changed, part }));
  const letters = await Promise.all(parts);
  let message = '';
  for (const letter of letters) {
    const outcome = await typedWords.send(letter);
    if (outcome === 'unanswered') break;
    if (typeof outcome === 'object' && 'later' in outcome) message = outcome.later;
  }
  const refusals = letters.flatMap(({ refusal, content }) =>
    refusal === undefined ? [] : refusalOf(content.part, refusal),
  );
  if (refusals.length > 0) message = refusals.join('\n');
  return { isKept, isShared: !letters.some(typedWords.isHeld), message };
}
