// @vitest-environment jsdom
import { beforeEach, expect, it, vi } from 'vitest';
import { initLanguage } from '@/i18n';
import type { PermissionEvents, PermissionShell } from '@/platform/permissions';
import { initPermissionListener } from './permission-explain';

// The titles below are compared in Chinese, so the language has to be stored before `initLanguage`
// runs.
localStorage.setItem('app_language', '"zh-CN"');
await initLanguage();

let events: PermissionEvents;
let open: { title: string; tap: () => void }[];

/**
 * Stands in for the native shell: it hands the listener's events to the tests and keeps in `open`
 * what is on the screen. Closing removes an overlay by identity, so a second close does no harm.
 */
const shell: PermissionShell = {
  listen: (listener) => (events = listener),
  showOverlay(_id, layers, tap) {
    const title = layers.find((layer) => layer.kind === 'text');
    const overlay = { title: title?.kind === 'text' ? title.text : '', tap };
    open.push(overlay);
    return { close: () => (open = open.filter((other) => other !== overlay)) };
  },
};

const titles = () => open.map((overlay) => overlay.title);

beforeEach(() => {
  vi.useFakeTimers();
  open = [];
  initPermissionListener(shell, 'Android');
});

it('explains the first permission that has an explanation, until the question is answered', () => {
  // The microphone has no entry in the table, so nothing opens.
  events.onConfirm(['android.permission.RECORD_AUDIO']);
  expect(titles()).toEqual([]);

  events.onConfirm(['android.permission.CAMERA', 'android.permission.WRITE_EXTERNAL_STORAGE']);
  expect(titles()).toEqual(['相机权限说明']);

  // A second question before the first is answered replaces the overlay instead of adding one.
  events.onConfirm(['android.permission.READ_MEDIA_IMAGES']);
  expect(titles()).toEqual(['相册权限说明']);
  events.onComplete();
  expect(titles()).toEqual(['相册权限说明']);
  // The overlay outlasts the answer by the closing delay, which the fake timers let pass at once.
  vi.advanceTimersByTime(500);
  expect(titles()).toEqual([]);
});

it('closes at a tap, and never shows on iOS', () => {
  events.onConfirm(['android.permission.CAMERA']);
  open[0]?.tap();
  expect(titles()).toEqual([]);

  // Registering again replaces `events`, so the next question reaches only the iOS listener.
  initPermissionListener(shell, 'iOS');
  events.onConfirm(['android.permission.CAMERA']);
  expect(titles()).toEqual([]);
});
