/** The device's loudspeaker: one sound at a time, and a newer one ends it. */

export type Outcome = 'ended' | 'stopped' | 'failed';

const PATIENCE = 10_000;

let finish: ((outcome: Outcome) => void) | undefined;

export const silence = (): void => finish?.('stopped');

/** Stops the current sound and begins another; `start` returns the function that ends it. */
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

/** Plays from the player's position, and keeps that position when the sound is stopped early. */
export const playOn = (player: HTMLAudioElement): Promise<Outcome> =>
  begin((done) => {
    const waiting = setTimeout(() => done('failed'), PATIENCE);
    player.onplaying = () => clearTimeout(waiting);
    player.onended = () => done('ended');
    player.onerror = () => done('failed');
    // A headset can pause a sound that is still loading.
    player.play().catch(({ name }: Error) => done(name === 'AbortError' ? 'stopped' : 'failed'));
    return () => {
      clearTimeout(waiting);
      player.pause();
    };
  });

/**
 * Plays one file after another. Safari lets a player begin only soon after a tap, but any time once a
 * tap has started it: a new one for each part of a text would be refused when the part comes late.
 */
let filePlayer: HTMLAudioElement | undefined;

export function playFile(address: string, rate = 1): Promise<Outcome> {
  filePlayer ??= new Audio();
  filePlayer.src = address;
  filePlayer.defaultPlaybackRate = rate;
  filePlayer.playbackRate = rate;
  return playOn(filePlayer);
}

/** Whether a file's sound begins to load. A file that is only slow counts as there. */
export async function canLoad(address: string): Promise<boolean> {
  const player = new Audio();
  player.preload = 'metadata';
  const answer = new Promise<boolean>((resolve) => {
    player.onloadedmetadata = () => resolve(true);
    player.onerror = () => resolve(false);
    setTimeout(resolve, 3000, true);
  });
  player.src = address;
  const can = await answer;
  // Ends the transfer.
  player.removeAttribute('src');
  player.load();
  return can;
}

const voices = () => globalThis.speechSynthesis?.getVoices() ?? [];
// Browsers load their voices only after the first call.
void voices();

/**
 * How often the voice of each language stayed silent: some devices list voices that never speak.
 * The first silence is forgiven, since the attempt may have woken the voice.
 */
const silences = new Map<string, number>();
const isSilent = (lang: string): boolean => (silences.get(lang) ?? 0) > 1;

/** A voice of the device itself for one of some language tags, such as "vi" or "zh-HK". */
const voiceFor = (tags: readonly string[] = []) =>
  voices().find(
    ({ lang, localService }) =>
      localService && !isSilent(lang) && tags.some((tag) => lang.replace('_', '-').startsWith(tag)),
  );

export const hasVoice = (tags?: readonly string[]): boolean => voiceFor(tags) !== undefined;

export const sayAloud = (text: string, tags?: readonly string[]): Promise<Outcome> =>
  begin((done) => {
    const spoken = new SpeechSynthesisUtterance(text);
    spoken.voice = voiceFor(tags) ?? null;
    spoken.lang = spoken.voice?.lang ?? '';
    const waiting = setTimeout(() => {
      silences.set(spoken.lang, (silences.get(spoken.lang) ?? 0) + 1);
      done('failed');
    }, 2000);
    spoken.onstart = () => {
      clearTimeout(waiting);
      silences.delete(spoken.lang);
    };
    spoken.onend = () => done('ended');
    spoken.onerror = () => done('failed');
    speechSynthesis.speak(spoken);
    return () => {
      clearTimeout(waiting);
      speechSynthesis.cancel();
    };
  });
