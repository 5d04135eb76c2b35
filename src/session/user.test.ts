// @vitest-environment jsdom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { bus } from '@/platform/bus';
import { storage } from '@/platform/storage';
import { answered, calls } from '@/platform/testing';
import * as session from './session';
import * as tokenCheck from './tokenCheck';
import * as user from './user';

vi.mock('@/platform/cloud');

const auth = { ...user, ...session, ...tokenCheck };

beforeEach(() => {
  localStorage.clear();
  auth.clearUserData();
});
afterEach(() => void vi.useRealTimers());

describe('a stored record', () => {
  it.each([
    [{ userId: 'u1' }, { id: 'u1', userId: 'u1' }],
    [{ id: 'u1' }, { id: 'u1', userId: 'u1' }],
    [
      { id: '', userId: 'u1' },
      { id: 'u1', userId: 'u1' },
    ],
    [
      { id: 'a', userId: 'b' },
      { id: 'a', userId: 'b' },
    ],
  ])('%o has both ids', (record, ids) => {
    auth.setUserInfo(record);
    expect(auth.getUserInfo()).toMatchObject(ids);
  });

  it.each([
    { chosen: 'hannom', onDevice: 'yueyu', record: 'hannom', device: 'hannom' },
    { chosen: 'nushu', onDevice: 'yueyu', record: 'nushu', device: 'nushu' },
    { chosen: '', onDevice: 'yueyu', record: 'yueyu', device: 'yueyu' },
    { chosen: undefined, onDevice: undefined, record: undefined, device: undefined },
  ])('and the device agree on the study language: $chosen, $onDevice', (row) => {
    if (row.onDevice) storage.set('currentLanguage', row.onDevice);
    auth.setUserInfo({ id: 'u1', languagePreference: row.chosen });
    expect(auth.getUserInfo()?.languagePreference).toBe(row.record);
    expect(storage.get('currentLanguage')).toBe(row.device);
  });

  it('takes over a late answer only for the user who asked', () => {
    const asked = { _id: 'a', nickname: 'Anna' };
    auth.setUserInfo(asked);
    auth.updateUserInfo(asked, { tel: '1' });
    expect(auth.getUserInfo()).toMatchObject({ nickname: 'Anna', tel: '1' });
    auth.setUserInfo({ _id: 'b' });
    auth.updateUserInfo(asked, { tel: '2' });
    expect(auth.getUserInfo()).toEqual({ _id: 'b' });
    auth.clearUserData();
    auth.updateUserInfo(asked, { tel: '3' });
    expect(auth.getUserInfo()).toBeNull();
  });

  it('that can’t be read counts as none', () => {
    storage.set('userInfo', '{broken');
    expect(auth.getUserInfo()).toBeNull();
  });
});

it('the signed-in user follows record and token', () => {
  auth.setUserInfo({ id: 'u1' });
  expect(auth.signedInUser.value).toBeNull();
  auth.setToken('v2_h5_token');
  expect(auth.signedInUser.value?.id).toBe('u1');
  auth.clearUserData();
  expect(auth.signedInUser.value).toBeNull();
});

it('the session is the one that another tab of the app has begun', () => {
  auth.setToken('v2_h5_old');
  localStorage.setItem('user_token', '"v2_h5_new"');
  dispatchEvent(new StorageEvent('storage', { key: 'user_token' }));
  expect(auth.getToken()).toBe('v2_h5_new');
});

it('a sign-out removes what belongs to the account and keeps what belongs to the device', () => {
  const leaves = ['vocabData_dulong', 'wrongWords_x', 'tempBookData'];
  const stays = [
    'zaozi_history',
    'nushuMappingData',
    'hannom_dict',
    'currentLanguage',
    'app_language',
    'savedAccounts',
    'deviceId',
  ];
  for (const key of [...leaves, ...stays]) storage.set(key, 'value');
  auth.setUserInfo({ id: 'u1' });
  auth.setToken('v2_h5_token');

  const heard: string[] = [];
  const found = () => `${Boolean(auth.getUserInfo())} ${Boolean(auth.getToken())}`;
  const offs = [
    bus.on('userStateCleared', () => heard.push(`cleared ${found()}`)),
    bus.on('logoutEvent', () => heard.push(`logout ${found()}`)),
    bus.on('loginStateChanged', ({ isLoggedIn }) => heard.push(`signed in: ${isLoggedIn}`)),
  ];
  auth.handleUserSwitch();
  offs.forEach((off) => off());

  expect(heard).toEqual(['cleared true true', 'logout false false', 'signed in: false']);
  expect(storage.keys().sort()).toEqual(stays.sort());
});

describe('the token', () => {
  it.each([
    [82_800_000, false],
    [82_800_001, true],
    [86_399_999, true],
    [86_400_000, false],
  ])('%i ms after the record was stored is due for renewal: %s', (passed, due) => {
    vi.useFakeTimers();
    auth.setUserInfo({ id: 'u1' });
    vi.advanceTimersByTime(passed);
    expect(auth.shouldSilentRefresh()).toBe(due);
  });

  it('is not due without a stored record', () => expect(auth.shouldSilentRefresh()).toBe(false));

  it('is renewed by one request, however many ask', async () => {
    auth.setUserInfo({ id: 'u1', nickname: 'Tavi' });
    auth.setToken('old');
    calls.mockResolvedValueOnce(answered({ data: { token: 'new' } }));
    const [first, second] = await Promise.all([
      auth.silentRefreshToken(),
      auth.silentRefreshToken(),
    ]);
    expect(calls).toHaveBeenCalledTimes(1);
    expect(first).toBe(second);
    expect(auth.getToken()).toBe('new');
    expect(auth.getUserInfo()?.nickname).toBe('Tavi');
  });

  it('stays when the renewal is refused, and the next one asks again', async () => {
    auth.setUserInfo({ id: 'u1' });
    auth.setToken('old');
    calls.mockResolvedValueOnce(answered({ ok: false, code: 1 }));
    await expect(auth.silentRefreshToken()).rejects.toThrow('Token refresh failed');
    expect(auth.getToken()).toBe('old');
    calls.mockResolvedValueOnce(answered({ data: { token: 'new' } }));
    await expect(auth.silentRefreshToken()).resolves.toMatchObject({ token: 'new' });
  });

  it.each([
    { what: 'a sign-out', happen: auth.handleUserSwitch, left: null },
    { what: 'a new password', happen: () => auth.keepToken({ id: 'u1' }, 'own'), left: 'own' },
  ])('isn’t changed by a renewal that $what has overtaken', async ({ happen, left }) => {
    auth.setUserInfo({ id: 'u1' });
    auth.setToken('old');
    calls.mockResolvedValueOnce(answered({ data: { token: 'renewed' } }));
    const renewal = auth.silentRefreshToken();
    happen();
    await expect(renewal).rejects.toThrow();
    expect(auth.getToken()).toBe(left);
  });
});

it('only a record with `isAdmin: true` makes an administrator', () => {
  auth.setUserInfo({ id: 'u1', isAdmin: 'true' as never });
  expect(auth.isAdmin()).toBe(false);
  auth.setUserInfo({ id: 'u1', isAdmin: true });
  expect(auth.isAdmin()).toBe(true);
});
