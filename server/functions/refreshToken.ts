/*
 * Renews the session of a signed-in caller and answers with the new token and the user's data.
 */
import { done } from '../answer';
import { renewSession } from '../accounts/sessions';
import { forApp } from '../accounts/users';
import { action } from '../dispatch';

export const refreshToken = action({
  who: 'signed-in',
  input: {},
  async run(_, call) {
    const token = await renewSession(call, call.session, call.user);
    return done({ data: { token, userInfo: forApp(call.user) } });
  },
});
