import { onScopeDispose, watch, type Ref } from 'vue';
import { back, takeBackButton } from '@/runtime';
import { askUser } from '@/utils/askUser';

/** Asks before the way back while `reason`, the key of a text, says what would be lost. */
export function useLeaveQuestion(reason: Readonly<Ref<string>>): void {
  let leaveBackButton: (() => void) | undefined;
  const release = () => {
    leaveBackButton?.();
    leaveBackButton = undefined;
  };

  async function ask(): Promise<void> {
    if (!(await askUser('confirmExit', reason.value))) return;
    release();
    await back();
  }

  watch(reason, (now) => {
    release();
    if (now) leaveBackButton = takeBackButton(() => void ask());
  });
  onScopeDispose(release);
}
