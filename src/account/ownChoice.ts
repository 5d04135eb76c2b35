import { computed } from 'vue';
import type { CallResult } from '@/platform/cloud';
import { fateOf } from '@/session/fate';
import { outbox, type OutboxRules } from '@/session/outbox';
import { accountId, isLoggedIn } from '@/session/user';

/**
 * A choice and the account that made it. A guest's choice has no `user`, and goes into the account
 * that he signs in to.
 */
type By<Choice> = Choice & { user?: string };

interface ChoiceRules<Choice> extends Pick<OutboxRules<By<Choice>>, 'name' | 'leftBefore'> {
  /** The call that stores the choice in the account. */
  tell: (choice: Choice) => Promise<CallResult>;
}

/** Keeps a choice for the account, such as a language, on the device until the server has it. */
export function ownChoice<Choice extends object>({ tell, ...rules }: ChoiceRules<Choice>) {
  const choices = outbox<By<Choice>>({
    ...rules,
    keyOf: () => '',
    ownerOf: ({ user }) => user,
    async send(sent) {
      // A guest's choice and an account's are two letters: drop the older one.
      if (sent !== latest()) return 'sent';
      // A guest has no account yet: his choice waits until he signs in.
      if (!isLoggedIn()) return { later: '' };
      const answer = await tell(sent);
      return answer.ok ? 'sent' : fateOf(answer);
    },
  });

  const latest = () => {
    const waiting = choices.letters.value.filter(({ refusal }) => refusal === undefined);
    return waiting.sort((one, other) => one.time - other.time).at(-1)?.content;
  };

  return {
    ready: choices.ready,
    sendWaiting: choices.sendWaiting,

    /** The current user's choice, until the server has it. */
    waiting: computed<Choice | undefined>(latest),

    /**
     * Resolves once the choice is stored on the device; it is sent in the background. It replaces a
     * choice that the user made as a guest.
     */
    async keep(choice: Choice): Promise<void> {
      const user = accountId();
      await choices.ready();
      const nobodys = choices.letters.value.filter(({ content }) => content.user === undefined);
      const letter = await choices.put({ ...choice, user });
      void Promise.all(nobodys.map(choices.drop)).then(() => choices.send(letter));
    },
  };
}
