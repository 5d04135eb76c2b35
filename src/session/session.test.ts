// @vitest-environment jsdom
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { storage } from '@/platform/storage';
import * as runtime from '@/runtime';
import { getToken, getUserInfo, isLoggedIn, setToken } from './user';
import { deleteSavedAccount, keepSavedAccount, savedAccounts } from './savedAccounts';
import { endSession, keepProfile, keepToken, startSession } from './session';
import { forgetAccount, madeKey, storedList } from './made';

vi.mock('@/runtime', () => ({
  staysFor: async () => true,
  toast: vi.fn(),
  confirm: vi.fn(async () => true),
  redirect: vi.fn(async () => true),
  relaunch: vi.fn(async () => true),
}));

/**
 * `isAccountOf` compares `_id` whenever the record has one, so `id` may change without making it
 * another account.
 */
const anna = { _id: 'a', id: 'anna', tel: '13800000001', forceLogoutVersion: 3 };
const bo = { _id: 'b', id: 'bo', email: 'bo@example.org', forceLogoutVersion: 1 };
const cai = { _id: 'c', id: 'cai' };

/**
 * One string for each account, in list order. An emptied token leaves a trailing space, as in `'bo
 * '`.
 */
const saved = () => savedAccounts.value.map(({ id, token }) => `${id} ${token}`);

beforeEach(() => {
  // Forgets the recorded calls but keeps the implementations, so `redirect` still resolves to true
  // in the next test.
  vi.clearAllMocks();
  for (const key of storage.keys()) storage.remove(key);
  setToken('');
});

describe('a session that begins', () => {
  it('stores record, token and counter, and takes an old ban notice away', () => {
    storage.set('blacklistReason', 'spam');
    storage.set('blacklistTime', '2026-01-01');
    startSession(anna, 'token-a');
    expect([getUserInfo()?.id, getToken()]).toEqual(['anna', 'token-a']);
    expect(storage.get('forceLogoutVersion')).toBe(3);
    expect(storage.keys()).not.toContain('blacklistReason');
    expect(storage.keys()).not.toContain('blacklistTime');
  });

  // The first row has edits of a guest, who has no account yet. The third keeps `_id` 'a' under a
  // new `id`, so it counts as the same account.
  it.each([
    { before: null, next: anna, kept: true },
    { before: anna, next: bo, kept: false },
    { before: anna, next: { ...anna, id: 'renamed' }, kept: true },
  ])(
    'keeps edits of a guest and of the same account only: $next.id, $kept',
    ({ before, next, kept }) => {
      if (before) startSession(before, 'first');
      storage.set('word_mapping_edits', ['edit']);
      // Clearing only the session leaves the edits in place, so in the row with bo it is his
      // sign-in that removes them. The call isn't awaited: the next session begins right behind
      // it.
      if (before) void endSession({ user: before, clear: 'session' });
      startSession(next, 'second');
      expect(storage.get('word_mapping_edits') !== undefined).toBe(kept);
    },
  );
});

describe('what was made on the device', () => {
  // The key is asked for anew at each read and write, because the list that is found depends on
  // who is signed in at that moment.
  const made = () => storedList<string>(madeKey('zaozi_history'));
  const make = (item: string) => storage.set(madeKey('zaozi_history'), [item, ...made()]);
  const signOut = () => endSession({ user: anna, clear: 'account' });
  const expire = () => endSession({ user: anna, clear: 'session' });

  // Both ways to end a session must give the same result. Anna took over the first guest's item
  // when she signed in, so bo finds only what the second guest made, while anna gets that in front
  // of her own list.
  it.each([
    { end: signOut, next: bo, found: ['guest’s'] },
    { end: signOut, next: anna, found: ['guest’s', 'anna’s', 'first guest’s'] },
    { end: expire, next: bo, found: ['guest’s'] },
    { end: expire, next: anna, found: ['guest’s', 'anna’s', 'first guest’s'] },
  ])('after $end.name and a guest, $next.id finds $found', async ({ end, next, found }) => {
    make('first guest’s');
    // Progress, unlike the history, doesn't pass from a guest to the account that signs in.
    storage.set('userProgress', ['a friend’s level']);
    startSession(anna, 'a');
    expect(storage.get('userProgress')).toBeUndefined();
    make('anna’s');
    expect(made()).toEqual(['anna’s', 'first guest’s']);
    await end();
    expect(made()).toEqual([]);
    make('guest’s');
    startSession(next, 'next');
    expect(made()).toEqual(found);
    // Even clearing the account only puts its list out of sight: cai finds nothing, and the list
    // is back when its owner returns.
    await endSession({ user: next, clear: 'account' });
    startSession(cai, 'c');
    expect(made()).toEqual([]);
    make('cai’s');
    startSession(next, 'next');
    expect(made()).toEqual(found);
    startSession(cai, 'c');
    expect(made()).toEqual(['cai’s']);
  });

  it('under an earlier version of the app is found by its account, and by no other', async () => {
    // The older layout: one list under the plain key, with its owner's `_id` beside it. Bo signs
    // in first, so the list has to be set aside for anna before he writes his own.
    storage.set('studyStateOwner', 'a');
    storage.set('zaozi_history', ['anna’s']);
    startSession(bo, 'b');
    expect(made()).toEqual([]);
    make('bo’s');
    startSession(anna, 'a');
    expect(made()).toEqual(['anna’s']);
  });

  it('fits into a storage that is full, whoever comes and goes', async () => {
    startSession(anna, 'a');
    make('anna’s');
    await signOut();
    make('guest’s');
    const size = () => Object.entries(localStorage).join('').length;
    // The limit is what both separate lists take up now, so joining them may at no step need more
    // room than that.
    const limit = size();
    const setItem = Storage.prototype.setItem;
    const full = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(function (key, text) {
      const before = localStorage.getItem(key);
      setItem.call(localStorage, key, text);
      if (size() <= limit) return;
      // A failed write must leave the storage as it was: a new key goes away again, an existing
      // one gets its old text back.
      if (before === null) localStorage.removeItem(key);
      else setItem.call(localStorage, key, before);
      throw new Error('full');
    });
    startSession(anna, 'a');
    full.mockRestore();
    expect(localStorage.getItem('zaozi_history')).toBe('["guest’s","anna’s"]');
  });

  it('goes with an account that is deleted, and so does all else in its name', async () => {
    for (const user of [anna, bo, cai]) {
      startSession(user, 'token');
      make(`${user.id}’s`);
      storage.set(`something_${user._id}_waits`, user.id);
    }
    for (const user of [anna, bo]) forgetAccount(user._id);
    // Keys and values go into one string, so a remnant is found wherever it lies.
    const left = JSON.stringify(storage.keys().map((key) => [key, storage.get(key)]));
    expect(left).toContain('cai’s');
    expect(left).toContain('something_c_waits');
    expect(left).not.toMatch(/anna’s|bo’s|something_[ab]/);
  });
});

describe('the saved accounts', () => {
  it('are the last two, the newest first', () => {
    startSession(anna, 'a');
    startSession(bo, 'b');
    // The list would be cai, bo, anna; it is cut to two, so anna drops out.
    startSession(cai, 'c');
    expect(saved()).toEqual(['cai c', 'bo b']);
  });

  it('hold the token that the left session had last', () => {
    startSession(anna, 'a');
    setToken('renewed');
    startSession(bo, 'b');
    expect(saved()).toEqual(['bo b', 'anna renewed']);
  });

  it('lose the token at a sign-out, so that nobody else gets in with a tap', async () => {
    startSession(anna, 'a');
    startSession(bo, 'b');
    await endSession({ user: bo, clear: 'account' });
    expect(saved()).toEqual(['bo ', 'anna a']);
  });

  it('don’t come back when the user has deleted them', async () => {
    startSession(anna, 'a');
    deleteSavedAccount(savedAccounts.value[0]!);
    // Leaving a session also updates its saved entry. That must happen only where the entry still
    // stands; adding a missing one would give bo, anna here.
    startSession(bo, 'b');
    expect(saved()).toEqual(['bo b']);
  });

  it('have the current one again as soon as they are shown, and each once', () => {
    startSession(anna, 'a');
    startSession(bo, 'b');
    // Anna is still listed, so she keeps her second place and only her token changes. Cai is
    // missing, so he comes to the front and pushes her out.
    keepSavedAccount(anna, 'renewed');
    expect(saved()).toEqual(['bo b', 'anna renewed']);
    keepSavedAccount(cai, 'c');
    expect(saved()).toEqual(['cai c', 'bo b']);
  });

  it('that can’t be read count as none', () => {
    storage.set('savedAccounts', '{broken');
    expect(savedAccounts.value).toEqual([]);
  });
});

describe('the token that a new password brings', () => {
  const renew = () => setToken('renewed');
  const switchToBo = () => startSession(bo, 'b2');
  const signOut = () => endSession({ user: anna, clear: 'account' });

  // The late token belongs to anna, whoever is here by then. After a switch it reaches only her
  // saved entry, and after her sign-out it changes nothing, so that entry stays without a token.
  it.each([
    { meanwhile: renew, token: 'new', accounts: ['anna new', 'bo b'] },
    { meanwhile: switchToBo, token: 'b2', accounts: ['bo b2', 'anna new'] },
    { meanwhile: signOut, token: null, accounts: ['anna ', 'bo b'] },
  ])('stays the asking account’s after $meanwhile.name', async ({ meanwhile, token, accounts }) => {
    startSession(bo, 'b');
    startSession(anna, 'a');
    await meanwhile();
    keepToken(anna, 'new');
    expect([getToken(), saved()]).toEqual([token, accounts]);
  });
});

describe('a session that ends', () => {
  const ban = { blacklistReason: 'spam', blacklistTime: '2026-01-01' };

  it.each([
    { end: { clear: 'session' }, edits: true, notice: undefined },
    { end: { clear: 'account' }, edits: false, notice: undefined },
    { end: { clear: 'session', ban }, edits: true, notice: 'spam' },
  ] as const)('clears what $end says', async ({ end, edits, notice }) => {
    startSession(anna, 'a');
    storage.set('word_mapping_edits', ['edit']);
    await endSession({ user: anna, ...end });
    expect(isLoggedIn()).toBe(false);
    expect(storage.get('word_mapping_edits') !== undefined).toBe(edits);
    expect(storage.get('blacklistReason')).toBe(notice);
  });

  it('leaves that of another user who is here by then, and his record', async () => {
    startSession(anna, 'a');
    startSession(bo, 'b');
    storage.set('userProgress', ['a level']);
    // Anna's session ends late, when bo is already signed in. Only her saved token is emptied; his
    // record, token and progress stay, and he isn't led away.
    await endSession({ user: anna, clear: 'account', leave: { to: '/sign-in' } });
    keepProfile(anna, anna);
    expect([getUserInfo()?.id, getToken()]).toEqual(['bo', 'b']);
    expect(storage.get('userProgress')).toEqual(['a level']);
    expect(saved()).toEqual(['bo b', 'anna ']);
    expect(runtime.redirect).not.toHaveBeenCalled();
  });

  it('waits until its dialog is closed, then leads to the sign-in screen', async () => {
    let close = (_: boolean) => {};
    // The promise runs its callback at once, so `close` is already the real resolver when the
    // session starts to end, and the dialog stays open until the test calls it.
    vi.mocked(runtime.confirm).mockReturnValue(new Promise((resolve) => (close = resolve)));
    const message = { title: 'title', content: 'content' };
    const ended = endSession({ user: null, clear: 'session', message, leave: { to: '/sign-in' } });
    expect(runtime.redirect).not.toHaveBeenCalled();
    close(true);
    await ended;
    expect(runtime.redirect).toHaveBeenCalledWith('/sign-in');
  });

  it('goes home when the next screen can’t be opened', async () => {
    // Fails for one call only; later calls succeed again.
    vi.mocked(runtime.redirect).mockResolvedValueOnce(false);
    await endSession({ user: null, clear: 'session', leave: { to: '/sign-in' } });
    expect(runtime.relaunch).toHaveBeenCalledWith('/pages/index/index');
  });
});
