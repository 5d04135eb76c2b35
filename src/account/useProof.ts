import { ref, shallowRef } from 'vue';
import type { CallResult } from '@/platform/cloud';
import { toast } from '@/runtime';

/**
 * Refusals after which the question stays: a wrong password, or one too common to prove anything.
 */
const IS_NO_PROOF: readonly unknown[] = ['currentPasswordWrong', 'identityUnproven'];

export interface Proof {
  currentPassword?: string;
}

/** Makes a call, and again with a proof of identity if the server asks for one. */
export type WithProof = <Result extends CallResult>(
  ask: (proof: Proof) => Promise<Result>,
) => Promise<Result>;

/**
 * For changes that may need a proof of identity. If the server asks for one, `ProveIdentity` opens
 * (while `isAsked`), and the call is made again with the proof.
 */
export function useProof() {
  const isAsked = ref(false);
  const answer = shallowRef<(proof?: Proof) => void>();

  const withProof: WithProof = async (ask) => {
    const first = await ask({});
    if (first.reason !== 'identityUnproven') return first;
    isAsked.value = true;
    try {
      for (;;) {
        const proof = await new Promise<Proof | undefined>((resolve) => {
          answer.value = resolve;
        });
        // The user has closed the question, so he needn't be told that the change was refused.
        if (!proof) return { ...first, message: '' };
        const result = await ask(proof);
        if (!IS_NO_PROOF.includes(result.reason) || !isAsked.value) return result;
        void toast(result.message ?? '');
      }
    } finally {
      isAsked.value = false;
    }
  };

  return {
    isAsked,
    withProof,
    proved: (currentPassword?: string) =>
      answer.value?.(currentPassword ? { currentPassword } : {}),
    /** Closes the question, even while an answer is under way. */
    cancel() {
      isAsked.value = false;
      answer.value?.();
    },
  };
}
