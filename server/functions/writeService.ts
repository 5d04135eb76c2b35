import type { Selectable } from 'kysely';
import { Type } from 'typebox';
import { done, Refusal } from '../answer';
import { randomHex } from '../accounts/secrets';
import type { Tables, User } from '../database';
import { action } from '../dispatch';
import { ownFile } from '../files/ownFile';
import { removeFile } from '../files/storeFile';
import { holds } from '../textSearch';

/** A symbol drawn by hand, with the name that its writer has now. */
const record = (
  { user: _, image, ...writing }: Selectable<Tables['writings']>,
  { _id, publicId, nickname, avatar }: User,
  origin: string,
) => ({
  ...writing,
  imageUrl: `${origin}/api/files/${image}`,
  userId: _id,
  userInfo: { userId: publicId, nickname, avatar },
});

export const writeService = {
  /** A drawing is kept once: who saves it again, because the answer was lost, only names it anew. */
  saveWriting: action({
    who: 'signed-in',
    input: {
      pinyin: Type.String({ maxLength: 50, pattern: '\\S' }),
      imageUrl: Type.String({ maxLength: 500 }),
    },
    async run({ pinyin, imageUrl }, call) {
      const image = await ownFile(call, 'user-writings', imageUrl);
      const name = { pinyin: pinyin.trim() };
      await call.db
        .insertInto('writings')
        .values({ _id: randomHex(12), user: call.user._id, ...name, image, createTime: call.now() })
        .onConflict((conflict) => conflict.column('image').doUpdateSet(name))
        .execute();
      return done();
    },
  }),

  /** The caller's own, the newest first. */
  getUserWritings: action({
    who: 'signed-in',
    input: {
      page: Type.Integer({ minimum: 0, maximum: 1_000_000 }),
      pageSize: Type.Integer({ minimum: 1, maximum: 100 }),
      searchKeyword: Type.Optional(Type.String({ maxLength: 100 })),
    },
    async run({ page, pageSize, searchKeyword = '' }, { db, user, origin }) {
      let found = db.selectFrom('writings').where('user', '=', user._id);
      const keyword = searchKeyword.trim();
      if (keyword) found = found.where(holds('pinyin', keyword));
      const [writings, { total }] = await Promise.all([
        found
          .selectAll()
          .orderBy('createTime', 'desc')
          .orderBy('_id', 'desc')
          .limit(pageSize)
          .offset(page * pageSize)
          .execute(),
        found.select(({ fn }) => fn.countAll<number>().as('total')).executeTakeFirstOrThrow(),
      ]);
      const data = writings.map((writing) => record(writing, user, origin));
      return done({ data: { data, total } });
    },
  }),

  /** The picture goes with its symbol. Administrators may remove any. */
  deleteWriting: action({
    who: 'signed-in',
    input: { writingId: Type.String({ maxLength: 40 }) },
    async run({ writingId }, call) {
      let chosen = call.db.deleteFrom('writings').where('_id', '=', writingId);
      if (!call.user.isAdmin) chosen = chosen.where('user', '=', call.user._id);
      const removed = await chosen.returning('image').executeTakeFirst();
      if (!removed) throw new Refusal(404, 'notFound');
      await removeFile(call, removed.image);
      return done();
    },
  }),
};
