import { promiseTimeout } from '@vueuse/core';
import { computed, onScopeDispose, shallowReactive, shallowRef, watch } from 'vue';
import { t } from '@/i18n';
import type { Clips, Sound, SpeechService, VoiceSettings } from '@/languages/voice';
import { callFunction } from '@/platform/cloud';
import { http } from '@/platform/http';
import { onNetworkChange } from '@/platform/network';
import { canLoad, hasVoice, playFile, sayAloud, silence, type Outcome } from '@/platform/sound';
import { onPageHide, toast } from '@/runtime';
import { partsOf } from '@/text/parts';
import { latest } from '@/utils/latest';

/**
 * One of several sounds that follow each other; `mark` names the part of the screen that shows it.
 */
export type Step = Sound & { mark: string };

const PATIENCE = 10_000;

/** The button that was pressed, and the mark of the text that sounds. */
const playing = shallowRef<{ button: string; mark: string }>();
const begin = latest();

/** The speech services that have answered, and whether they may have a voice for their language. */
const services = shallowReactive(new Map<string, boolean>());

const canSpeak = ({ speech }: VoiceSettings): boolean =>
  !!speech && (services.get(speech.call) || hasVoice(speech.tags));

/** Any language can say this text: it is sent to learn whether a service has a voice. */
const SAMPLE = '1';

/**
 * Notes whether a service has a voice. Only `noVoice` rules that out: after another failure, the
 * next text may be heard.
 */
function learn(call: string, { failed, reason }: { failed?: boolean; reason?: unknown }): void {
  if (!failed) services.set(call, reason !== 'noVoice');
}

async function askForVoice({ speech }: VoiceSettings): Promise<void> {
  if (!speech || services.has(speech.call) || hasVoice(speech.tags)) return;
  learn(speech.call, await callFunction(speech.call, { text: SAMPLE }));
}

/** An archive that allows no foreign page to ask for its files may still let them be played. */
async function findClip(addresses: readonly string[]): Promise<string | undefined> {
  for (const address of addresses) {
    if ((await http.exists(address, { timeout: 5000 })) || (await canLoad(address))) return address;
  }
  return undefined;
}

/**
 * Whether there is something to hear, so that no button promises what isn't there. For a spoken
 * text, `isMute` tells whether there is a voice.
 */
export const canPlay = async (sound?: Sound): Promise<boolean> =>
  !!sound && ('say' in sound || !!(await findClip(sound.clips.flat())));

function stopSound(): void {
  begin();
  silence();
  playing.value = undefined;
}

/** Says a text in another language than the word's own: only the device itself may speak that. */
async function sayIn(language: string, text: string): Promise<Outcome | 'skipped'> {
  const outcome = hasVoice([language]) ? await sayAloud(text, [language]) : 'failed';
  return outcome === 'failed' ? 'skipped' : outcome;
}

/** The most characters that a speech service takes at once. */
const LONGEST = 200;

type Spoken = Outcome | 'silent' | 'skipped';

async function speakPart(
  text: string,
  call: SpeechService,
  isCurrent: () => boolean,
): Promise<Spoken> {
  const answer = await Promise.race([callFunction(call, { text }), promiseTimeout(PATIENCE)]);
  if (!isCurrent()) return 'stopped';
  if (answer?.ok && answer.audioUrl) return playFile(answer.audioUrl);
  if (answer) learn(call, answer);
  const isOffline = !answer || answer.failed;
  void toast(isOffline ? t('networkRequestError') : (answer.message ?? t('audioGenerationFailed')));
  return isOffline || services.get(call) === false ? 'silent' : 'skipped';
}

async function speak(
  text: string,
  { speech }: VoiceSettings,
  isCurrent: () => boolean,
): Promise<Spoken> {
  if (!speech) return 'failed';
  const { call, tags } = speech;
  const here = hasVoice(tags) ? await sayAloud(text, tags) : 'failed';
  if (here !== 'failed') return here;
  for (const part of partsOf(text, LONGEST).filter((part) => part.trim())) {
    const outcome = await speakPart(part, call, isCurrent);
    if (outcome !== 'ended') return outcome;
  }
  return 'ended';
}

/** Plays the parts of a recording; a part that can't be found or played is left out. */
async function playClips(
  clips: Clips,
  { rate }: VoiceSettings,
  isCurrent: () => boolean,
): Promise<Outcome> {
  let outcome: Outcome = 'failed';
  for (const addresses of clips) {
    const address = addresses.length > 1 ? await findClip(addresses) : addresses[0];
    if (!isCurrent()) return 'stopped';
    const heard = address ? await playFile(address, rate) : 'failed';
    if (heard === 'stopped' || !isCurrent()) return 'stopped';
    if (heard === 'ended') outcome = 'ended';
  }
  return outcome;
}

function play(step: Step, voice: VoiceSettings, isCurrent: () => boolean) {
  if (!('say' in step)) return playClips(step.clips, voice, isCurrent);
  return step.language ? sayIn(step.language, step.say) : speak(step.say, voice, isCurrent);
}

/**
 * Plays a language's sounds: a newer request ends the current one, and so does leaving the page.
 */
export function useVoice(voice: VoiceSettings = {}) {
  onPageHide(stopSound);
  onScopeDispose(stopSound);

  void askForVoice(voice);
  onScopeDispose(onNetworkChange((online) => void (online && askForVoice(voice))));
  /** True while no voice is known for the language: its texts need no button. */
  const isMute = computed(() => !!voice.speech && !canSpeak(voice));

  /** Plays the steps after each other, or ends what the same button began. */
  async function toggle(button: string, steps: readonly Step[]): Promise<void> {
    const begins = voice.restarts && steps.length === 1;
    const ends = playing.value?.button === button && !begins;
    stopSound();
    if (ends) return;
    const isCurrent = begin();
    for (const step of steps) {
      playing.value = { button, mark: step.mark };
      const outcome = await play(step, voice, isCurrent);
      if (!isCurrent()) return;
      if (outcome === 'failed') void toast(t('audioPlaybackFailed'));
      // Without a voice nothing that follows can be heard either, and a microphone hears all of it.
      if (outcome === 'silent' || outcome === 'stopped') break;
    }
    playing.value = undefined;
  }

  /** When the row of a playing sound leaves a list, its stop button goes too: the sound stops. */
  function stopsWithout<T>(rows: () => readonly T[], buttonOf: (row: T) => string): void {
    const sounds = (row: T) => buttonOf(row) === playing.value?.button;
    watch(rows, (after, before) => {
      if (before.some(sounds) && !after.some(sounds)) stopSound();
    });
  }

  return { playing, toggle, stopsWithout, isMute };
}
