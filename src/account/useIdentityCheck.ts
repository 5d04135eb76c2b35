import { computed, reactive, ref, shallowRef } from 'vue';
import { t, type TextKey } from '@/i18n';
import { toast } from '@/runtime';
import { getUserInfo, signedInUser } from '@/session/user';
import { latest } from '@/utils/latest';
import { checkTypedCode, useCodeSender, type Channel } from '@/utils/useCodeSender';
import { ADDRESS_FIELDS } from './addresses';
import { formatEmail, formatPhone } from './rules';

const addressOf = (channel: Channel): string => getUserInfo()?.[ADDRESS_FIELDS[channel]] ?? '';

interface Method {
  channel: Channel;
  label: TextKey;
  /** The address with some characters hidden. */
  address: string;
}

/** Checks by a code, sent to an address of the account, that its owner is here. */
export function useIdentityCheck() {
  const method = shallowRef<Method>();
  const code = ref('');
  const isChecking = ref(false);

  const methods = computed(() => {
    const { tel, email } = signedInUser.value ?? {};
    const all: Method[] = [
      { channel: 'phone', label: 'verifyByPhone', address: formatPhone(tel) },
      { channel: 'email', label: 'verifyByEmail', address: formatEmail(email) },
    ];
    return all.filter(({ address }) => address);
  });

  const { count, waiting, send } = useCodeSender({
    texts: () => ({
      sent: t('verifyCodeSent'),
      refused: t('sendCodeFailed'),
      unanswered: t('sendCodeFailed'),
    }),
  });

  const ask = latest();
  /**
   * Chooses a method; without one, the screen offers all of them again. A code that is being checked
   * then proves nothing any more.
   */
  function choose(chosen?: Method) {
    ask();
    isChecking.value = false;
    method.value = chosen;
    code.value = '';
  }

  function sendCode() {
    if (method.value) void send(method.value.channel, addressOf(method.value.channel));
  }

  /** Whether the code was right. */
  async function confirm(): Promise<boolean> {
    if (!method.value || code.value.length < 6 || isChecking.value) return false;
    const { channel } = method.value;
    const isCurrent = ask();
    isChecking.value = true;
    const answer = await checkTypedCode(channel, addressOf(channel), code.value);
    if (!isCurrent()) return false;
    isChecking.value = false;
    if (answer.ok) return true;
    void toast(answer.msg || answer.message || t('verifyFailed'));
    return false;
  }

  return reactive({
    methods,
    method,
    code,
    isChecking,
    count,
    waiting,
    choose,
    sendCode,
    confirm,
  });
}
