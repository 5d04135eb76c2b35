import { Type } from 'typebox';
import { Refusal, done } from '../../answer';
import { requireProof } from '../../accounts/identity';
import { isKnownNetwork } from '../../accounts/passes';
import { changePassword, refuseCommon, tryOwnPassword } from '../../accounts/passwords';
import { PUBLIC_ID, changeUser, findUser, forApp } from '../../accounts/users';
import { refuseSensitive } from '../../accounts/words';
import type { User } from '../../database';
import { action, type Call } from '../../dispatch';
import { isStudyLanguage } from '../../languages';
import { HOUR } from '../../time';
import { GENDERS, newPassword, optionalDate, optionalText, visibleName } from './fields';

type OwnCall = Call<'signed-in'>;

const LONGEST_NICKNAME = 20;

/** The registration wizard may choose the public id once; later there is an action for it. */
function firstId(user: User, wished?: string): Partial<User> {
  if (!wished || wished === user.publicId || user.idChangedAt !== null) return {};
  if (!PUBLIC_ID.test(wished)) throw new Refusal(400, 'idMalformed');
  return { publicId: wished };
}

/** Asks for a proof, save in an account's first hour, when its registration wizard may be open. */
async function requireOwner(call: OwnCall, password?: string): Promise<void> {
  const isNew = call.now() - call.user.registerTime < HOUR;
  if (!isNew || !(await isKnownNetwork(call, call.user))) await requireProof(call, password);
}

/**
 * Whether a password is the account's first. The same one may come again, when the answer to the first
 * save was lost.
 */
async function isFirstPassword(
  call: OwnCall,
  password?: string,
  wished?: string,
): Promise<boolean> {
  if (!password) return false;
  if (!call.user.passwordHash) {
    refuseCommon(password, call.user.publicId, wished);
    await requireOwner(call);
    return true;
  }
  if (await tryOwnPassword(call, password)) return false;
  throw new Refusal(400, 'passwordAlreadySet');
}

const differsFrom =
  (user: User) =>
  ([name, value]: [string, unknown]): boolean =>
    value !== undefined && value !== user[name as keyof User];

export const profileActions = {
  checkSensitiveWords: action({
    who: 'signed-in',
    input: { text: Type.String({ maxLength: 2000 }), field: optionalText(32) },
    run({ text, field = '' }) {
      refuseSensitive(text, field);
      return done();
    },
  }),

  checkIdAvailability: action({
    who: 'signed-in',
    input: { newId: Type.String({ maxLength: 64 }) },
    async run({ newId }, { db, user }) {
      const holder = await findUser(db, newId);
      return done({ available: PUBLIC_ID.test(newId) && (!holder || holder._id === user._id) });
    },
  }),

  updateProfile: action({
    who: 'signed-in',
    input: {
      userData: Type.Object({
        nickname: optionalText(30),
        gender: Type.Optional(Type.Enum(GENDERS)),
        birthDate: optionalDate,
        bio: optionalText(200),
        languagePreference: optionalText(32),
        userId: optionalText(64),
        password: Type.Optional(newPassword),
      }),
    },
    async run({ userData }, call) {
      const { user, now } = call;
      const { userId, password, ...fields } = userData;
      if (fields.nickname !== undefined) fields.nickname = visibleName(fields.nickname);
      // An administrator may have given a longer nickname, which the user can keep.
      const length = [...(fields.nickname ?? '')].length;
      if (fields.nickname !== user.nickname && length > LONGEST_NICKNAME) {
        throw new Refusal(400, 'badInput', { values: { field: 'nickname' } });
      }
      refuseSensitive(fields.nickname ?? '', 'nickname');
      refuseSensitive(fields.bio ?? '', 'bio');
      if (fields.languagePreference && !isStudyLanguage(fields.languagePreference)) {
        throw new Refusal(400, 'unknownLanguage');
      }

      const id = firstId(user, userId);
      const isFirst = await isFirstPassword(call, password, id.publicId);
      // `isFirstPassword()` has asked for a proof where the password is the first one.
      if (id.publicId && !isFirst) await requireOwner(call, password);
      const changes: Partial<User> = {
        ...Object.fromEntries(Object.entries({ ...fields, ...id }).filter(differsFrom(user))),
        ...(id.publicId && { idChangedAt: now() }),
      };
      if (isFirst && password) {
        const { user: changed, token } = await changePassword(call, password, changes);
        return done({ data: forApp(changed), noChanges: false, token });
      }
      const noChanges = Object.keys(changes).length === 0;
      const saved = noChanges ? user : await changeUser(call, user, changes);
      return done({ data: forApp(saved), noChanges, token: undefined });
    },
  }),

  updateLastCompletedLevel: action({
    who: 'signed-in',
    input: {
      unitIndex: Type.Optional(Type.Number()),
      levelId: optionalText(100),
      unitComplete: Type.Optional(Type.Boolean()),
    },
    async run(level, call) {
      await changeUser(call, call.user, { lastLevel: JSON.stringify(level) });
      return done();
    },
  }),
};
