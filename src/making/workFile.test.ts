import { beforeEach, expect, it, vi } from 'vitest';
import type { SinicizationMap } from './sinicization';
import { readWorkFile, renewCopy, saveMap } from './workFile';

/**
 * Lives through all tests of the file; before each one only the copy of the map is deleted.
 */
const device = new Map<string, unknown>([
  // As an earlier version of the app has left it.
  ['unsentWords', { w9: { 汉化: '旧 / 老' } }],
]);
vi.mock('@/platform/dataCache', () => ({
  dataCache: {
    keys: async () => [...device.keys()],
    get: async (key: string) => device.get(key),
    read: async (key: string) => ({ value: device.get(key) }),
    set: async (key: string, value: unknown) => Boolean(device.set(key, value)),
    update: async (key: string, change: (stored?: unknown) => unknown) =>
      Boolean(device.set(key, change(device.get(key)))),
    removeIf: async (key: string) => void device.delete(key),
    remove: async (key: string) => void device.delete(key),
  },
}));
// `$t` gives back the key itself, so the expected messages are keys such as "partsRefused".
vi.mock('@/i18n', () => ({ $t: String, anyText: String }));
vi.mock('@/platform/network', () => ({ isOnline: () => true, onNetworkChange: () => () => {} }));

/** The parts that the server was sent, and its answer to each; undefined without a network. */
const sent: string[] = [];
let answerTo: (part: string) => object | undefined;
/** The shared file on the server. */
let file: SinicizationMap = {};
vi.mock('@/platform/http', () => ({
  http: {
    text: async () => ({ status: 200, body: JSON.stringify(file) }),
    async post(_url: string, body: string) {
      const [[word, { 汉化: part }]] = Object.entries(JSON.parse(body).wordData) as [
        [string, { 汉化: string }],
      ];
      // A refused part counts as sent too, because the server did answer. Only an undefined
      // answer, which becomes status 0, leaves no trace in `sent`.
      const result = answerTo(part);
      if (result) sent.push(`${word} ${part}`);
      return result ? { status: 200, body: { result } } : { status: 0, body: null };
    },
  },
}));

/**
 * Reads the shared file as the overview page does and renews the copy, so a later read finds a
 * copy and keeps the refused words.
 */
const written = async () => {
  const { map = {} } = await readWorkFile();
  await renewCopy(map);
  return Object.values(map).map(({ 汉化: written }) => written);
};

beforeEach(() => {
  sent.length = 0;
  device.delete('word_mapping_edits');
});

it('sends only the typed words; waiting ones are sent later, also those of an earlier version', async () => {
  file = { w1: {}, w2: {}, w9: {} };
  answerTo = () => undefined;
  expect(await saveMap(file, 'w1', '甲 / 乙')).toMatchObject({ isKept: true, isShared: false });
  // The typed text was split at the slash into two letters and is joined again here. The writing
  // of `w9` comes from the old `unsentWords`.
  expect(await written()).toEqual(['甲 / 乙', undefined, '旧 / 老']);
  answerTo = () => ({ code: 0 });
  expect(await saveMap(file, 'w2', '丙')).toMatchObject({ isShared: true });
  expect(sent).toEqual(['w2 丙']);
  const { sendWhenPossible } = await import('@/session/rounds');
  sendWhenPossible();
  // Sending goes on in the background, so the test waits for it. The slice leaves out "w2 丙", and
  // sorting makes the order of sending irrelevant.
  await vi.waitFor(() =>
    expect(sent.slice(1).sort()).toEqual(['w1 乙', 'w1 甲', 'w9 旧', 'w9 老']),
  );
});

it('names refused words and keeps them as long as the copy; all others follow the shared file', async () => {
  file = { w1: { 汉化: '甲 / 乱' }, w2: {}, w3: {} };
  const refusal = { code: 403, reason: 'textSensitive', message: 'no' };
  answerTo = () => refusal;
  const refused = { isShared: false, message: 'partsRefused' };
  expect(await saveMap(file, 'w2', '丑')).toMatchObject(refused);
  answerTo = () => ({ code: 413, reason: 'tooLarge', message: 'no' });
  const tooLarge = { isShared: false, message: '长: refused_tooLarge' };
  expect(await saveMap(file, 'w4', '长')).toMatchObject(tooLarge);
  // This answer only puts the sending off. "丙" is therefore still waiting, not refused, and
  // outlives the copy at the end of the test.
  answerTo = () => ({ code: 429, reason: 'tooOften', message: 'later' });
  expect(await saveMap(file, 'w3', '丙')).toMatchObject({ isShared: false, message: 'later' });
  expect(await written()).toEqual(['甲 / 乱', '丑', '丙']);
  file = { ...file, w1: { 汉化: '甲' } };
  expect(await written()).toEqual(['甲', '丑', '丙']);
  device.delete('word_mapping_edits');
  expect(await written()).toEqual(['甲', undefined, '丙']);
});
