import { Refusal } from '../answer';
import type { Backend } from '../backend';
import type { Session, User } from '../database';
import { givePass, hasPass } from './passes';
import { isCommon, tryOwnPassword } from './passwords';

type OwnCall = Backend & { client: string; user: User; session: Session };

/** Refuses a caller who hasn't just shown, by a code, that he reads an address of the account. */
export async function requireCheckedAddress(call: OwnCall): Promise<void> {
  if (!(await hasPass(call, 'identity', call.user._id))) {
    throw new Refusal(400, 'identityUnproven');
  }
}

/**
 * A right password is as good as a sign-in just made: the next change doesn't ask again. A common
 * password, which anybody would guess, needs another proof beside it.
 */
export async function requirePassword(call: OwnCall, password: string): Promise<void> {
  if (isCommon(password, call.user.publicId)) await requireProof(call);
  if (!(await tryOwnPassword(call, password))) throw new Refusal(400, 'currentPasswordWrong');
  await givePass(call, 'signIn', call.user._id);
}

/**
 * Comes before any change of the ways to sign in: a stolen session alone mustn't be enough to take
 * the account over. The password proves it, a code to a bound address, or a sign-in just made.
 */
export async function requireProof(call: OwnCall, password?: string): Promise<void> {
  if (password) await requirePassword(call, password);
  else if (!(await hasPass(call, 'signIn', call.user._id))) await requireCheckedAddress(call);
}
