import { computed, ref } from 'vue';
import { t } from '@/i18n';
import { toast } from '@/runtime';
import { getUserInfo, signedInUser } from '@/session/user';
import { checkTypedCode, useCodeSender, type Channel } from '@/utils/useCodeSender';
import { formatEmail, formatPhone } from './rules';

/** The field of a user's record that holds the address of each channel. */
export const ADDRESS_FIELDS = { phone: 'tel', email: 'email' } as const;

const addressOf = (channel: Channel): string => getUserInfo()?.[ADDRESS_FIELDS[channel]] ?? '';

/** Shows by a code, sent to an address of the account, that its owner is here. */
export function useIdentityCheck() {
  const verifyMethod = ref<Channel>();
  const verifyCode = ref('');
  const isChecking = ref(false);

  const methods = computed(() => {
    const { tel, email } = signedInUser.value ?? {};
    return [
      { channel: 'phone' as const, label: 'verifyByPhone', address: formatPhone(tel) },
      { channel: 'email' as const, label: 'verifyByEmail', address: formatEmail(email) },
    ].filter(({ address }) => address);
  });

  const sender = useCodeSender({
    texts: () => ({
      sent: t('verifyCodeSent'),
      refused: t('sendCodeFailed'),
      unanswered: t('sendCodeFailed'),
    }),
  });

  function selectVerifyMethod(channel?: Channel) {
    verifyMethod.value = channel;
    verifyCode.value = '';
  }

  function sendVerifyCode() {
    const channel = verifyMethod.value;
    if (channel) void sender.send(channel, addressOf(channel));
  }

  /** Whether the code was right. */
  async function confirmVerify(): Promise<boolean> {
    const channel = verifyMethod.value;
    if (!channel || verifyCode.value.length < 6 || isChecking.value) return false;
    isChecking.value = true;
    const answer = await checkTypedCode(channel, addressOf(channel), verifyCode.value);
    isChecking.value = false;
    if (answer.ok) return true;
    void toast(answer.msg || answer.message || t('verifyFailed'));
    return false;
  }

  const { count, waiting } = sender;
  return {
    methods,
    verifyMethod,
    verifyCode,
    isChecking,
    count,
    waiting,
    selectVerifyMethod,
    sendVerifyCode,
    confirmVerify,
  };
}
