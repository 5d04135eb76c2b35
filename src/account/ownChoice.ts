import { computed } from 'vue';
import { callFunction } from '@/platform/cloud';
import { fateOf } from '@/session/fate';
import { outbox, type OutboxRules } from '@/session/outbox';
import { accountId, getUserInfo, isLoggedIn } from '@/session/user';

/** A choice, and who made it: a guest's goes into the account that he signs in to. */
type By<Choice> = Choice & { user?: string };

interface ChoiceRules<Choice> extends Pick<OutboxRules<By<Choice>>, 'name' | 'leftBefore'> {
  /** Takes the choice on the server. */
  action: string;
}

/** Something that users choose for their account. It waits here until the server has it. */
export function ownChoice<Choice extends object>({ action, ...rules }: ChoiceRules<Choice>) {
  const tell = ({ user: _, ...choice }: By<Choice>) =>
    callFunction('userService', { action, userId: getUserInfo()?.id, ...choice });

  const choices = outbox<By<Choice>>({
    ...rules,
    keyOf: () => '',
    ownerOf: ({ user }) => user,
    async send(sent) {
      // Chosen as a guest meanwhile, a newer one has a line of its own.
      if (sent !== latest()) return 'sent';
      // Nobody is here whose account could keep it.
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

    /** The choice of whoever is here, as long as the server doesn't know it. */
    waiting: computed<Choice | undefined>(latest),

    /**
     * Ends as soon as the choice lies here; it is sent by itself. The latest one counts, also over one
     * that the user made before he signed in.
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
