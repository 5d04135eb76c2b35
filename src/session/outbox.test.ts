/*
 * Runs the outbox against a device that is a map and a server that is a table of answers, and
 * checks which letters arrive, in what order, and what the device still holds. Each `openTab`
 * loads the modules afresh, so a new outbox knows only what the map holds; this plays both a
 * restart and a second tab. The tests steer events between two calls by changing the answers,
 * filling the device or switching the user.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import type { CallResult } from '@/platform/cloud';
import { fateOf, type Fate } from './fate';

/** The storage of the device, which all tabs share. */
const device = new Map<string, unknown>();
/**
 * While true, `update` stores nothing and answers false; reading and removing still work.
 */
let isFull: boolean;
/** Runs while the app reads the device. */
let whileReading: () => void;
// Values are copied on their way in and out, so changing a letter in memory doesn't change the
// stored one, and two tabs share no objects.
vi.mock('@/platform/dataCache', () => ({
  dataCache: {
    keys: async () => [...device.keys()],
    get: async (key: string) => structuredClone(device.get(key)),
    read: async (key: string) => {
      whileReading();
      return { value: structuredClone(device.get(key)) };
    },
    update: async (key: string, change: (stored?: unknown) => unknown) =>
      !isFull && Boolean(device.set(key, structuredClone(change(device.get(key))))),
    // Returns what is still stored afterwards: undefined if the value was removed or never there.
    removeIf: async (key: string, isMeant: (stored: unknown) => boolean) => {
      if (device.has(key) && isMeant(device.get(key))) device.delete(key);
      return structuredClone(device.get(key));
    },
  },
}));

vi.mock('@/i18n', () => ({ $t: String, anyText: String }));
/**
 * `change` is replaced by the listener that the app registers, so a test can call it to play a
 * change of network.
 */
const network = vi.hoisted(() => ({ isOnline: true, change: (_online: boolean) => {} }));
vi.mock('@/platform/network', () => ({
  isOnline: () => network.isOnline,
  onNetworkChange: (listener: typeof network.change) => {
    network.change = listener;
    return () => {};
  },
}));

interface Note {
  owner?: string;
  name: string;
  text: string;
  line?: string;
}

/** The texts that the server has received, in their order, and how it answers each text. */
let arrived: string[];
/**
 * A text without an entry gets the answer under `all`, and without that one it is sent.
 */
let answers: Record<string, Fate>;

/** The outbox in a new tab, or after a restart of the app. */
async function openTab(rules = {}) {
  // Clears the module cache, so the imports below start with empty state. `user` has to be
  // imported after this too, or `signIn` would change a copy that the outbox doesn't use.
  vi.resetModules();
  const { outbox } = await import('./outbox');
  const user = await import('./user');
  const notes = outbox<Note>({
    name: 'notes',
    keyOf: ({ name }) => name,
    ownerOf: ({ owner }) => owner,
    async send({ text }) {
      const fate = answers[text] ?? answers.all ?? 'sent';
      if (fate === 'sent') arrived.push(text);
      return fate;
    },
    ...rules,
  });
  const put = (name: string, text: string, more = {}) =>
    notes.put({ owner: 'anna', name, text, ...more });
  const signIn = (id: string) => (user.setUserInfo({ _id: id, id }), user.setToken('token'));
  signIn('anna');
  return { ...notes, put, signIn };
}

beforeEach(() => {
  device.clear();
  arrived = [];
  answers = {};
  network.isOnline = true;
  isFull = false;
  whileReading = () => {};
});

it.each<[string, Partial<CallResult>, Fate]>([
  ['no network', { status: 0 }, 'unanswered'],
  ['a sign-in page of a hotel', { status: 200 }, { later: '' }],
  ['a proxy under repair', { status: 502 }, { later: '' }],
  ['a proxy that takes no large bodies', { status: 413 }, { never: { reason: 'tooLarge' } }],
  ['a server that is busy', { status: 200, reason: 'tooOften', message: 'no' }, { later: 'no' }],
  ['something that has gone', { reason: 'notFound' }, { never: { reason: 'notFound' } }],
  [
    'a refusal for good',
    { reason: 'badInput', values: { field: 'word' }, message: 'no' },
    { never: { reason: 'badInput', values: { field: 'word' } } },
  ],
])('%s is no success, and says whether to try again', (_, answer, fate) => {
  // Rows without a status count as 200. `toEqual` treats `values: undefined` like a missing field,
  // so the rows needn't name it.
  expect(fateOf({ status: 200, ...answer })).toEqual(fate);
});

it('after a restart a letter is sent by its own account, and one without an owner by any', async () => {
  answers = { all: 'unanswered' };
  const first = await openTab();
  const letter = await first.put('a', 'old');
  // The same name gives the same key, so this replaces "old", which never arrives.
  await first.put('a', 'new');
  await first.put('b', 'everybody’s', { owner: undefined });
  expect([await first.send(letter), arrived]).toEqual(['unanswered', []]);

  answers = {};
  const restarted = await openTab();
  restarted.signIn('bo');
  await restarted.sendWaiting();
  // Anna's letter neither goes out under the other user nor shows among his letters, but it stays
  // on the device until she is back.
  expect(arrived).toEqual(['everybody’s']);
  expect(restarted.letters.value).toEqual([]);
  restarted.signIn('anna');
  await restarted.sendWaiting();
  expect(arrived).toEqual(['everybody’s', 'new']);
  expect(device.size).toBe(0);
});

it('a letter that can’t get through holds up no other; a refused one stays, and says why', async () => {
  const box = await openTab();
  // One letter for each fate: refused for good, put off, unanswered and, for "4", sent.
  answers = { 1: { never: 'too large' }, 2: { later: '' }, 3: 'unanswered' };
  const refused = await box.put('a', '1');
  for (const text of ['2', '3', '4']) await box.put(text, text);
  await box.sendWaiting();
  expect([arrived, refused.refusal]).toEqual([['4'], 'too large']);

  // When nothing gets through any more, letters that had to wait before come last.
  answers = { all: 'unanswered', 8: 'sent' };
  for (const text of ['5', '6', '7', '8']) await box.put(text, text);
  // Five waiting letters that fail were put before "8", yet two rounds must be enough to reach it.
  for (let round = 0; round < 2; round++) await box.sendWaiting();
  expect(arrived).toEqual(['4', '8']);

  // Sending a refused letter again makes it a waiting one, even if it doesn't get through now.
  expect(await box.send(refused)).toBe('unanswered');
  answers = {};
  await (await openTab()).sendWaiting();
  // Skips "4" and "8", which came before. Sorted, because the order of the rest isn't what is
  // tested; "1" is among them because sending it again lifted its refusal.
  expect(arrived.slice(2).sort()).toEqual(['1', '2', '3', '5', '6', '7']);
});

it('a letter that had to wait is tried again by itself', async () => {
  const box = await openTab();
  // Imported after `openTab`, so that it comes from the same fresh set of modules as the outbox.
  const { sendWhenPossible } = await import('./rounds');
  // Must come before `sendWhenPossible`, so that the timers it sets are the faked ones.
  vi.useFakeTimers();
  sendWhenPossible();
  answers = { all: 'unanswered' };
  await box.send(await box.put('a', '1'));
  answers = {};
  await vi.advanceTimersByTimeAsync(30_000);
  vi.useRealTimers();
  expect(arrived).toEqual(['1']);
});

it('a new network sends what is just failing on the old one', async () => {
  let fail = (_fate: Fate) => {};
  // The first sending hangs until the test calls `fail`; the second is unanswered at once.
  const fates = [new Promise<Fate>((resolve) => (fail = resolve)), 'unanswered' as const];
  const send = vi.fn(async () => fates.shift()!);
  const box = await openTab({ send });
  const { sendWhenPossible } = await import('./rounds');
  await box.put('1', 'a');
  sendWhenPossible();
  // The network must change while the first sending is under way, so the test waits until it has
  // begun.
  await vi.waitFor(() => expect(send).toHaveBeenCalledOnce());
  // A phone in a train: however often the network changes, one more round follows.
  for (let changes = 0; changes < 5; changes++) network.change(true);
  fail('unanswered');
  await box.sendWaiting();
  expect(send).toHaveBeenCalledTimes(2);
});

it('when something gets through after a long outage, the rest goes at once', async () => {
  const box = await openTab();
  const { sendWhenPossible } = await import('./rounds');
  vi.useFakeTimers();
  sendWhenPossible();
  answers = { all: 'unanswered' };
  await box.send(await box.put('a', '1'));
  await vi.advanceTimersByTimeAsync(600_000);
  answers = {};
  await box.send(await box.put('b', '2'));
  // Advancing by 0 ms runs only what is due now: the older letter mustn't sit out a wait that grew
  // during the ten minutes.
  await vi.advanceTimersByTimeAsync(0);
  vi.useRealTimers();
  expect(arrived).toEqual(['2', '1']);
});

it.each([
  { how: 'is sent', answer: 'sent', rules: {}, sent: ['new'] },
  { how: 'ends with the app', answer: 'unanswered', rules: {}, sent: [] },
  // With `join` the older letter holds earlier additions, so it isn't outdated.
  {
    how: 'was added to the older one',
    answer: 'unanswered',
    rules: {
      join: (waiting: Note, added: Note) => ({ ...added, text: waiting.text + added.text }),
    },
    sent: ['old'],
  },
] as const)('on a full device no older letter overrules a newer one that $how', async (row) => {
  const { answer, rules, sent } = row;
  answers = { all: 'unanswered' };
  await (await openTab(rules)).put('a', 'old');
  isFull = true;
  answers = { all: answer };
  const box = await openTab(rules);
  const newer = await box.put('a', 'new');
  // The full device can't take the newer letter, so it is safe only once the server has it.
  expect([await box.send(newer), box.isSafe(newer)]).toEqual([answer, answer === 'sent']);
  answers = {};
  // This tab sees only what the device still holds. Without `join` the older letter has gone, even
  // when the newer one was lost with the app; with `join`, "old" still arrives and only the
  // addition is lost.
  await (await openTab(rules)).sendWaiting();
  expect(arrived).toEqual(sent);
});

it('a letter isn’t sent when another user signs in while the device is read', async () => {
  const box = await openTab({
    async send({ text }: Note, isMeant: () => Promise<boolean>) {
      // Set inside `send`, so the user changes during the read that `isMeant` makes. Its answer
      // must reflect the user after that read, not before.
      whileReading = () => box.signIn('bo');
      if (await isMeant()) arrived.push(text);
      return 'sent';
    },
  });
  await box.send(await box.put('a', '1'));
  expect(arrived).toEqual([]);
});

it('a letter that is taken back leaves the device at once, even while it is being sent', async () => {
  let end: undefined | ((fate: Fate) => void);
  const box = await openTab({ send: () => new Promise<Fate>((resolve) => (end = resolve)) });
  const letter = await box.put('a', '1');
  const sending = box.send(letter);
  await vi.waitFor(() => expect(end).toBeDefined());
  const taken = box.drop(letter);
  // Checked before `taken` is awaited: the letter leaves the list at once, and the device soon
  // after.
  expect(box.letters.value).toEqual([]);
  await vi.waitFor(() => expect(device.size).toBe(0));
  end?.('unanswered');
  // The sending itself ended as "unanswered", but for a letter that was taken back the caller gets
  // "sent".
  expect([await taken, await sending]).toEqual([true, 'sent']);
});

it('the browser is asked once to keep the storage, when a letter lies in it', async () => {
  const persist = vi.fn(async () => true);
  vi.stubGlobal('navigator', { storage: { persist } });
  const box = await openTab();
  await box.ready();
  // Opening the outbox isn't enough to ask; the first stored letter is, and the second doesn't ask
  // again.
  expect(persist).not.toHaveBeenCalled();
  for (const text of ['1', '2']) await box.put(text, text);
  vi.unstubAllGlobals();
  expect(persist).toHaveBeenCalledOnce();
});

it('letters of one line arrive in their order, whichever is sent first', async () => {
  const box = await openTab({ lineOf: ({ line }: Note) => line });
  answers = { 1: { later: '' } };
  // Has the same name and line as Anna's first letter but another owner, so it must neither be
  // replaced by hers nor hold hers up.
  await box.put('a', 'another account’s', { line: 'x', owner: 'bo' });
  await box.put('a', '1', { line: 'x' });
  const second = await box.put('b', '2', { line: 'x' });
  await box.put('c', '3', { line: 'y' });
  // "1" lies before it in the line and is put off, so "2" isn't sent and gets the fate of "1".
  // Line "y" goes on regardless.
  expect(await box.send(second)).toEqual({ later: '' });
  await box.sendWaiting();
  expect(arrived).toEqual(['3']);
  answers = {};
  // Sending the second letter takes the first along, ahead of it.
  expect(await box.send(second)).toBe('sent');
  expect(arrived).toEqual(['3', '1', '2']);
});

it('two tabs lose no letter, and send none that one of them has deleted', async () => {
  const join = (waiting: Note, added: Note) => ({ ...added, text: waiting.text + added.text });
  const first = await openTab({ join });
  const deleted = await first.put('a', 'deleted');
  await first.put('b', '1');
  const second = await openTab({ join });
  // Lets the second tab read both letters first, so that it still knows the one that the first tab
  // deletes below.
  await second.ready();
  await second.put('b', '2');
  await first.drop(deleted);
  await second.sendWaiting();
  await first.sendWaiting();
  // The second tab joined its "2" to the stored "1" and sent "12". The first tab, which still
  // knows only "1", must then send nothing.
  expect(arrived).toEqual(['12']);
  expect(device.size).toBe(0);
});
