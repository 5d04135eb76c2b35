import { onScopeDispose, watch, type Ref } from 'vue';
import { t } from '@/i18n';
import { back, confirm, takeBackButton } from '@/runtime';

/** Asks before the way back while `reason`, the key of a text, says what would be lost. */
export function useLeaveQuestion(reason: Readonly<Ref<string>>): void {
  let leaveBackButton: (() => void) | undefined;
  const release = () => {
    leaveBackButton?.();
    leaveBackButton = undefined;
  };

  async function ask(): Promise<void> {
    const leaves = await confirm({
      title: t('confirmExit'),
      content: t(reason.value),
      confirmText: t('confirm'),
      cancelText: t('cancel'),
    });
    if (!leaves) return;
    release();
    await back();
  }

  watch(reason, (now) => {
    release();
    if (now) leaveBackButton = takeBackButton(() => void ask());
  });
  onScopeDispose(release);
}
