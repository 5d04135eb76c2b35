/*
 * Keeps the symbols that users draw by hand: it stores them, lists them a page at a time and
 * deletes them. Each action declares who may call it and what input it takes, and its `run` works
 * on the `writings` table through the call's database. Both lists of symbols go through
 * `writingsOf`, which shapes each row with `forApp`; the list of users comes from `listMakers`
 * instead. A row refers to its picture by `image`, so saving passes the address through `ownFile`
 * before it writes the row.
 */
import type { Selectable } from 'kysely';
import { Type } from 'typebox';
import { done, Refusal } from '../answer';
import { randomHex } from '../accounts/secrets';
import { findUser } from '../accounts/users';
import { countOf } from '../countOf';
import { alone, isOneOf, type Tables, type User } from '../database';
import { action, type Call } from '../dispatch';
import { ownFile } from '../files/ownFile';
import { removeFile } from '../files/storeFile';
import { listMakers } from '../makers';
import { findNewest } from '../textSearch';

/** Symbols of a user; nobody draws so many. */
const MOST = 10_000;

/** A symbol drawn by hand, with the name that its writer has now. */
const forApp = (
  { user: _, image, ...writing }: Selectable<Tables['writings']>,
  { _id, publicId, nickname, avatar }: User,
  origin: string,
) => ({
  ...writing,
  imageUrl: `${origin}/api/files/${image}`,
  userId: _id,
  userInfo: { userId: publicId, nickname, avatar },
});

/**
 * Pages count from 0: page 2 with a size of 20 starts at row 40. The bounds keep `page * pageSize`
 * at 100 million or less.
 */
const pages = {
  page: Type.Integer({ minimum: 0, maximum: 1_000_000 }),
  pageSize: Type.Integer({ minimum: 1, maximum: 100 }),
  searchKeyword: Type.Optional(Type.String({ maxLength: 100 })),
};

type Page = { page: number; pageSize: number; searchKeyword?: string };

/** A user's symbols, the newest first; a keyword finds their names. */
async function writingsOf(
  writer: User,
  { page, pageSize, searchKeyword = '' }: Page,
  call: Pick<Call<'everyone'>, 'db' | 'origin' | 'contentDir'>,
) {
  const { db, origin } = call;
  const own = db.selectFrom('writings').where('user', '=', writer._id);
  const keyword = searchKeyword.trim();
  // The search gets only ids, times and names; whole rows are read later, for a single page.
  const texts = own.select(['_id', 'createTime', 'pinyin']);
  // Without a keyword `found` is an empty string, with one a list of ids. An empty list still
  // counts as true, so a search without hits has a total of 0 and doesn't fall back to all
  // symbols.
  const found = keyword && (await findNewest(call, texts, ({ pinyin }) => [pinyin], keyword));
  const start = page * pageSize;
  const shown = found
    ? own.where(isOneOf(db, '_id', found.slice(start, start + pageSize)))
    : own.limit(pageSize).offset(start);
  // Rows chosen by their ids come in no certain order, so they are sorted here too. `_id` settles
  // equal times, which would otherwise let rows change places between pages.
  const [writings, total] = await Promise.all([
    shown.selectAll().orderBy('createTime', 'desc').orderBy('_id', 'desc').execute(),
    found ? found.length : countOf(own),
  ]);
  return { data: writings.map((writing) => forApp(writing, writer, origin)), total };
}

export const writeService = {
  /** Stores a drawing once. Saved again, because the answer was lost, it only gets its new name. */
  saveWriting: action({
    who: 'signed-in',
    input: {
      pinyin: Type.String({ maxLength: 50, pattern: '\\S' }),
      imageUrl: Type.String({ maxLength: 500 }),
    },
    async run({ pinyin, imageUrl }, call) {
      const image = await ownFile(call, 'user-writings', imageUrl);
      const name = { pinyin: pinyin.trim() };
      const user = call.user._id;
      // Count and insert stay together under a name with the user's id. Apart, two saves at 9,999
      // symbols could both pass the count and end at 10,001.
      await alone(call.db, [`writings ${user}`], async (trx) => {
        const own = trx.selectFrom('writings').where('user', '=', user);
        if ((await countOf(own)) >= MOST) throw new Refusal(413, 'tooLarge');
        await trx
          .insertInto('writings')
          .values({ _id: randomHex(12), user, ...name, image, createTime: call.now() })
          .onConflict((conflict) => conflict.column('image').doUpdateSet(name))
          .execute();
      });
      return done();
    },
  }),

  /** The caller's own symbols. */
  getUserWritings: action({
    who: 'signed-in',
    input: pages,
    run: async (input, call) => done({ data: await writingsOf(call.user, input, call) }),
  }),

  getAllUserWritings: action({
    who: 'administrator',
    input: { userId: Type.String({ maxLength: 64 }), ...pages },
    async run({ userId, ...input }, call) {
      const writer = await findUser(call.db, userId);
      if (!writer) throw new Refusal(404, 'userNotFound');
      return done({ data: await writingsOf(writer, input, call) });
    },
  }),

  /** The users who have drawn symbols, and how many, the latest first. */
  getUsersWithWritings: action({
    who: 'administrator',
    input: pages,
    async run({ page, pageSize, searchKeyword = '' }, { db }) {
      const { list, total } = await listMakers(db, 'writings', {
        keyword: searchKeyword.trim(),
        start: page * pageSize,
        count: pageSize,
      });
      const data = list.map(({ userId, nickname, total: totalWritings, latest }) => ({
        userId,
        totalWritings,
        lastWritingTime: latest,
        userInfo: { userId, nickname },
      }));
      return done({ data: { data, total } });
    },
  }),

  /** Deletes a symbol with its picture. Administrators may delete anybody's. */
  deleteWriting: action({
    who: 'signed-in',
    input: { writingId: Type.String({ maxLength: 40 }) },
    async run({ writingId }, call) {
      // The owner is a condition of the deletion itself, so nothing can change between a check and
      // the act. Somebody else's symbol gives the same 404 as one that doesn't exist.
      let chosen = call.db.deleteFrom('writings').where('_id', '=', writingId);
      if (!call.user.isAdmin) chosen = chosen.where('user', '=', call.user._id);
      const removed = await chosen.returning('image').executeTakeFirst();
      if (!removed) throw new Refusal(404, 'notFound');
      // The row goes first: if removing the file fails, a file is left over, but no symbol is
      // listed without its picture.
      await removeFile(call, removed.image);
      return done();
    },
  }),
};
