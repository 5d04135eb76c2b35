import type { Selectable } from 'kysely';
import { Type } from 'typebox';
import { done, Refusal } from '../answer';
import { randomHex } from '../accounts/secrets';
import type { Tables, User } from '../database';
import { action, type Call } from '../dispatch';
import { loadList } from '../files/contentFile';
import { ownFile } from '../files/ownFile';
import { courseFile, levelFile } from '../languages';

interface Unit {
  title: string;
  stages: { nodes: { id: string; title: string; type: string }[] }[];
}

/** A homework as its student and its reviewers see it, with the name that the student has now. */
const record = (
  { user: _, words, image, ...homework }: Selectable<Tables['homework']>,
  { publicId, nickname, avatar }: User,
  origin: string,
) => ({
  ...homework,
  userId: publicId,
  userName: nickname,
  userAvatar: avatar,
  words: JSON.parse(words) as object[],
  imageUrl: `${origin}/api/files/${image}`,
});

/** What a level is called in its course; only one that is passed by handwriting takes any. */
async function titleOf(call: Call<'signed-in'>, language: string, nodeId: string): Promise<string> {
  const units = levelFile(language) ? await loadList<Unit>(call, courseFile(language)) : [];
  for (const { title, stages } of units) {
    const nodes = stages.flatMap((stage) => stage.nodes);
    const node = nodes.find(({ id, type }) => id === nodeId && type === 'homework');
    if (node) return `${title} · ${node.title}`;
  }
  throw new Refusal(404, 'notFound');
}

const nodeId = Type.String({ maxLength: 100 });

export const homeworkService = {
  /** What the caller has handed in for a level, in all languages, the newest first. */
  getUserHomework: action({
    who: 'signed-in',
    input: { nodeId },
    async run({ nodeId }, { db, user, origin }) {
      const list = await db
        .selectFrom('homework')
        .selectAll()
        .where('user', '=', user._id)
        .where('nodeId', '=', nodeId)
        .orderBy('submitTime', 'desc')
        .execute();
      return done({ data: { list: list.map((homework) => record(homework, user, origin)) } });
    },
  }),

  /** One that still waits for its review gives way: the answer to it may have been lost. */
  submitHomework: action({
    who: 'signed-in',
    input: {
      nodeId,
      language: Type.String({ maxLength: 32 }),
      imageUrl: Type.String({ maxLength: 500 }),
      words: Type.Array(Type.Record(Type.String(), Type.Unknown()), { maxItems: 100 }),
    },
    async run({ nodeId, language, imageUrl, words }, call) {
      const { db, user, now } = call;
      const levelTitle = await titleOf(call, language, nodeId);
      const image = await ownFile(call, 'homework', imageUrl);
      const level = { user: user._id, language, nodeId };
      await db.transaction().execute(async (trx) => {
        await trx
          .deleteFrom('homework')
          .where((where) => where.and({ ...level, status: 'pending' }))
          .execute();
        const _id = randomHex(12);
        const content = { levelTitle, image, words: JSON.stringify(words), submitTime: now() };
        await trx
          .insertInto('homework')
          .values({ _id, ...level, ...content })
          .execute();
      });
      return done();
    },
  }),
};
