/*
 * Runs both gates against a user record that each test sets by hand, while mocks stand in for
 * messages, dialogs and navigation. The gates return their answer at once and lead the user away
 * later, so the tests check the return value directly and the navigation after pending promises
 * have run.
 */
import { beforeEach, expect, it, vi } from 'vitest';

const runtime = vi.hoisted(() => ({
  back: vi.fn(),
  confirm: vi.fn(async () => true),
  staysFor: vi.fn(async () => true),
  switchTab: vi.fn(),
  toast: vi.fn(),
}));
vi.mock('@/i18n', () => ({ t: (key: string) => key }));
vi.mock('@/runtime', () => runtime);
const user = vi.hoisted(() => ({
  record: null as { isAdmin?: boolean; hasCompletedProfile?: boolean } | null,
}));
vi.mock('./user', () => ({
  getUserInfo: () => user.record,
  isAdmin: () => user.record?.isAdmin === true,
}));

const { checkAdminPermission, checkUserManager } = await import('./adminGate');

beforeEach(() => {
  // Forgets the recorded calls only: `confirm` and `staysFor` go on answering true.
  vi.clearAllMocks();
  vi.useFakeTimers();
});

// The third row shows that a present `isAdmin` decides, even when false. In the fourth it is
// absent, so the older mark opens the accounts but not the team screens.
it.each([
  [null, false, false],
  [{}, false, false],
  [{ isAdmin: false, hasCompletedProfile: true }, false, false],
  [{ hasCompletedProfile: true }, false, true],
  [{ isAdmin: true }, true, true],
])('lets %o in only as an administrator', (record, team, accounts) => {
  user.record = record;
  expect([checkAdminPermission(), checkUserManager()]).toEqual([team, accounts]);
});

it('says why, and leads a user away who is still on the page', async () => {
  user.record = null;
  // Only the first call finds that the user has moved on; the second gets true again.
  runtime.staysFor.mockResolvedValueOnce(false);
  checkAdminPermission();
  await vi.runAllTimersAsync();
  expect(runtime.switchTab).not.toHaveBeenCalled();
  checkAdminPermission();
  expect(runtime.toast).toHaveBeenCalled();
  await vi.runAllTimersAsync();
  expect(runtime.switchTab).toHaveBeenCalledWith('/pages/index/index');

  checkUserManager({ leaves: false });
  await vi.runAllTimersAsync();
  expect(runtime.back).not.toHaveBeenCalled();
  checkUserManager();
  await vi.runAllTimersAsync();
  expect(runtime.back).toHaveBeenCalledOnce();
});
