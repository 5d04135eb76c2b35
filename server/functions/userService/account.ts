/*
 * Lets signed-in users change their public id, password, phone and email, and have their account
 * deleted. The changes are preceded by a proof of identity, such as a password or a code, and
 * written by the helpers of `accounts`. Where a change runs within `whileOpen()` or `alone()`, the
 * helpers get a copy of the call with the `db` handed in there, so that their work belongs
 * together. Deletion takes two calls: the request records a time, and the confirmation succeeds
 * once the wait is over.
 */
import { Type } from 'typebox';
import { Refusal, done } from '../../answer';
import { eitherAddress, emailAddress, phoneAddress, type Address } from '../../accounts/addresses';
import { checkCode, takeCode } from '../../accounts/codes';
import { requireCheckedAddress, requirePassword, requireProof } from '../../accounts/identity';
import { changePassword, refuseCommon } from '../../accounts/passwords';
import { endSessions, whileOpen } from '../../accounts/sessions';
import { PUBLIC_ID, changeUser, deleteUser, deletionDaysLeft } from '../../accounts/users';
import { alone, type User } from '../../database';
import { action, unread, type Call } from '../../dispatch';
import { DAY } from '../../time';
import { newPassword } from './fields';

type OwnCall = Call<'signed-in'>;

const text = Type.String({ maxLength: 254 });

/** One of the proofs that `requireProof()` takes. */
const currentPassword = Type.Optional(text);

/**
 * What `bind()` needs besides the address; both binding actions hand over their whole input.
 */
interface NewAddress {
  verificationCode: string;
  currentPassword?: string;
}

const ID_PAUSE = 30 * DAY;

/** A day of the server's own calendar as YYYY-MM-DD. */
const day = (time: number): string => new Date(time).toLocaleDateString('sv-SE');

/**
 * With a change ten days ago, `next` lies twenty days ahead: `canChange` is false and
 * `nextChangeDate` names that day. Without a change, `next` is 0, so that one is possible at once
 * and the date stays empty. After exactly thirty days the change is allowed.
 */
const idChange = ({ idChangedAt }: User, now: number) => {
  // A change in the future comes from a clock that was ahead.
  const next = idChangedAt === null || idChangedAt > now ? 0 : idChangedAt + ID_PAUSE;
  return {
    canChange: next <= now,
    nextChangeDate: next > now ? day(next) : '',
    lastChangeTime: idChangedAt === null ? '' : day(idChangedAt),
  };
};

async function bind(address: Address, input: NewAddress, call: OwnCall) {
  // Comes before the code: a code for the new address shows only who holds that address, not who
  // owns the account.
  await requireProof(call, input.currentPassword);
  const code = await checkCode(call, address, input.verificationCode);
  await whileOpen(call, async (db) => {
    const within = { ...call, db };
    await takeCode(within, address, code);
    // The result is used below instead of `call.user`, which was read earlier and may not know of
    // a deletion requested since.
    const user = await changeUser(within, call.user, { [address.field]: address.value });
    // The new address proves nothing of whoever asked for the deletion: the wait begins anew, in which
    // the owner may notice, and take the request back.
    if (user.deleteRequestedAt !== null) {
      await changeUser(within, user, { deleteRequestedAt: call.now() });
    }
  });
  return done();
}

/**
 * One of the three is enough to keep an account reachable.
 */
function requireWayIn({ tel, email, passwordHash }: User): void {
  if (!tel && !email && !passwordHash) throw new Refusal(400, 'lastWayIn');
}

async function unbind(field: Address['field'], password: string | undefined, call: OwnCall) {
  const { user } = call;
  // Tries the removal on a copy first: an account with a phone alone is refused before any proof
  // is asked for or anything is written.
  requireWayIn({ ...user, [field]: null });
  await requireProof(call, password);
  // The other way in may have gone since the account was read.
  await whileOpen(call, async (db) => {
    requireWayIn(await changeUser({ ...call, db }, user, { [field]: null }));
  });
  return done();
}

export const accountActions = {
  checkIdChangeEligibility: action({
    who: 'signed-in',
    input: {},
    run: (_, { user, now }) => done(idChange(user, now())),
  }),

  updateUserId: action({
    who: 'signed-in',
    input: { newId: text, currentPassword, oldId: unread },
    async run({ newId, currentPassword }, call) {
      const { user, session, now } = call;
      if (!PUBLIC_ID.test(newId)) throw new Refusal(400, 'idMalformed');
      // The answer to the change was lost.
      if (newId === user.publicId) return done();
      const { canChange, nextChangeDate } = idChange(user, now());
      if (!canChange) {
        throw new Refusal(403, 'idChangedLately', { values: { date: nextChangeDate } });
      }
      // Asked for after the format and the pause have been checked, so that nobody proves himself
      // for a change that these rule out.
      await requireProof(call, currentPassword);
      // With `passwordHash` this fails if the password has changed: the old one proves nothing.
      const { passwordHash } = user;
      await alone(call.db, [user._id], async (db) => {
        const within = { ...call, db };
        // The new id and the start of the next pause are written together; apart, a failure
        // between them could leave an id that may be changed again at once.
        await changeUser(within, user, { publicId: newId, idChangedAt: now(), passwordHash });
        await endSessions(within, session);
      });
      return done();
    },
  }),

  setPassword: action({
    who: 'signed-in',
    input: { currentPassword, newPassword },
    async run({ currentPassword = '', newPassword }, call) {
      // Refused first, before the user goes and fetches a code.
      refuseCommon(newPassword, call.user.publicId);
      // An account with a password has to show it, and no other proof will do. One without has
      // none to show, so `requireProof()` is called without a password.
      if (call.user.passwordHash) await requirePassword(call, currentPassword);
      else await requireProof(call);
      const { token } = await changePassword(call, newPassword);
      return done({ token });
    },
  }),

  resetPassword: action({
    who: 'signed-in',
    input: {
      tel: Type.Optional(text),
      email: Type.Optional(text),
      verificationCode: text,
      newPassword,
      verificationMode: unread,
    },
    async run({ tel, email, verificationCode, newPassword }, call) {
      const address = eitherAddress({ tel, email });
      // Without this, a code for any address that the caller can read would be enough to replace
      // the password of this account.
      if (call.user[address.field] !== address.value) {
        throw new Refusal(400, 'addressNotOwn');
      }
      await checkCode(call, address, verificationCode);
      const { token } = await changePassword(call, newPassword);
      return done({ token });
    },
  }),

  bindPhone: action({
    who: 'signed-in',
    input: { phone: text, verificationCode: text, currentPassword },
    run: (input, call) => bind(phoneAddress(input.phone), input, call),
  }),

  bindEmail: action({
    who: 'signed-in',
    input: { email: text, verificationCode: text, currentPassword },
    run: (input, call) => bind(emailAddress(input.email), input, call),
  }),

  unbindPhone: action({
    who: 'signed-in',
    input: { currentPassword },
    run: (input, call) => unbind('tel', input.currentPassword, call),
  }),

  unbindEmail: action({
    who: 'signed-in',
    input: { currentPassword },
    run: (input, call) => unbind('email', input.currentPassword, call),
  }),

  requestDeleteAccount: action({
    who: 'signed-in',
    input: {},
    async run(_, call) {
      await requireCheckedAddress(call);
      const now = call.now();
      // Asking again doesn't restart the wait: requested at 1000 and again at 5000, it stays 1000.
      // A stored time ahead of the clock, such as 9000, is brought down to 5000, or the wait would
      // last longer.
      const deleteRequestedAt = Math.min(call.user.deleteRequestedAt ?? now, now);
      await changeUser(call, call.user, { deleteRequestedAt });
      return done();
    },
  }),

  getDeleteRequestStatus: action({
    who: 'signed-in',
    input: {},
    async run(_, call) {
      const { deleteRequestedAt: requestTime } = call.user;
      const daysRemaining = await deletionDaysLeft(call, call.user);
      return done({ data: { hasApplied: requestTime !== null, daysRemaining, requestTime } });
    },
  }),

  confirmDeleteAccount: action({
    who: 'signed-in',
    input: {},
    async run(_, call) {
      const { user } = call;
      // Required again, although the request has required it too: days lie between the two calls,
      // and another person may hold the phone by now.
      await requireCheckedAddress(call);
      if (user.deleteRequestedAt === null) throw new Refusal(400, 'deletionNotRequested');
      // Worked out anew, whatever number the app was shown before. With 1 day left the deletion is
      // still refused, with 0 it goes ahead.
      const daysRemaining = await deletionDaysLeft(call, user);
      if (daysRemaining > 0) {
        throw new Refusal(400, 'deletionTooEarly', { values: { daysRemaining } });
      }
      await deleteUser(call, user);
      return done();
    },
  }),
};
