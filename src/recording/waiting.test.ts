import { beforeEach, expect, it, vi } from 'vitest';
import { bus } from '@/platform/bus';
import { dataCache } from '@/platform/dataCache';
import { setToken, setUserInfo } from '@/session/user';
import { keepProjects, knownProjects } from './knownProjects';
import { formOf } from './project';
import { findWaiting, keepWaiting, recordings, refusalOf, statusOf } from './waiting';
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
vi.mock('@/i18n', () => ({ t: (key: string) => key }));
vi.mock('@/platform/network', () => ({ isOnline: () => true }));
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
  expect(await recordings.send(await record('水', 'old'))).toBe('unanswered');
  await record('水', 'new');
  await record('水', 'other', 'p2');
  expect(await (await findWaiting('p1', '水'))?.content.file.text()).toBe('new');

  network = 'on';
  signIn('bo');
  await recordings.sendWaiting();
  expect([recordings.letters.value.length, stored.size]).toEqual([0, 0]);

  signIn('anna');
  await recordings.sendWaiting();
  expect(Object.fromEntries(stored)).toEqual({ 'p1 水': 'new', 'p2 水': 'other' });
  expect(recordings.letters.value).toEqual([]);
  expect(told).toEqual(['水', '水']);
  // Far from the next network it is known, whatever screen was open when it was sent.
  expect(knownProjects.value).toMatchObject([{ id: 'p1', recordedWords: 5, words: ['水'] }]);
});

it('a recording that the device has no room for is safe only when it is sent', async () => {
  const full = vi.spyOn(dataCache, 'update').mockResolvedValue(false);
  const recording = await record('土', 'a');
  full.mockRestore();
  expect([await recordings.send(recording), recordings.isSafe(recording)]).toEqual([
    'unanswered',
    false,
  ]);
  network = 'on';
  expect([await recordings.send(recording), recordings.isSafe(recording)]).toEqual(['sent', true]);
});

it.each([
  { code: 429, reason: 'tooOften', fate: 'uploadPending', comesLater: true },
  { code: 404, reason: 'projectMissing', fate: 'uploadFailed', comesLater: false },
])('a refused recording stays; for good or not: $reason', async ({ fate, comesLater, ...why }) => {
  network = 'on';
  refusal = { ...why, message: 'no' };
  const first = await record('火', 'a');
  expect(await recordings.send(first)).toEqual(comesLater ? { later: 'no' } : { never: 'no' });
  expect(refusalOf(first)).toBe(comesLater ? '' : 'no');
  expect([recordings.letters.value, statusOf(first)]).toEqual([[first], fate]);
  refusal = undefined;
  await recordings.sendWaiting();
  expect(stored.has('p1 火')).toBe(comesLater);
  expect(await recordings.drop(first)).toBe(!comesLater);
});

it('of two recordings of a word on their way, the newer one stays', async () => {
  network = 'on';
  const older = recordings.send(await record('山', 'old'));
  const newer = recordings.send(await record('山', 'new'));
  await Promise.all([older, newer]);
  expect(stored.get('p1 山')).toBe('new');
});

it('tells whether a recording could be taken back before it was sent', async () => {
  expect(await recordings.drop(await record('木', 'a'))).toBe(true);
  network = 'on';
  const sent = await record('木', 'b');
  void recordings.send(sent);
  expect(await recordings.drop(sent)).toBe(false);
  expect(stored.get('p1 木')).toBe('b');
});
