import { watchDebounced } from '@vueuse/core';
import { computed, reactive, ref, toRef } from 'vue';
import { t } from '@/i18n';
import { studyLanguage } from '@/languages/current';
import { callFunction } from '@/platform/cloud';
import { hideLoading, showLoading, switchTab, toast, usePage } from '@/runtime';
import { accountId, getUserInfo } from '@/session/user';
import { generateRandomUserId } from '@/utils/device';
import { latest } from '@/utils/latest';
import { profileOf, saveProfile } from './profileForm';
import { firstFailure, firstPasswordChecks } from './rules';
import { chooseStudyLanguage } from './studyLanguage';
import { useProof } from './useProof';
import { usePublicId } from './usePublicId';

const MASCOT = 'Tavi';
const PASSWORD_STEP = 1;

/** Gives the server's objection to a text, or ""; without an answer the text passes for now. */
async function wordsProblem(field: 'nickname' | 'bio', text: string): Promise<string> {
  const { code, message } = await callFunction('userService', {
    action: 'checkSensitiveWords',
    text,
    field,
  });
  return code === 403 ? message || t(`refused_${field}Sensitive`) : '';
}

/** The steps in which a new user completes his account. */
export function useRegistration() {
  const { staysFor, remembered, remember } = usePage();
  const user = getUserInfo();
  const fresh = {
    owner: accountId(),
    step: 0,
    profile: { ...profileOf(user), nickname: user?.nickname || MASCOT, bio: '' },
    userId: user?.userId || '',
  };
  /** A reload brings back what was typed, but neither the password nor what another user has typed. */
  const kept = remembered as typeof fresh | undefined;
  const typed = kept && kept.owner === fresh.owner ? kept : fresh;

  const currentStep = ref(Math.min(typed.step, PASSWORD_STEP));
  const formData = ref({ ...typed.profile });
  const account = reactive({ userId: typed.userId, password: '', passwordConfirm: '' });
  watchDebounced(
    [currentStep, formData, () => account.userId],
    ([step, profile, userId]) => remember({ ...fresh, step, profile: { ...profile }, userId }),
    { debounce: 300, deep: true },
  );

  const { verdict: idVerdict, checkIdUnique } = usePublicId(toRef(account, 'userId'));
  const isBusy = ref(false);
  const begin = latest();
  let isSaving = false;
  /** The server asks for a proof if the first password comes late, or from another network. */
  const proof = useProof();

  /** The password that the server has found too common. */
  const commonPassword = ref<string>();
  const passwordProblem = computed(() =>
    firstFailure([
      [account.password !== commonPassword.value, 'refused_passwordTooCommon'],
      ...firstPasswordChecks(account.password),
    ]),
  );
  const isMismatch = computed(
    () => account.passwordConfirm !== '' && account.passwordConfirm !== account.password,
  );

  async function profileProblem(): Promise<string> {
    const { nickname } = formData.value;
    return nickname.trim() ? wordsProblem('nickname', nickname) : t('pleaseEnterNickname');
  }

  async function accountProblem(): Promise<string> {
    const { password, passwordConfirm } = account;
    const complaint =
      (await checkIdUnique()) ||
      passwordProblem.value ||
      firstFailure([[password === passwordConfirm, 'passwordMismatch']]);
    return complaint && t(complaint);
  }

  async function bioProblem(): Promise<string> {
    const { bio } = formData.value;
    if (!bio.trim()) return '';
    void showLoading(t('checking'));
    const problem = await wordsProblem('bio', bio);
    await hideLoading();
    return problem;
  }

  /** Runs one action at a time: a second tap meanwhile does nothing. */
  async function alone(run: (isCurrent: () => boolean) => Promise<void>): Promise<void> {
    if (isBusy.value) return;
    const isCurrent = begin();
    isBusy.value = true;
    try {
      await run(isCurrent);
    } finally {
      if (isCurrent()) isBusy.value = false;
    }
  }

  const nextStep = () =>
    alone(async (isCurrent) => {
      const checkStep = currentStep.value === 0 ? profileProblem : accountProblem;
      const problem = (await checkStep()) || (await bioProblem());
      if (!isCurrent()) return;
      if (problem) void toast(problem);
      else currentStep.value++;
    });

  /** Goes back without waiting for a running check, but not while the account is being saved. */
  function prevStep(): void {
    if (isSaving) return;
    begin();
    isBusy.value = false;
    currentStep.value--;
  }

  /** Saves the account with the chosen study language, and opens the home screen. */
  const finish = (language: string) =>
    alone(async () => {
      isSaving = true;
      await chooseStudyLanguage(language);
      account.userId ||= generateRandomUserId();
      const { userId, password } = account;
      const { problem, reason } = await saveProfile(
        { ...formData.value, languagePreference: language, userId, password },
        'profileSaveFailed',
        proof.withProof,
      );
      isSaving = false;
      // The password is chosen on the step before.
      if (reason === 'passwordTooCommon') {
        commonPassword.value = password;
        currentStep.value--;
      }
      if (problem) return void toast(problem);
      void toast(t('profileSaveSuccess'), { icon: 'success' });
      if (await staysFor(1500)) await switchTab('/pages/index/index');
    });

  return reactive({
    currentStep,
    formData,
    account,
    idVerdict,
    checkIdUnique,
    passwordProblem,
    isMismatch,
    isBusy,
    proof,
    studyLanguage,
    nextStep,
    prevStep,
    finish,
  });
}
