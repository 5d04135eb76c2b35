/*
 * Checks the order in which recording formats are tried: each case stubs a recorder that accepts
 * different types, opens the microphone and compares the type that the recorder was created with.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { openMicrophone } from './recorder';

afterEach(() => vi.unstubAllGlobals());

it.each([
  ['a phone that writes AAC', /mp4|webm/, 'audio/mp4;codecs=mp4a.40.2'],
  ['one whose MP4 holds no AAC', /mp4$|webm/, 'audio/webm;codecs=opus'],
  ['one that knows MP4 by its name only', /mp4$/, 'audio/mp4'],
])('%s records what most others can play', async (_phone, writes, type) => {
  const started: unknown[] = [];
  class Recorder {
    /**
     * A pattern with `mp4$` refuses MP4 with a codec named behind it.
     */
    static isTypeSupported = (wanted: string) => writes.test(wanted);
    constructor(_stream: unknown, { mimeType }: MediaRecorderOptions) {
      started.push(mimeType);
    }
    start() {}
  }
  vi.stubGlobal('MediaRecorder', Recorder);
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia: async () => ({}) } });
  await openMicrophone();
  expect(started).toEqual([type]);
});
