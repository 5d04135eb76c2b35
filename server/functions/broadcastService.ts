import { Type } from 'typebox';
import { randomHex } from '../accounts/secrets';
import { done, Refusal } from '../answer';
import { action } from '../dispatch';
import { loadList } from '../files/contentFile';

/** Lines of the content store that greet until an administrator writes the first notice. */
const WELCOME = 'cloud/notices.json';

export const broadcastService = {
  /** The notices of the home screen, pinned ones first, then the latest. */
  getMessages: action({
    who: 'everyone',
    input: { limit: Type.Optional(Type.Integer({ minimum: 1, maximum: 100 })) },
    async run({ limit = 10 }, call) {
      const notices = await call.db
        .selectFrom('notices')
        .select(['content as text', 'color'])
        .orderBy('sort', 'desc')
        .orderBy('created_at', 'desc')
        .limit(limit)
        .execute();
      const data = notices.length ? notices : (await loadList(call, WELCOME)).slice(0, limit);
      return done({ data });
    },
  }),

  getAllMessages: action({
    who: 'administrator',
    input: {},
    async run(_, { db }) {
      const data = await db
        .selectFrom('notices')
        .selectAll()
        .orderBy('sort', 'desc')
        .orderBy('created_at', 'desc')
        .execute();
      return done({ data });
    },
  }),

  /** An equal notice is the same, sent again because the answer was lost: it only gets a new time. */
  addMessage: action({
    who: 'administrator',
    input: {
      content: Type.String({ maxLength: 200, pattern: '\\S' }),
      /** 1 keeps it at the top. */
      sort: Type.Integer({ minimum: 0, maximum: 1 }),
      color: Type.String({ pattern: '^#[0-9a-f]{6}$' }),
    },
    async run({ content, sort, color }, { db, now }) {
      const notice = { content: content.trim(), sort, color };
      const created_at = now();
      const { numUpdatedRows } = await db
        .updateTable('notices')
        .set({ created_at })
        .where((where) => where.and(notice))
        .executeTakeFirstOrThrow();
      if (!numUpdatedRows) {
        await db
          .insertInto('notices')
          .values({ _id: randomHex(12), ...notice, created_at })
          .execute();
      }
      return done();
    },
  }),

  deleteMessage: action({
    who: 'administrator',
    input: { id: Type.String({ maxLength: 40 }) },
    async run({ id }, { db }) {
      const { numDeletedRows } = await db
        .deleteFrom('notices')
        .where('_id', '=', id)
        .executeTakeFirstOrThrow();
      if (!numDeletedRows) throw new Refusal(404, 'notFound');
      return done();
    },
  }),
};
