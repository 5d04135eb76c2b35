/** The device's loudspeaker: one sound at a time, and a newer one ends it. */

export type Outcome = 'ended' | 'stopped' | 'failed';

const PATIENCE = 10_000;

let finish: ((outcome: Outcome) => void) | undefined;

export const silence = (): void => finish?.('stopped');

/** `start` gives what ends the sound. */
function begin(start: (done: (outcome: Outcome) => void) => () => void): Promise<Outcome> {
  silence();
  return new Promise((resolve) => {
    let end = () => {};
    const done = (outcome: Outcome) => {
      if (finish !== done) return;
      finish = undefined;
      end();
      resolve(outcome);
    };
    finish = done;
    end = start(done);
  });
}

export const playFile = (address: string, rate = 1): Promise<Outcome> =>
  begin((done) => {
    const player = new Audio(address);
    player.defaultPlaybackRate = rate;
    player.playbackRate = rate;
    const waiting = setTimeout(() => done('failed'), PATIENCE);
    player.onplaying = () => clearTimeout(waiting);
    player.onended = () => done('ended');
    player.onerror = () => done('failed');
    player.play().catch(() => done('failed'));
    return () => {
      clearTimeout(waiting);
      player.pause();
    };
  });

const voices = () => globalThis.speechSynthesis?.getVoices() ?? [];
// Browsers look for their voices when they are first asked.
void voices();

/** A voice of the device itself for a language tag such as "vi" or "zh-HK". */
const voiceFor = (tag: string) =>
  voices().find(({ lang, localService }) => localService && lang.replace('_', '-').startsWith(tag));

export const hasVoice = (tag: string): boolean => voiceFor(tag) !== undefined;

export const sayAloud = (text: string, tag: string): Promise<Outcome> =>
  begin((done) => {
    const spoken = new SpeechSynthesisUtterance(text);
    spoken.voice = voiceFor(tag) ?? null;
    spoken.lang = tag;
    spoken.onend = () => done('ended');
    spoken.onerror = () => done('failed');
    speechSynthesis.speak(spoken);
    return () => speechSynthesis.cancel();
  });
