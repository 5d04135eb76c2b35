import { Type } from 'typebox';
import { Refusal, done } from '../../answer';
import { eitherAddress, emailAddress, phoneAddress, type Address } from '../../accounts/addresses';
import { checkCode, dropCode } from '../../accounts/codes';
import { hasPass } from '../../accounts/passes';
import { tryOwnPassword } from '../../accounts/passwords';
import { hashPassword } from '../../accounts/secrets';
import { endInAMinute, endOtherSessions } from '../../accounts/sessions';
import { PUBLIC_ID, changeUser, deleteUser, deletionDaysLeft } from '../../accounts/users';
import type { User } from '../../database';
import { action, type Call } from '../../dispatch';
import { DAY } from '../../time';
import { newPassword } from './fields';

type OwnCall = Call<'signed-in'>;

const text = Type.String({ maxLength: 254 });

const ID_PAUSE = 30 * DAY;

/** A day of the server's own calendar as YYYY-MM-DD. */
const day = (time: number): string => new Date(time).toLocaleDateString('sv-SE');

const idChange = ({ idChangedAt }: User, now: number) => {
  const next = idChangedAt === null ? 0 : idChangedAt + ID_PAUSE;
  return {
    canChange: next <= now,
    nextChangeDate: next > now ? day(next) : '',
    lastChangeTime: idChangedAt === null ? '' : day(idChangedAt),
  };
};

async function bind(address: Address, code: string, call: OwnCall) {
  await checkCode(call, address, code);
  await dropCode(call, address);
  await changeUser(call, call.user, { [address.field]: address.value });
  return done();
}

async function unbind(field: Address['field'], call: OwnCall) {
  const { user } = call;
  const other = field === 'tel' ? user.email : user.tel;
  if (!other && !user.passwordHash) {
    throw new Refusal(400, 'lastWayIn');
  }
  await changeUser(call, user, { [field]: null });
  return done();
}

async function requireIdentity(call: OwnCall): Promise<void> {
  if (!(await hasPass(call, 'identity', call.user._id))) {
    throw new Refusal(400, 'identityUnproven');
  }
}

export const accountActions = {
  checkIdChangeEligibility: action({
    who: 'signed-in',
    input: {},
    run: (_, { user, now }) => done(idChange(user, now())),
  }),

  updateUserId: action({
    who: 'signed-in',
    input: { newId: text },
    async run({ newId }, call) {
      const { user, session, now } = call;
      if (!PUBLIC_ID.test(newId)) throw new Refusal(400, 'idMalformed');
      const { canChange, nextChangeDate } = idChange(user, now());
      if (!canChange) {
        throw new Refusal(403, 'idChangedLately', { values: { date: nextChangeDate } });
      }
      await changeUser(call, user, { publicId: newId, idChangedAt: now() });
      await endOtherSessions(call, session);
      await endInAMinute(call, session);
      return done();
    },
  }),

  setPassword: action({
    who: 'signed-in',
    input: { currentPassword: Type.Optional(text), newPassword },
    async run({ currentPassword = '', newPassword }, call) {
      const { user, session } = call;
      if (user.passwordHash && !(await tryOwnPassword(call, currentPassword))) {
        throw new Refusal(400, 'currentPasswordWrong');
      }
      await changeUser(call, user, { passwordHash: await hashPassword(newPassword) });
      await endOtherSessions(call, session);
      return done();
    },
  }),

  resetPassword: action({
    who: 'signed-in',
    input: {
      tel: Type.Optional(text),
      email: Type.Optional(text),
      verificationCode: text,
      newPassword,
    },
    async run({ tel, email, verificationCode, newPassword }, call) {
      const { user, session } = call;
      const address = eitherAddress({ tel, email });
      if (user[address.field] !== address.value) {
        throw new Refusal(400, 'addressNotOwn');
      }
      await checkCode(call, address, verificationCode);
      await dropCode(call, address);
      await changeUser(call, user, { passwordHash: await hashPassword(newPassword) });
      await endOtherSessions(call, session);
      return done();
    },
  }),

  bindPhone: action({
    who: 'signed-in',
    input: { phone: text, verificationCode: text },
    run: ({ phone, verificationCode }, call) => bind(phoneAddress(phone), verificationCode, call),
  }),

  bindEmail: action({
    who: 'signed-in',
    input: { email: text, verificationCode: text },
    run: ({ email, verificationCode }, call) => bind(emailAddress(email), verificationCode, call),
  }),

  unbindPhone: action({ who: 'signed-in', input: {}, run: (_, call) => unbind('tel', call) }),
  unbindEmail: action({ who: 'signed-in', input: {}, run: (_, call) => unbind('email', call) }),

  requestDeleteAccount: action({
    who: 'signed-in',
    input: {},
    async run(_, call) {
      await requireIdentity(call);
      const deleteRequestedAt = call.user.deleteRequestedAt ?? call.now();
      await changeUser(call, call.user, { deleteRequestedAt });
      return done();
    },
  }),

  getDeleteRequestStatus: action({
    who: 'signed-in',
    input: {},
    run(_, { user: { deleteRequestedAt: requestTime }, now }) {
      const daysRemaining = requestTime === null ? 0 : deletionDaysLeft(requestTime, now());
      return done({ data: { hasApplied: requestTime !== null, daysRemaining, requestTime } });
    },
  }),

  confirmDeleteAccount: action({
    who: 'signed-in',
    input: {},
    async run(_, call) {
      const { user, now } = call;
      await requireIdentity(call);
      if (user.deleteRequestedAt === null) throw new Refusal(400, 'deletionNotRequested');
      const daysRemaining = deletionDaysLeft(user.deleteRequestedAt, now());
      if (daysRemaining > 0) {
        throw new Refusal(400, 'deletionTooEarly', { values: { daysRemaining } });
      }
      await deleteUser(call, user);
      return done();
    },
  }),
};
