import { promiseTimeout } from '@vueuse/core';
import { computed, reactive, ref } from 'vue';
import { $t, t, type TextKey } from '@/i18n';
import { callFunction } from '@/platform/cloud';
import { relaunch, toast, usePage } from '@/runtime';
import { signInAs } from '@/session/toSignIn';
import {
  getUserInfo,
  isStillHere,
  signedInUser,
  updateUserInfo,
  type UserRecord,
} from '@/session/user';
import { endSession, keepToken } from '@/session/session';
import { checkProfile, readAgain } from './checkProfile';
import { firstFailure, isPassword, isPublicId } from './rules';
import { useProof } from './useProof';

/** Milliseconds to wait for the profile after a change without an answer. */
const PATIENCE = 5000;

/** Whether a change was made, and the message about it. */
interface Outcome {
  done: boolean;
  text: string;
}

/** Changes the public id and the password, each or both. */
export function useAccountChanges() {
  const { staysFor } = usePage();
  const user = computed<UserRecord>(() => signedInUser.value ?? {});
  const newId = ref('');
  const passwords = reactive({ current: '', new: '', confirmed: '' });
  const isUpdating = ref(false);
  const proof = useProof();
  /** Whether the ID may be changed (yes, until the server says no), and when next and last. */
  const idChange = reactive({ canChange: true, next: '', last: '' });

  const isIdValid = computed(() => isPublicId(newId.value) && newId.value !== user.value.id);
  const isPasswordValid = computed(
    () =>
      isPassword(passwords.new) &&
      passwords.new === passwords.confirmed &&
      (!user.value.hasPassword || passwords.current !== ''),
  );

  /** The text key for a fault in the input, else ''; an empty field asks for no change. */
  function faultOfInput(): TextKey | '' {
    // The current password doesn't count: a browser may have filled it in by itself.
    const isPasswordTyped = passwords.new !== '' || passwords.confirmed !== '';
    const isIdTyped = idChange.canChange && newId.value !== '' && newId.value !== user.value.id;
    return firstFailure([
      [!isPasswordTyped || passwords.new !== '', 'pleaseEnterNewPassword'],
      [!isPasswordTyped || isPassword(passwords.new), 'passwordTooShort'],
      [passwords.new === passwords.confirmed, 'passwordMismatch'],
      [!isPasswordTyped || isPasswordValid.value, 'pleaseEnterCurrentPassword'],
      [!isIdTyped || isIdValid.value, 'refused_idMalformed'],
    ]);
  }

  async function checkEligibility(): Promise<void> {
    const userId = user.value.id;
    if (!userId) return;
    // The lock belongs to the server's ID: this device has another if the answer to a change was lost.
    const [answer, verdict] = await Promise.all([
      callFunction('userService', { action: 'checkIdChangeEligibility', userId }),
      checkProfile(),
    ]);
    if (answer.failed || verdict !== 'good') return;
    idChange.canChange = answer.ok && answer.canChange === true;
    idChange.next = answer.ok ? String(answer.nextChangeDate ?? '') : '';
    idChange.last = answer.ok ? String(answer.lastChangeTime ?? '') : '';
  }

  async function changeId(asked: UserRecord | null, id: string): Promise<Outcome> {
    const answer = await proof.withProof((shown) =>
      callFunction('userService', {
        action: 'updateUserId',
        userId: asked?.id,
        oldId: asked?.id,
        newId: id,
        ...shown,
      }),
    );
    // Without an answer, or when an ID was changed lately, the server may have another than this device.
    if (answer.failed || answer.code === 403) {
      await Promise.race([readAgain(), promiseTimeout(PATIENCE)]);
      if (!isStillHere(asked)) return { done: false, text: '' };
    }
    if (answer.ok || user.value.id === id) {
      updateUserInfo(asked, { id, userId: id });
      return { done: true, text: t('idChangeSuccess') };
    }
    if (answer.code === 409) return { done: false, text: t('idAlreadyExists') };
    if (answer.code === 403) {
      idChange.canChange = false;
      idChange.next = String((answer.values as { date?: string } | undefined)?.date ?? '');
    }
    return { done: false, text: answer.message ?? t('idChangeFailed') };
  }

  async function changePassword(asked: UserRecord | null): Promise<Outcome> {
    const { current, new: newPassword } = passwords;
    const currentPassword = asked?.hasPassword ? current : '';
    const answer = await proof.withProof((shown) =>
      callFunction('userService', {
        action: 'setPassword',
        userId: asked?.id,
        newPassword,
        currentPassword,
        ...shown,
      }),
    );
    // Another device may have set a first password meanwhile: the screen then asks for it.
    if (answer.ok || answer.reason === 'currentPasswordWrong') {
      updateUserInfo(asked, { hasPassword: true });
    }
    keepToken(asked, answer.token);
    if (!answer.ok) return { done: false, text: answer.message ?? t('passwordChangeFailed') };
    Object.assign(passwords, { current: '', new: '', confirmed: '' });
    return { done: true, text: t('passwordChangeSuccess') };
  }

  /** Shows all outcomes in one message: a second message would replace the first. */
  function tell(outcomes: readonly Outcome[]): void {
    const success = outcomes.filter(({ done }) => done).length;
    const total = outcomes.length;
    const isPartial = success > 0 && success < total;
    const lines = outcomes.map(({ text }) => text).filter(Boolean);
    if (isPartial) lines.push($t('partialSuccess', { success, total }));
    void toast(lines.join('\n'), { duration: 1500 + 1000 * total });
  }

  async function saveChanges(): Promise<void> {
    if (isUpdating.value) return;
    const changesId = isIdValid.value && idChange.canChange;
    // The new ID ends the session, so it comes last.
    const calls = [isPasswordValid.value && changePassword, changesId && changeId];
    const started = calls.filter((call) => call !== false);
    const nothing = isIdValid.value ? 'idModificationFailed' : 'pleaseFillContentToChange';
    // With one fault nothing is saved: the user would take a dropped password for changed.
    const refusal = faultOfInput() || (started.length === 0 && nothing);
    if (refusal) {
      void toast(t(refusal));
      return;
    }
    isUpdating.value = true;
    const asked = getUserInfo();
    const id = newId.value;
    const outcomes: Outcome[] = [];
    for (const call of started) {
      const outcome = await call(asked, id);
      outcomes.push(outcome);
      // No text: the user has closed the question for a proof, and wants no other change either.
      if (!outcome.text || !isStillHere(asked)) break;
    }
    tell(outcomes);
    if (changesId && outcomes[started.indexOf(changeId)]?.done) {
      const renamed = { ...asked, id, userId: id };
      const leave = (await staysFor(1500)) ? { to: signInAs(renamed), by: relaunch } : undefined;
      await endSession({ user: renamed, clear: 'account', leave });
    }
    isUpdating.value = false;
  }

  void checkEligibility();

  return reactive({
    user,
    newId,
    passwords,
    idChange,
    isIdValid,
    isPasswordValid,
    isUpdating,
    proof,
    saveChanges,
  });
}
