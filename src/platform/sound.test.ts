/*
 * Checks when a voice is given up and how files share a player, with stubs in place of the
 * browser's speech and audio. Both tests import the same module instance, so its count of silences
 * and its player last beyond a single call.
 */
import { afterEach, expect, test, vi } from 'vitest';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('a voice that never speaks is waited for twice, and others still speak', async () => {
  vi.useFakeTimers();
  const voices = ['zh-HK', 'zh-CN'].map((lang) => ({ lang, localService: true }));
  const speak = (spoken: SpeechSynthesisUtterance) => {
    if (spoken.lang !== 'zh-CN') return;
    spoken.onstart?.({} as SpeechSynthesisEvent);
    // Speaking for 5 seconds outlasts the 2 seconds allowed for a start; only `onstart` keeps it
    // from failing.
    setTimeout(() => spoken.onend?.({} as SpeechSynthesisEvent), 5000);
  };
  vi.stubGlobal('speechSynthesis', { getVoices: () => voices, speak, cancel: () => {} });
  vi.stubGlobal('SpeechSynthesisUtterance', class {});
  const { hasVoice, sayAloud } = await import('./sound');

  expect(hasVoice(['zh-HK'])).toBe(true);
  // The first silence leaves the count at 1 and the voice usable; the second makes it 2, and the
  // voice is passed over.
  for (const isLeft of [true, false]) {
    const cantonese = sayAloud('你好', ['zh-HK']);
    await vi.advanceTimersByTimeAsync(2000);
    expect(await cantonese).toBe('failed');
    expect(hasVoice(['zh-HK'])).toBe(isLeft);
  }

  const mandarin = sayAloud('你好', ['zh-CN']);
  await vi.advanceTimersByTimeAsync(5000);
  expect(await mandarin).toBe('ended');
  expect(hasVoice(['zh-CN'])).toBe(true);
});

test('a file that comes long after the tap is played where only a tap lets a player begin', async () => {
  let isTap = true;
  class SafariPlayer {
    isFree = false;
    onended?: () => void;
    async play() {
      // The permission belongs to one player: a new one made for the late file would throw here,
      // and the outcome would be 'failed'.
      this.isFree ||= isTap;
      if (!this.isFree) throw new Error('NotAllowedError');
      setTimeout(() => this.onended?.());
    }
    pause() {}
  }
  vi.stubGlobal('Audio', SafariPlayer);
  const { playFile } = await import('./sound');
  expect(await playFile('/first.wav')).toBe('ended');
  isTap = false;
  expect(await playFile('/late.wav')).toBe('ended');
});
