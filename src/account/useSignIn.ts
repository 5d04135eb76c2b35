import { computed, reactive, ref, type Ref } from 'vue';
import { callCaptcha } from '@/platform/cloud';
import { storage } from '@/platform/storage';
import { t } from '@/i18n';
import { confirm, redirect, toast } from '@/runtime';
import { getDeviceId, secureCloudCall } from '@/utils/device';
import { startSession } from '@/utils/session';
import { isWellFormed, useCodeSender, type Channel } from '@/utils/useCodeSender';
import {
  isDeletionPending,
  refusalDialog,
  signInWithCode,
  signInWithPassword,
  type Refusal,
  type SignInResult,
} from './signIn';

export type Mode = 'account' | Channel;

export const CAPTCHA_SCENE = 'login';

export interface CaptchaField {
  setError: (message: string) => void;
  clearError: () => void;
}

const CHANNELS = {
  phone: {
    missing: 'pleaseEnterPhone',
    malformed: 'phoneFormatIncorrect',
    // Eleven digits of another form get to hear what is wrong with them.
    isEnough: (phone: string) => phone.length === 11,
  },
  email: {
    missing: 'pleaseEnterEmail',
    malformed: 'emailFormatIncorrect',
    isEnough: (email: string) => isWellFormed('email', email),
  },
};

/** What the sign-in screen holds and does. */
export function useSignIn(captchaField: Readonly<Ref<CaptchaField | null>>) {
  const mode = ref<Mode>('phone');
  const account = ref('');
  const password = ref('');
  const captcha = ref('');
  const addresses = reactive({ phone: '', email: '' });
  const codes = reactive({ phone: '', email: '' });
  const isLoading = ref(false);

  const isFormValid = computed(() => {
    if (!captcha.value) return false;
    if (mode.value === 'account') return Boolean(account.value && password.value);
    const channel = mode.value;
    return Boolean(codes[channel]) && CHANNELS[channel].isEnough(addresses[channel]);
  });

  /** Says what is wrong with the captcha's answer, if anything is. */
  async function isCaptchaSolved(): Promise<boolean> {
    const answer = await callCaptcha<{ errCode?: number; errMsg?: string; message?: string }>(
      'verify',
      { scene: CAPTCHA_SCENE, captcha: captcha.value },
    );
    if (answer?.errCode === 0) return true;
    if (!answer) {
      void toast(t('networkErrorRetry'));
      return false;
    }
    const reason = answer.errMsg || answer.message || t('verificationCodeError');
    captchaField.value?.setError(reason);
    void toast(reason);
    return false;
  }

  function isAddressRight(channel: Channel): boolean {
    const { missing, malformed } = CHANNELS[channel];
    if (isWellFormed(channel, addresses[channel])) return true;
    void toast(t(addresses[channel] ? malformed : missing));
    return false;
  }

  const newSender = (channel: Channel) =>
    useCodeSender({
      texts: () => ({
        sent: t('verificationCodeSent'),
        refused: t('sendFailed'),
        unanswered: t('sendFailedRetry'),
      }),
      async allowed() {
        if (!isAddressRight(channel)) return false;
        if (captcha.value) return isCaptchaSolved();
        void toast(t('pleaseEnterCaptcha'));
        return false;
      },
    });
  const senders = { phone: newSender('phone'), email: newSender('email') };

  const sendCode = (channel: Channel) => senders[channel].send(channel, addresses[channel]);

  function sendLabel(channel: Channel): string {
    const { sending, count } = senders[channel];
    if (sending.value) return t('sending');
    return count.value ? `${count.value}${t('secondsResend')}` : t('sendVerificationCode');
  }

  async function attempt(): Promise<SignInResult | null> {
    if (mode.value !== 'account') {
      const channel = mode.value;
      return signInWithCode(channel, addresses[channel], codes[channel]);
    }
    return (await isCaptchaSolved()) ? signInWithPassword(account.value, password.value) : null;
  }

  async function cancelDeletion({ userId }: Refusal): Promise<boolean> {
    const answer = await secureCloudCall('userService', { action: 'cancelDeleteRequest', userId });
    if (answer.ok) void toast(t('deletionRequestCancelled'), { icon: 'success' });
    else void toast(answer.failed ? t('networkError') : answer.message || t('cancelFailed'));
    return answer.ok;
  }

  /** Tells why the account is refused; true when the user has taken back what stood against it. */
  async function isRefusalLifted(refusal: Refusal, message?: string, again = false) {
    isLoading.value = false;
    const goesOn = await confirm(refusalDialog(refusal, message, again));
    if (!goesOn || !isDeletionPending(refusal)) return false;
    isLoading.value = true;
    return cancelDeletion(refusal);
  }

  async function handleLogin(): Promise<void> {
    captchaField.value?.clearError();
    if (mode.value !== 'account' && !isAddressRight(mode.value)) return;
    isLoading.value = true;
    try {
      let result = await attempt();
      for (let again = false; result?.state === 'refused'; again = mode.value !== 'account') {
        if (!(await isRefusalLifted(result.refusal, result.message, again))) return;
        result = await attempt();
      }
      if (result?.state === 'failed') {
        void toast(result.message);
        // Each password costs a captcha.
        if (mode.value === 'account') captchaField.value?.setError('');
      }
      if (result?.state === 'done') await enter(result);
    } finally {
      isLoading.value = false;
    }
  }

  async function enter({ user, token, isNew }: SignInResult & { state: 'done' }): Promise<void> {
    startSession(user, token);
    const device = getDeviceId();
    storage.set('currentDeviceId', device);
    storage.set('lastLoginDevice', device.split('|')[0]);
    storage.set('lastLoginTime', Date.now());
    const success = isNew && mode.value === 'email' ? 'registerSuccess' : 'loginSuccess';
    void toast(t(success), { icon: 'success' });
    if (isNew && (await redirect('/pages/mine/registerProfile'))) return;
    await redirect('/pages/login/loginLoading');
  }

  return {
    mode,
    account,
    password,
    captcha,
    addresses,
    codes,
    isLoading,
    isFormValid,
    senders,
    sendCode,
    sendLabel,
    handleLogin,
  };
}
