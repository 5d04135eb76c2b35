/*
 * Runs the real queue of recordings and deletions against a small server in memory, with only the
 * network, the translations and the device's storing of data replaced. Each test sets `network`,
 * `refusal` or `isNarrow` to choose how a request ends, then compares what the queue reports with
 * what `stored` holds. A sound is a Blob of plain text, and that text doubles as its address, so
 * the checks can tell which recording has arrived. The queue outlives a single test, so recordings
 * left in it would reach the next one.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bus } from '@/platform/bus';
import { dataCache } from '@/platform/dataCache';
import { storage } from '@/platform/storage';
import { keepServerTime, newServerTime } from '@/platform/serverTime';
import { sendWhenPossible } from '@/session/rounds';
import { setToken, setUserInfo } from '@/session/user';
import { deleteStored, deleteWaiting } from './deletions';
import { followList, wordAfter } from './following';
import { keepProjects, keepRecorded, knownProjects } from './knownProjects';
import { formOf } from './project';
import { findWaiting, keepWaiting, recordings, statusOf, troubleWith } from './waiting';
import type { RecordingWordData } from './wordData';

/** The sounds that the server has, by project and word. */
const stored = new Map<string, string>();
/** When each sound was recorded, by its address. */
const times = new Map<string, string>();
/** The refusal that the server answers with; undefined if it accepts everything. */
let refusal: { code: number; reason?: string; message?: string } | undefined;
/** Whether a proxy answers in place of the server, and finds everything too large. */
let isNarrow: boolean;
/** `deaf`: everything arrives, but no answer comes back. */
let network: 'on' | 'off' | 'deaf';

let deletionsHeard: number;
/** The time or the age that was sent with the last recording. */
let dated: { recordedAt?: number; recordedAgo?: number };

const answer = (body: object) => ({ status: 200, body });

/**
 * The order of the checks matters: a dead line comes before the proxy, and the proxy before
 * anything is read or stored. A Blob is an upload, answered with its own text as the file's id;
 * the rest is JSON.
 */
async function serve(body: Blob | string) {
  if (network === 'off') return { status: 0, body: null };
  if (isNarrow) return { status: 413, body: null };
  if (body instanceof Blob) return answer({ fileID: await body.text() });
  // What remains in `rest` is the time or the age of the recording, which the test about the clock
  // reads.
  const { action, languageId, word, recordTimes, languageInfo, wordData, ...rest } =
    JSON.parse(body);
  dated = rest;
  if (refusal) return answer({ result: refusal });
  if (action === 'deleteRecording') {
    deletionsHeard++;
    const key = `${languageId} ${word}`;
    // Only the sound whose own time is among `recordTimes` is deleted. A sound that was put there
    // in the meantime has another time or none, so the answer is 404 and it stays.
    const isThere = recordTimes.includes(times.get(stored.get(key) ?? ''));
    if (isThere) stored.delete(key);
    return answer({ result: isThere ? { code: 0 } : { code: 404, reason: 'notFound' } });
  }
  stored.set(`${languageInfo.id} ${wordData.word}`, wordData.audioUrl);
  times.set(wordData.audioUrl, wordData.recordTime);
  // The sound is already stored at this point: on a deaf line only the answer gets lost, and the
  // sender can't tell this from a recording that never arrived.
  return network === 'deaf' ? { status: 0, body: null } : answer({ result: { code: 0 } });
}
vi.mock('@/i18n', () => ({ t: String, $t: String, anyText: String }));
vi.mock('@/platform/network', () => ({ isOnline: () => true, onNetworkChange: () => () => {} }));
vi.mock('@/platform/http', () => ({
  http: { post: (_url: string, body: Blob | string) => serve(body) },
}));

const signIn = (id: string) => {
  setUserInfo({ _id: id, id });
  setToken('token');
};

/**
 * Only keeps the recording on the device; a test sends it in a separate step, and can change the
 * network in between.
 */
const record = (word: string, sound: string, project = 'p1', owner = 'anna') =>
  keepWaiting({
    owner,
    project: { id: project, ...formOf({}) },
    wordData: {
      word,
      frequency: 1,
      recordTime: new Date(newServerTime()).toISOString(),
    } as RecordingWordData,
    file: new Blob([sound]),
  });

beforeEach(() => {
  stored.clear();
  deletionsHeard = 0;
  refusal = undefined;
  isNarrow = false;
  network = 'off';
  signIn('anna');
  // The device has room, unless a test says otherwise.
  vi.spyOn(dataCache, 'update').mockResolvedValue(true);
});

it('recordings wait for a network, and for their account, and go to their own project', async () => {
  // The count starts at 4 and must end at 5: 水 was recorded twice for this project, but is one new
  // word.
  keepProjects([{ id: 'p1', recordedWords: 4, ...formOf({}) }]);
  const told: string[] = [];
  bus.on('recordingSaved', ({ word }) => told.push(word));
  expect(await recordings.send(await record('水', 'old'))).toBe('unanswered');
  await record('水', 'new');
  await record('水', 'other', 'p2');
  // The second recording of the word has taken the place of the first, although that one was never
  // delivered.
  expect(await (await findWaiting('p1', '水'))?.content.file.text()).toBe('new');

  network = 'on';
  signIn('bo');
  await recordings.sendWaiting();
  // With another account signed in, the list shows none of the waiting recordings, and sending
  // delivers none.
  expect([recordings.letters.value.length, stored.size]).toEqual([0, 0]);

  signIn('anna');
  await recordings.sendWaiting();
  expect(Object.fromEntries(stored)).toEqual({ 'p1 水': 'new', 'p2 水': 'other' });
  expect(recordings.letters.value).toEqual([]);
  // Two events for three recordings: the replaced one is never sent.
  expect(told).toEqual(['水', '水']);
  // The device knows the word as recorded, whatever screen was open when it was sent.
  expect(knownProjects.value).toMatchObject([{ id: 'p1', recordedWords: 5, words: ['水'] }]);
});

it('the next word is one that its project lacks, whatever is recorded in another', async () => {
  const words = ['一', '二', '三', '四', '五'];
  followList(words.map((word) => ({ word, frequency: 1, recorded: word === '四' })));
  keepProjects([
    { id: 'p1', ...formOf({}) },
    { id: 'p2', ...formOf({}) },
  ]);
  const next = (word: string, project = 'p1') => wordAfter(word, project)?.word;
  // 四 is offered although the list marks it as recorded, because what the project itself knows
  // decides. After the last word the search doesn't start again from the top.
  expect([next('一'), next('三'), next('五')]).toEqual(['二', '四', undefined]);
  keepRecorded('p1', '二');
  await record('三', 'on its way');
  // In `p1`, 二 is known as recorded and 三 waits on the device, so 四 is next; `p2` has neither.
  expect([next('一'), next('一', 'p2')]).toEqual(['四', '二']);

  // A recording that was refused is to be made anew, also where the server has an older one.
  network = 'on';
  refusal = { code: 404, reason: 'projectMissing' };
  await recordings.send(await record('二', 'refused'));
  expect(next('一')).toBe('二');
  // The recordings left over here would otherwise show up in the lists that later tests compare.
  for (const letter of recordings.letters.value) await recordings.drop(letter);
});

it('without the server’s time, a recording is sent with its age', async () => {
  network = 'on';
  const now = Date.now();
  // The device's clock now lags by 50,000 hours, more than five years, so a date taken from it
  // would be plainly wrong.
  const clock = vi.spyOn(Date, 'now').mockImplementation(() => now - 50_000 * 3_600_000);
  storage.remove('serverTime');
  for (const word of ['水', '土']) {
    await recordings.send(await record(word, word));
    expect(dated.recordedAt).toBeUndefined();
    // An age is the difference of two readings of the same clock, so it stays small however wrong
    // that clock is.
    expect(dated.recordedAgo).toBeLessThan(5000);
  }
  keepServerTime(now);
  await recordings.send(await record('火', 'c'));
  // Once the server's time is known, the recording carries a proper time in spite of the lagging
  // clock.
  expect(dated.recordedAt).toBeGreaterThanOrEqual(now);
  clock.mockRestore();
  storage.remove('serverTime');
});

it('a recording that the device has no room for is safe only when it is sent', async () => {
  // `false` means that the data could not be stored. It applies only while the recording is made,
  // not while it is sent.
  const full = vi.spyOn(dataCache, 'update').mockResolvedValue(false);
  const recording = await record('土', 'a');
  full.mockRestore();
  expect([await recordings.send(recording), recordings.isSafe(recording)]).toEqual([
    'unanswered',
    false,
  ]);
  expect([statusOf(recording), troubleWith(recording)]).toEqual([
    'uploadFailed',
    'recordingNotKept',
  ]);
  network = 'on';
  // The recording was never stored on the device: it counts as safe because the server has it.
  expect([await recordings.send(recording), recordings.isSafe(recording)]).toEqual(['sent', true]);
});

it.each([
  { code: 429, reason: 'tooOften', fate: 'uploadPending', comesLater: true },
  { code: 404, reason: 'projectMissing', fate: 'uploadFailed', comesLater: false },
])('a refused recording stays on the device: $reason', async ({ fate, comesLater, ...why }) => {
  network = 'on';
  refusal = { ...why, message: 'no' };
  const first = await record('火', 'a');
  const { reason } = why;
  // A refusal for now carries the server's message, one for good carries the reason.
  expect(await recordings.send(first)).toEqual(
    comesLater ? { later: 'no' } : { never: { reason } },
  );
  expect(troubleWith(first)).toBe(comesLater ? '' : `refused_${reason}`);
  expect([recordings.letters.value, statusOf(first)]).toEqual([[first], fate]);
  refusal = undefined;
  await recordings.sendWaiting();
  // The server accepts everything by now, but only the recording that was put off goes by itself.
  // The other stays until it is dropped or made anew.
  expect(stored.has('p1 火')).toBe(comesLater);
  // Dropping gives false if the recording has already left by being sent; otherwise it also clears
  // the queue for the next test.
  expect(await recordings.drop(first)).toBe(!comesLater);
});

it('of two recordings of a word on their way, the newer one stays', async () => {
  network = 'on';
  // Not awaited, so the newer recording is made while the older one is still on its way.
  const older = recordings.send(await record('山', 'old'));
  const newer = recordings.send(await record('山', 'new'));
  await Promise.all([older, newer]);
  expect(stored.get('p1 山')).toBe('new');
});

/**
 * No time is noted for this sound, so a deletion that names the times of the own recordings can't
 * match it.
 */
const fromAnotherPhone = async () => void stored.set('p1 木', 'another phone’s');
const send = (line: typeof network) => async () => {
  network = line;
  await recordings.send(await record('木', 'own'));
};
/**
 * Leaves the sending unfinished on purpose: the deletion has to cope with a recording in flight.
 */
const beginToSend = async () => {
  network = 'on';
  void recordings.send(await record('木', 'own'));
};

// The fourth case needs the times of both recordings: the server holds the first, whose answer was
// lost, while the device holds the second. A deletion that named only the second would leave the
// first one there.
it.each([
  { before: 'unsent', run: [send('off')], left: undefined },
  { before: 'arrived, but unanswered', run: [send('deaf')], left: undefined },
  { before: 'being sent', run: [beginToSend], left: undefined },
  { before: 'in place of an arrived one', run: [send('deaf'), send('off')], left: undefined },
  {
    before: 'followed by another phone’s',
    run: [send('deaf'), fromAnotherPhone],
    left: 'another phone’s',
  },
])('a deleted recording goes everywhere; before, it was $before', async ({ run, left }) => {
  for (const step of run) await step();
  const recording = (await findWaiting('p1', '木'))!;
  const deleted = deleteWaiting(recording);
  // Checked before the deletion is awaited: the word has to leave the list even if the server
  // can't be reached.
  await vi.waitFor(() => expect(recordings.letters.value).toEqual([]));
  await deleted;
  network = 'on';
  sendWhenPossible();
  // Without this wait, the unsent case would pass at once, as the server has nothing of the word
  // from the start.
  await vi.waitFor(() => expect(deletionsHeard).toBeGreaterThan(0));
  await vi.waitFor(() => expect(stored.get('p1 木')).toBe(left));
});

// `isFull` decides whether the deletion can be stored for later. With no answer from the server
// and no room on the device, it must report failure, and the sound `a` stays; one of the two is
// enough for success.
it.each([
  { answers: 'nobody', line: 'off', isFull: false, isGone: true, later: undefined },
  { answers: 'nobody', line: 'off', isFull: true, isGone: false, later: 'a' },
  { answers: 'a proxy', line: 'on', isFull: false, isGone: true, later: undefined },
  { answers: 'a proxy', line: 'on', isFull: true, isGone: false, later: 'a' },
  { answers: 'the server', line: 'on', isFull: true, isGone: true, later: undefined },
] as const)(
  'a deletion succeeds only if it reaches the server or is stored: $answers answers, full: $isFull',
  async ({ answers, line, isFull, isGone, later }) => {
    network = 'on';
    const recording = await record('石', 'a');
    await recordings.send(recording);
    // Set only after the recording has been sent, so that the server surely has the sound that is
    // to be deleted.
    vi.spyOn(dataCache, 'update').mockResolvedValue(!isFull);
    network = line;
    // The proxy's 413 is an answer too, but it doesn't come from the server and must not pass for
    // a deletion.
    isNarrow = answers === 'a proxy';
    const recordTimes = [recording.content.wordData.recordTime];
    expect(await deleteStored({ owner: 'anna', project: 'p1', word: '石', recordTimes })).toBe(
      isGone,
    );
    network = 'on';
    isNarrow = false;
    sendWhenPossible();
    // A fixed pause, because in the failing cases nothing changes that could be waited for: the
    // test has to see that the sound is still there.
    await new Promise((resolve) => setTimeout(resolve, 20));
    expect(stored.get('p1 石')).toBe(later);
  },
);
