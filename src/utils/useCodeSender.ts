import { useIntervalFn } from '@vueuse/core';
import { computed, ref, type Ref } from 'vue';
import type { CallResult } from '@/platform/cloud';
import { t } from '@/i18n';
import { toast } from '@/runtime';
import { getDeviceId, secureCloudCall } from './device';
import { latest } from './latest';

export type Channel = 'phone' | 'email';

/** The form of the addresses that codes are sent to. */
const FORMS = { phone: /^1\d{10}$/, email: /^[^\s@]+@[^\s@]+\.[^\s@]+$/ };

export const isWellFormed = (channel: Channel, address: string): boolean =>
  FORMS[channel].test(address);

/**
 * Sends the device's id along: the backend reserves part of its limits for devices that it knows.
 */
const sendCode = (channel: Channel, address: string) =>
  channel === 'phone'
    ? secureCloudCall('sendSmsCode', { phone: address, deviceId: getDeviceId() })
    : secureCloudCall('sendEmailCode', { email: address, deviceId: getDeviceId() });

/** Asks whether a code is right; the answer names the address's account, if it has one. */
export const checkTypedCode = (channel: Channel, address: string, code: string) =>
  channel === 'phone'
    ? secureCloudCall('verifySmsCode', { phone: address, code, deviceId: getDeviceId() })
    : secureCloudCall('verifyEmailCode', { email: address, code, deviceId: getDeviceId() });

const PAUSE = 60;

export interface CodeSenderTexts {
  sent: string;
  /** Messages for a refusal without a reason, and for a missing answer. */
  refused: string;
  unanswered: string;
}

/** Why a code was not sent, in words for the user. */
export function sendingFailure(answer: CallResult, texts: CodeSenderTexts): string {
  if (answer.failed) return texts.unanswered;
  const reason = answer.msg || answer.message || texts.refused;
  // eslint-disable-next-line no-restricted-syntax -- the SMS service's own words
  return reason.includes('余额不足') ? t('contactDeveloper') : reason;
}

export interface CodeSenderOptions {
  texts: () => CodeSenderTexts;
  /** Runs before a code is sent. False stops it; the function itself says what is wrong. */
  allowed?: () => Promise<boolean>;
  /** When the next code may be asked for; a stored ref keeps the pause over a reload. */
  end?: Ref<number>;
}

/** Sends verification codes and counts the seconds until the next one may be asked for. */
export function useCodeSender({ texts, allowed, end = ref(0) }: CodeSenderOptions) {
  const sending = ref(false);
  const count = ref(0);
  const ask = latest();

  // Counts by the clock, since timers sleep while the user looks for the code in another app.
  const { pause, resume } = useIntervalFn(tick, 1000, { immediate: false });

  function tick() {
    const left = Math.ceil((end.value - Date.now()) / 1000);
    // More than the whole pause is left where the phone's clock was put back.
    count.value = left > PAUSE ? 0 : Math.max(0, left);
    if (count.value === 0) pause();
    else resume();
  }
  tick();

  /**
   * Ends the pause, so that another code can be sent at once; an answer under way still shows its
   * message.
   */
  function stop() {
    ask();
    sending.value = false;
    end.value = 0;
    tick();
  }

  async function send(channel: Channel, address: string): Promise<void> {
    if (sending.value || count.value > 0) return;
    sending.value = true;
    const words = texts();
    const isCurrent = ask();
    try {
      if (allowed && !(await allowed())) return;
      const answer = await sendCode(channel, address);
      if (!answer.ok) return void toast(sendingFailure(answer, words));
      void toast(words.sent, { icon: 'success' });
      if (!isCurrent()) return;
      end.value = Date.now() + PAUSE * 1000;
      tick();
    } finally {
      if (isCurrent()) sending.value = false;
    }
  }

  return { count, sending, waiting: computed(() => sending.value || count.value > 0), send, stop };
}
