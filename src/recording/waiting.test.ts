import { beforeEach, expect, it, vi } from 'vitest';
import { bus } from '@/platform/bus';
import { dataCache } from '@/platform/dataCache';
import { setToken, setUserInfo } from '@/session/user';
import { keepProjects, knownProjects } from './knownProjects';
import { formOf } from './project';
import {
  dropWaiting,
  fateOf,
  findWaiting,
  isSafe,
  keepWaiting,
  sendRecording,
  sendWaiting,
  waiting,
} from './waiting';
import type { RecordingWordData } from './wordData';

/** What the server holds: the sound of each project's words. */
const stored = new Map<string, string>();
/** What it answers a recording with, where it is no success. */
let refusal: { code: number; reason?: string; message?: string } | undefined;
let network: 'on' | 'off';

const answer = (body: object) => ({ status: 200, body });

async function serve(body: Blob | string) {
  if (network === 'off') return { status: 0, body: null };
  if (body instanceof Blob) return answer({ fileID: await body.text() });
  const { languageInfo, wordData } = JSON.parse(body);
  if (refusal) return answer({ result: refusal });
  stored.set(`${languageInfo.id} ${wordData.word}`, wordData.audioUrl);
  return answer({ result: { code: 0 } });
}
vi.mock('@/platform/http', () => ({
  http: { post: (_url: string, body: Blob | string) => serve(body) },
}));

const signIn = (id: string) => {
  setUserInfo({ _id: id, id });
  setToken('token');
};

const record = (word: string, sound: string, project = 'p1', owner = 'anna') =>
  keepWaiting({
    owner,
    project: { id: project, ...formOf({}) },
    wordData: { word, frequency: 1 } as RecordingWordData,
    file: new Blob([sound]),
  });

beforeEach(() => {
  stored.clear();
  refusal = undefined;
  network = 'off';
  signIn('anna');
});

it('recordings wait for a network, and go in the account and the project of their own', async () => {
  keepProjects([{ id: 'p1', recordedWords: 4, ...formOf({}) }]);
  const told: string[] = [];
  bus.on('recordingSaved', ({ word }) => told.push(word));
  expect(await sendRecording(await record('水', 'old'))).toBe('offline');
  await record('水', 'new');
  await record('水', 'other', 'p2');
  expect(await (await findWaiting('p1', '水'))?.file.text()).toBe('new');

  network = 'on';
  signIn('bo');
  await sendWaiting();
  expect([waiting.value.length, stored.size]).toEqual([0, 0]);

  signIn('anna');
  await sendWaiting();
  expect(Object.fromEntries(stored)).toEqual({ 'p1 水': 'new', 'p2 水': 'other' });
  expect(waiting.value).toEqual([]);
  expect(told).toEqual(['水', '水']);
  // Far from the next network it is known, whatever screen was open when it was sent.
  expect(knownProjects.value).toMatchObject([{ id: 'p1', recordedWords: 5, words: ['水'] }]);
});

it('a recording that the device has no room for is safe only when it is sent', async () => {
  const full = vi.spyOn(dataCache, 'set').mockResolvedValue(false);
  const recording = await record('土', 'a');
  full.mockRestore();
  expect([await sendRecording(recording), isSafe(recording)]).toEqual(['offline', false]);
  network = 'on';
  expect([await sendRecording(recording), isSafe(recording)]).toEqual(['sent', true]);
});

it.each([
  { code: 429, reason: 'tooOften', fate: 'uploadPending', comesLater: true },
  { code: 404, reason: 'projectMissing', fate: 'uploadFailed', comesLater: false },
])('a refused recording stays; for good or not: $reason', async ({ fate, comesLater, ...why }) => {
  network = 'on';
  refusal = { ...why, message: 'no' };
  const first = await record('火', 'a');
  expect(await sendRecording(first)).toEqual({ refusal: 'no' });
  expect([waiting.value, fateOf(first)]).toEqual([[first], fate]);
  refusal = undefined;
  await sendWaiting();
  expect(stored.has('p1 火')).toBe(comesLater);
  expect(await dropWaiting(first)).toBe(!comesLater);
});

it('of two recordings of a word on their way, the newer one stays', async () => {
  network = 'on';
  const older = sendRecording(await record('山', 'old'));
  const newer = sendRecording(await record('山', 'new'));
  await Promise.all([older, newer]);
  expect(stored.get('p1 山')).toBe('new');
});

it('tells whether a recording could be taken back before it was sent', async () => {
  expect(await dropWaiting(await record('木', 'a'))).toBe(true);
  network = 'on';
  const sent = await record('木', 'b');
  void sendRecording(sent);
  expect(await dropWaiting(sent)).toBe(false);
  expect(stored.get('p1 木')).toBe('b');
});

it('two tabs lose nothing to each other, and send nothing that one of them has deleted', async () => {
  const device = new Map<string, unknown>();
  vi.doMock('@/platform/dataCache', () => ({
    dataCache: {
      keys: async () => [...device.keys()],
      get: async (key: string) => device.get(key),
      read: async (key: string) => ({ value: device.get(key) }),
      set: async (key: string, value: unknown) => Boolean(device.set(key, value)),
      removeIf: async (key: string, isMeant: (stored: unknown) => boolean) => {
        if (device.has(key) && isMeant(device.get(key))) device.delete(key);
        return device.get(key);
      },
    },
  }));
  const openTab = async () => {
    vi.resetModules();
    const auth = await import('@/session/user');
    auth.setUserInfo({ _id: 'anna', id: 'anna' });
    auth.setToken('token');
    const tab = await import('./waiting');
    await tab.findWaiting('', '');
    return tab;
  };
  const keep = (tab: typeof import('./waiting'), word: string, sound: string) =>
    tab.keepWaiting({
      owner: 'anna',
      project: { id: 'p1', ...formOf({}) },
      wordData: { word, frequency: 1 } as RecordingWordData,
      file: new Blob([sound]),
    });

  const first = await openTab();
  await keep(first, '水', 'old');
  const deleted = await keep(first, '火', 'deleted');
  const second = await openTab();
  await keep(second, '水', 'new');
  await first.dropWaiting(deleted);

  network = 'on';
  await first.sendWaiting();
  await second.sendWaiting();
  expect(Object.fromEntries(stored)).toEqual({ 'p1 水': 'new' });
  expect(device.size).toBe(0);
  vi.doUnmock('@/platform/dataCache');
});
