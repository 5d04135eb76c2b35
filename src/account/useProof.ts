import { ref, shallowRef } from 'vue';
import type { CallResult } from '@/platform/cloud';
import { toast } from '@/runtime';

/** A password that anybody would guess proves nothing: then a code has to. */
const IS_NO_PROOF: readonly unknown[] = ['currentPasswordWrong', 'identityUnproven'];

type Ask = (proof: { currentPassword?: string }) => Promise<CallResult>;

/**
 * For changes that the server makes only for the owner himself: where it refuses because it isn't
 * sure, `ProveIdentity` comes up (while `isAsked`), and the call is made again.
 */
export function useProof() {
  const isAsked = ref(false);
  const answer = shallowRef<(proof?: { currentPassword?: string }) => void>();

  async function withProof(ask: Ask): Promise<CallResult> {
    const first = await ask({});
    if (first.reason !== 'identityUnproven') return first;
    isAsked.value = true;
    try {
      for (;;) {
        const proof = await new Promise<{ currentPassword?: string } | undefined>((resolve) => {
          answer.value = resolve;
        });
        // Who closes the question has changed his mind, and needn't be told of a refusal.
        if (!proof) return { ...first, message: '' };
        const result = await ask(proof);
        if (!IS_NO_PROOF.includes(result.reason) || !isAsked.value) return result;
        void toast(result.message ?? '');
      }
    } finally {
      isAsked.value = false;
    }
  }

  return {
    isAsked,
    withProof,
    proved: (currentPassword?: string) =>
      answer.value?.(currentPassword ? { currentPassword } : {}),
    /** Also closes it while an answer is under way. */
    cancel() {
      isAsked.value = false;
      answer.value?.();
    },
  };
}
