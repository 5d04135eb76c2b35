import { Type } from 'typebox';
import { Refusal, done } from '../../answer';
import { emailAddress, phoneAddress } from '../../accounts/addresses';
import { dropCodes } from '../../accounts/codes';
import { requireProof } from '../../accounts/identity';
import { forgetOthers } from '../../accounts/passes';
import { endAllSessions } from '../../accounts/sessions';
import { changeUser, createUser, deleteUser, forApp, isKept } from '../../accounts/users';
import { alone, holds, type User } from '../../database';
import { action, unread, type Call } from '../../dispatch';
import { DAY } from '../../time';
import { reasonText } from '../../reasons';
import { GENDERS, optionalDate, optionalText, visibleName } from './fields';

type AdministratorsCall = Call<'administrator'>;

const ACTIVE_WITHIN = 7 * DAY;

const userId = Type.String({ maxLength: 64 });

/** Proves who asks, where a stolen session mustn't be enough. */
const currentPassword = optionalText(254);

/** An account as the administrators' screens read it. */
const managed = (user: User) => ({
  ...forApp(user),
  gender: Math.max(0, GENDERS.indexOf(user.gender)),
  birthday: user.birthDate,
  isBlacklisted: user.blacklistTime !== null,
  blacklistReason: user.blacklistReason,
  lastLoginTime: user.lastLoginTime,
  updateTime: user.updateTime,
  remark: user.remark,
});

async function named({ db }: AdministratorsCall, _id: string): Promise<User> {
  const found = db.selectFrom('users').selectAll().where('_id', '=', _id).where(isKept);
  const user = await found.executeTakeFirst();
  if (!user) throw new Refusal(400, 'userNotFound');
  return user;
}

async function anotherUser(call: AdministratorsCall, _id: string): Promise<User> {
  if (_id === call.user._id) throw new Refusal(400, 'notOnOneself');
  return named(call, _id);
}

const SEARCHED = {
  phone: ['tel'],
  id: ['publicId', '_id'],
  email: ['email'],
  nickname: ['nickname'],
} as const;

const startOfDay = (time: number): number => new Date(time).setHours(0, 0, 0, 0);

/** An empty field empties the account's; a missing one changes nothing. */
const contacts = ({ tel, email }: { tel?: string; email?: string }): Partial<User> => ({
  ...(tel !== undefined && { tel: tel ? phoneAddress(tel).value : null }),
  ...(email !== undefined && { email: email ? emailAddress(email).value : null }),
});

export const administrationActions = {
  getAllUsers: action({
    who: 'administrator',
    input: {
      page: Type.Optional(Type.Integer({ minimum: 1, maximum: 1_000_000 })),
      pageSize: Type.Optional(Type.Integer({ minimum: 1, maximum: 100 })),
      keyword: optionalText(100),
      searchType: Type.Optional(Type.Enum(['phone', 'id', 'email', 'nickname'])),
      filter: Type.Optional(Type.Enum(['all', 'today', 'active', 'blacklisted'])),
    },
    async run(input, { db, now }) {
      const { page = 1, pageSize = 20, keyword = '', searchType = 'phone', filter } = input;
      let users = db.selectFrom('users').selectAll().where(isKept);
      const searched = keyword.trim();
      if (searched) {
        users = users.where((where) =>
          where.or(SEARCHED[searchType].map((field) => holds(db, field, searched))),
        );
      }
      if (filter === 'today') users = users.where('registerTime', '>=', startOfDay(now()));
      if (filter === 'active') users = users.where('lastLoginTime', '>=', now() - ACTIVE_WITHIN);
      if (filter === 'blacklisted') users = users.where('blacklistTime', 'is not', null);
      const found = await users
        .orderBy('registerTime', 'desc')
        .orderBy('_id')
        .offset((page - 1) * pageSize)
        .limit(pageSize + 1)
        .execute();
      const list = found.slice(0, pageSize).map(managed);
      return done({ data: { list, hasMore: found.length > pageSize } });
    },
  }),

  getUserById: action({
    who: 'administrator',
    input: { userId },
    run: async ({ userId }, call) => done({ data: managed(await named(call, userId)) }),
  }),

  createUser: action({
    who: 'administrator',
    input: {
      userData: Type.Object({
        userId: Type.String({ pattern: '^[A-Za-z0-9_]{3,20}$' }),
        nickname: Type.String({ maxLength: 30 }),
        tel: optionalText(254),
        email: optionalText(254),
        isAdmin: Type.Optional(Type.Boolean()),
        isActive: Type.Optional(Type.Boolean()),
        remark: optionalText(200),
        registerTime: unread,
        updateTime: unread,
      }),
      currentPassword,
    },
    async run({ userData, currentPassword }, call) {
      const { userId: publicId, nickname, tel, email, remark = '' } = userData;
      if (!tel && !email) throw new Refusal(400, 'contactMissing');
      if (userData.isAdmin) await requireProof(call, currentPassword);
      const user = await createUser(call, {
        publicId,
        nickname: visibleName(nickname),
        remark,
        isAdmin: userData.isAdmin ? 1 : 0,
        ...contacts({ tel, email }),
        ...(userData.isActive === false && {
          blacklistReason: reasonText('notActivated'),
          blacklistTime: call.now(),
        }),
      });
      return done({ data: managed(user) });
    },
  }),

  updateUserByAdmin: action({
    who: 'administrator',
    input: {
      userId,
      userData: Type.Object({
        nickname: optionalText(30),
        avatar: optionalText(500),
        gender: Type.Optional(Type.Integer({ minimum: 0, maximum: 2 })),
        birthday: optionalDate,
        tel: optionalText(254),
        email: optionalText(254),
        bio: optionalText(200),
        remark: optionalText(200),
      }),
      currentPassword,
    },
    async run({ userId, userData, currentPassword }, call) {
      const { nickname, gender, birthday, tel, email, ...others } = userData;
      const before = await named(call, userId);
      const addresses = contacts({ tel, email });
      // Administrators change their own addresses in the settings, which ask for a proof.
      const isSame = Object.entries(addresses).every(
        ([field, value]) => value === before[field as keyof User],
      );
      if (before._id === call.user._id && !isSame) throw new Refusal(403, 'notOnOneself');
      const after = { ...before, ...addresses };
      if (!isSame) {
        if (!after.tel && !after.email) throw new Refusal(400, 'contactMissing');
        await requireProof(call, currentPassword);
      }
      const changes = {
        ...others,
        ...addresses,
        // Whoever had the old address may have set the password, too.
        ...(!isSame && { passwordHash: null }),
        ...(nickname !== undefined && { nickname: visibleName(nickname) }),
        ...(gender !== undefined && { gender: GENDERS[gender] }),
        ...(birthday !== undefined && { birthDate: birthday }),
      };
      const user = await alone(call.db, [before._id], async (db) => {
        const within = { ...call, db };
        const changed = await changeUser(within, before, changes);
        if (isSame) return changed;
        // Signs out everybody who got in by the old address or password.
        await endAllSessions(within, changed);
        await forgetOthers(within, changed);
        await dropCodes(within, changed);
        return changed;
      });
      return done({ data: managed(user) });
    },
  }),

  /** The sessions stay, so that the app hears of the ban. */
  addToBlacklist: action({
    who: 'administrator',
    input: { userId, reason: Type.String({ minLength: 1, maxLength: 200 }), currentPassword },
    async run({ userId, reason, currentPassword }, call) {
      const user = await anotherUser(call, userId);
      if (user.isAdmin) await requireProof(call, currentPassword);
      await changeUser(call, user, {
        blacklistReason: reason,
        blacklistTime: call.now(),
        forceLogoutVersion: user.forceLogoutVersion + 1,
      });
      return done();
    },
  }),

  removeFromBlacklist: action({
    who: 'administrator',
    input: { userId },
    async run({ userId }, call) {
      const user = await named(call, userId);
      await alone(call.db, [user._id], async (db) => {
        const within = { ...call, db };
        await changeUser(within, user, { blacklistReason: '', blacklistTime: null });
        await endAllSessions(within, user);
      });
      return done();
    },
  }),

  deleteUser: action({
    who: 'administrator',
    input: { userId, currentPassword },
    async run({ userId, currentPassword }, call) {
      const user = await anotherUser(call, userId);
      await requireProof(call, currentPassword);
      await deleteUser(call, user);
      return done();
    },
  }),
};
