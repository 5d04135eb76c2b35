import { Type } from 'typebox';
import { done } from '../answer';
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
};
