import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { Type } from 'typebox';
import { done } from '../answer';
import { action } from '../dispatch';

/** Lines of the content store that greet until an administrator writes the first notice. */
async function welcomeLines(contentDir: string): Promise<unknown[]> {
  const text = await readFile(join(contentDir, 'cloud/notices.json'), 'utf8').catch(() => '[]');
  return JSON.parse(text) as unknown[];
}

export const broadcastService = {
  /** The notices of the home screen, pinned ones first, then the latest. */
  getMessages: action({
    who: 'everyone',
    input: { limit: Type.Optional(Type.Integer({ minimum: 1, maximum: 100 })) },
    async run({ limit = 10 }, { db, contentDir }) {
      const notices = await db
        .selectFrom('notices')
        .select(['content as text', 'color'])
        .orderBy('sort', 'desc')
        .orderBy('created_at', 'desc')
        .limit(limit)
        .execute();
      const data = notices.length ? notices : (await welcomeLines(contentDir)).slice(0, limit);
      return done({ data });
    },
  }),
};
