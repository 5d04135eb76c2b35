import { callFunction } from '@/platform/cloud';
import { fateOf } from './fate';
import { outbox } from './outbox';

/**
 * Sign-outs that the server hasn't heard of. Each ends the session of its own token, whoever is signed
 * in by then.
 */
export const signOuts = outbox<{ token: string }>({
  name: 'signOuts',
  keyOf: ({ token }) => token,
  ownerOf: () => undefined,
  async send({ token }) {
    const answer = await callFunction('userService', { action: 'logout' }, { token });
    return answer.ok ? 'sent' : fateOf(answer);
  },
});
