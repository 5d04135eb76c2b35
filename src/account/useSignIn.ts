import { watchDebounced } from '@vueuse/core';
import { computed, onScopeDispose, reactive, ref, toRef, watch, type Ref } from 'vue';
import { callCaptcha } from '@/platform/cloud';
import { storage } from '@/platform/storage';
import { t } from '@/i18n';
import { confirm, onPageShow, redirect, toast, usePage } from '@/runtime';
import { isLoggedIn } from '@/session/user';
import { getDeviceId, secureCloudCall } from '@/utils/device';
import { startSession } from '@/session/session';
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
    // Any 11 digits enable the button: a tap then says what is wrong with the number.
    isEnough: (phone: string) => phone.length === 11,
  },
  email: {
    missing: 'pleaseEnterEmail',
    malformed: 'emailFormatIncorrect',
    isEnough: (email: string) => isWellFormed('email', email),
  },
} as const;

/** The state and the actions of the sign-in screen. */
export function useSignIn(captchaField: Readonly<Ref<CaptchaField | null>>) {
  const { remembered, remember, staysFor } = usePage();
  /** The form survives a reload: phones drop the app while its user looks for the code. */
  const form = reactive({
    mode: 'phone' as Mode,
    account: '',
    phone: '',
    email: '',
    /** A captcha was solved to get a code; signing in with that code needs no other one. */
    isSolved: false,
    nextPhoneCode: 0,
    nextEmailCode: 0,
    ...(remembered as object),
  });
  watchDebounced(form, () => remember({ ...form }), { debounce: 300 });

  const password = ref('');
  const captcha = ref('');
  const codes = reactive({ phone: '', email: '' });
  const isLoading = ref(false);
  /** Why the last try to sign in failed. */
  const failure = ref('');
  watch(
    () => form.mode,
    () => (failure.value = ''),
  );

  const isFormValid = computed(() => {
    const { mode, account, isSolved } = form;
    if (mode === 'account') return Boolean(captcha.value && account && password.value);
    const hasCode = codes[mode] !== '' && (isSolved || captcha.value !== '');
    return hasCode && CHANNELS[mode].isEnough(form[mode]);
  });

  /** Checks the captcha's answer, and says what is wrong with it. */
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
    captchaField.value?.setError(answer.errMsg || answer.message || t('verificationCodeError'));
    return false;
  }

  function isAddressRight(channel: Channel): boolean {
    const { missing, malformed } = CHANNELS[channel];
    if (isWellFormed(channel, form[channel])) return true;
    void toast(t(form[channel] ? malformed : missing));
    return false;
  }

  const newSender = (channel: Channel, end: Ref<number>) =>
    useCodeSender({
      end,
      texts: () => ({
        sent: t('verificationCodeSent'),
        refused: t('sendFailed'),
        unanswered: t('sendFailedRetry'),
      }),
      async allowed() {
        if (!isAddressRight(channel)) return false;
        if (!captcha.value) {
          void toast(t('pleaseEnterCaptcha'));
          return false;
        }
        const isSolved = await isCaptchaSolved();
        if (isSolved) form.isSolved = isUsedUp.value = true;
        return isSolved;
      },
    });
  const senders = {
    phone: newSender('phone', toRef(form, 'nextPhoneCode')),
    email: newSender('email', toRef(form, 'nextEmailCode')),
  };

  /** The captcha was used for a code. A new one loads when the next code may be asked for. */
  const isUsedUp = ref(false);
  watch(captcha, () => (isUsedUp.value = false));
  watch(
    () => isUsedUp.value && (form.mode === 'account' || !senders[form.mode].waiting.value),
    (isNeeded) => isNeeded && captchaField.value?.setError(''),
  );

  const sendCode = (channel: Channel) => senders[channel].send(channel, form[channel]);

  function sendLabel(channel: Channel): string {
    const { sending, count } = senders[channel];
    if (sending.value) return t('sending');
    return count.value ? `${count.value}${t('secondsResend')}` : t('sendVerificationCode');
  }

  async function attempt(): Promise<SignInResult | null> {
    const { mode, account } = form;
    if (mode !== 'account') return signInWithCode(mode, form[mode], codes[mode]);
    return (await isCaptchaSolved()) ? signInWithPassword(account, password.value) : null;
  }

  async function cancelDeletion({ userId = '' }: Refusal): Promise<boolean> {
    const answer = await secureCloudCall('userService', { action: 'cancelDeleteRequest', userId });
    if (answer.ok) void toast(t('deletionRequestCancelled'), { icon: 'success' });
    else void toast(answer.failed ? t('networkError') : answer.message || t('cancelFailed'));
    return answer.ok;
  }

  /** Tells why the account is refused; true when the user has cancelled its deletion. */
  async function isRefusalLifted(refusal: Refusal, message?: string, again = false) {
    isLoading.value = false;
    const goesOn = await confirm(refusalDialog(refusal, message, again));
    if (!goesOn || !isDeletionPending(refusal)) return false;
    isLoading.value = true;
    return cancelDeletion(refusal);
  }

  let isLeft = false;
  onScopeDispose(() => (isLeft = true));

  async function handleLogin(): Promise<void> {
    captchaField.value?.clearError();
    failure.value = '';
    const { mode } = form;
    if (mode !== 'account' && !isAddressRight(mode)) return;
    isLoading.value = true;
    try {
      let result = await attempt();
      for (let again = false; result?.state === 'refused'; again = mode !== 'account') {
        if (isLeft || !(await isRefusalLifted(result.refusal, result.message, again))) break;
        result = await attempt();
      }
      if (result?.state === 'done') return await enter(result);
      if (result?.state === 'failed') failure.value = result.message;
      // Each try with a password uses up the captcha: load a new one.
      if (result && mode === 'account') captchaField.value?.setError('');
    } finally {
      isLoading.value = false;
    }
  }

  async function enter({ user, token, isNew }: SignInResult & { state: 'done' }): Promise<void> {
    // The user has left this screen and is signed in to another account: he stays there.
    if (isLeft && isLoggedIn()) return;
    startSession(user, token);
    const device = getDeviceId();
    storage.set('currentDeviceId', device);
    storage.set('lastLoginDevice', device.split('|')[0]);
    storage.set('lastLoginTime', Date.now());
    void toast(t('loginSuccess'), { icon: 'success' });
    next = ['/pages/login/loginLoading'];
    if (isNew) next.unshift('/pages/mine/registerProfile');
    await goOn();
  }

  /**
   * The screens to open after the sign-in: the first that works. If the user is reading the legal
   * texts, this waits until he comes back.
   */
  let next: string[] = [];
  async function goOn(): Promise<void> {
    if (!(await staysFor(0))) return;
    for (const url of next) if (await redirect(url)) return;
  }
  onPageShow(() => void goOn());

  return reactive({
    form,
    password,
    captcha,
    codes,
    isLoading,
    failure,
    isFormValid,
    senders,
    sendCode,
    sendLabel,
    handleLogin,
  });
}
