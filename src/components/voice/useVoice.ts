import { promiseTimeout } from '@vueuse/core';
import { computed, onScopeDispose, shallowReactive, shallowRef } from 'vue';
import { t } from '@/i18n';
import type { Clips, Sound, VoiceSettings } from '@/languages/voice';
import { callFunction } from '@/platform/cloud';
import { http } from '@/platform/http';
import { onNetworkChange } from '@/platform/network';
import { hasVoice, playFile, sayAloud, silence, type Outcome } from '@/platform/sound';
import { onPageHide, toast } from '@/runtime';
import { partsOf } from '@/text/parts';
import { latest } from '@/utils/latest';

/** One of the things that sound after each other; `mark` names what shows it. */
export type Step = Sound & { mark: string };

const PATIENCE = 10_000;

/** What the button that was pressed, and the text that sounds, are called. */
const playing = shallowRef<{ button: string; mark: string }>();
const begin = latest();

/** The speech services that have answered, and whether they may have a voice for their language. */
const services = shallowReactive(new Map<string, boolean>());

const canSpeak = ({ speech }: VoiceSettings): boolean =>
  !!speech && (services.get(speech.call) || hasVoice(speech.tags));

/** A text that can be said in any language; once it was, the answer is at hand. */
const SAMPLE = '1';

/** Where a service fails otherwise, its next text may be heard: it is asked when one is wanted. */
function learn(call: string, { failed, reason }: { failed?: boolean; reason?: unknown }): void {
  if (!failed) services.set(call, reason !== 'noVoice');
}

async function askForVoice({ speech }: VoiceSettings): Promise<void> {
  if (!speech || services.has(speech.call) || hasVoice(speech.tags)) return;
  learn(speech.call, await callFunction(speech.call, { text: SAMPLE }));
}

async function findClip(addresses: readonly string[]): Promise<string | undefined> {
  for (const address of addresses) {
    if (await http.exists(address, { timeout: 5000 })) return address;
  }
  return undefined;
}

/**
 * Whether there is something to hear, so that no button promises what isn't there. Of a text that is
 * spoken `isMute` tells it.
 */
export const canPlay = async (sound?: Sound): Promise<boolean> =>
  !!sound && ('say' in sound || !!(await findClip(sound.clips.flat())));

function stopSound(): void {
  begin();
  silence();
  playing.value = undefined;
}

/** A text in another language than the word's own: only the device itself may speak that. */
async function sayIn(language: string, text: string): Promise<Outcome | 'skipped'> {
  const outcome = hasVoice([language]) ? await sayAloud(text, [language]) : 'failed';
  return outcome === 'failed' ? 'skipped' : outcome;
}

/** Characters that a speech service takes at once. */
const LONGEST = 200;

type Spoken = Outcome | 'silent' | 'skipped';

async function speakPart(text: string, call: string, isCurrent: () => boolean): Promise<Spoken> {
  const answer = await Promise.race([callFunction(call, { text }), promiseTimeout(PATIENCE)]);
  if (!isCurrent()) return 'stopped';
  if (answer?.ok && typeof answer.audioUrl === 'string') return playFile(answer.audioUrl);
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

/** A part that can't be found or played is passed over. */
async function playClips(
  clips: Clips,
  { rate }: VoiceSettings,
  isCurrent: () => boolean,
): Promise<Outcome> {
  let outcome: Outcome = 'failed';
  for (const addresses of clips) {
    const address = addresses.length > 1 ? await findClip(addresses) : addresses[0];
    if (!isCurrent()) return 'stopped';
    if (address && (await playFile(address, rate)) === 'ended') outcome = 'ended';
    if (!isCurrent()) return 'stopped';
  }
  return outcome;
}

function play(step: Step, voice: VoiceSettings, isCurrent: () => boolean) {
  if (!('say' in step)) return playClips(step.clips, voice, isCurrent);
  return step.language ? sayIn(step.language, step.say) : speak(step.say, voice, isCurrent);
}

/** Plays a language's sounds: the newest request alone sounds, and leaving the page ends it. */
export function useVoice(voice: VoiceSettings = {}) {
  onPageHide(stopSound);
  onScopeDispose(stopSound);

  void askForVoice(voice);
  onScopeDispose(onNetworkChange((online) => void (online && askForVoice(voice))));
  /** As far as is known nobody speaks the language: its texts need no button. */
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
      // Without a voice nothing that follows can be heard either.
      if (outcome === 'silent') break;
    }
    playing.value = undefined;
  }

  return { playing, toggle, stop: stopSound, isMute };
}
