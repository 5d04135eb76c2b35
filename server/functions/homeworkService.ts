/*
 * Takes homework from a student's submission to an administrator's verdict, with the `homework`
 * table as the shared state. A submission is checked against the course file, then stored with
 * copies of the level's title and of the words, so the lists can be built without reading the
 * course again. The verdict moves a row out of `pending`, and an approval also writes to
 * `passedLevels` in the same transaction. Students and administrators get rows in one shape, which
 * `forApp` builds from the row and its student's account.
 */
import type { Selectable } from 'kysely';
import { Type } from 'typebox';
import { done, Refusal } from '../answer';
import { randomHex } from '../accounts/secrets';
import { alone, type Tables, type User } from '../database';
import { action, type Call } from '../dispatch';
import { loadList } from '../files/contentFile';
import { ownFile } from '../files/ownFile';
import { courseFile, levelFile } from '../languages';

/** A word as the app has sent it; older apps send less. */
interface Copied {
  hanzi?: string;
  pinyin?: string;
  translation?: string;
  /**
   * Further fields come back as they were sent, because `submitHomework` takes records with any
   * keys and stores them as JSON.
   */
  [field: string]: unknown;
}

interface Unit {
  title: string;
  stages: { nodes: { id: string; title: string; type: string }[] }[];
}

/** A homework as its student and its reviewers see it, with the name that the student has now. */
const forApp = (
  { user: _, words, image, ...homework }: Selectable<Tables['homework']>,
  { publicId, nickname, avatar }: User,
  origin: string,
) => ({
  ...homework,
  userId: publicId,
  userName: nickname,
  userAvatar: avatar,
  words: JSON.parse(words) as Copied[],
  imageUrl: `${origin}/api/files/${image}`,
});

/** A level's title in its course. Refuses levels that aren't passed by handwriting. */
async function titleOf(call: Call<'signed-in'>, language: string, nodeId: string): Promise<string> {
  // A language without a level file yields no units, so it ends in the same refusal as an unknown
  // level.
  const units = levelFile(language) ? await loadList<Unit>(call, courseFile(language)) : [];
  for (const { title, stages } of units) {
    const nodes = stages.flatMap((stage) => stage.nodes);
    // The type is compared too, so the id of another kind of level finds nothing here.
    const node = nodes.find(({ id, type }) => id === nodeId && type === 'homework');
    if (node) return `${title} · ${node.title}`;
  }
  throw new Refusal(404, 'notFound');
}

const nodeId = Type.String({ maxLength: 100 });

export const homeworkService = {
  /** The caller's homework for a level, in all languages, the newest first. */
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
      return done({ data: { list: list.map((homework) => forApp(homework, user, origin)) } });
    },
  }),

  /** The levels whose homework by the caller waits for its review. */
  getWaitingHomework: action({
    who: 'signed-in',
    input: {},
    async run(_, { db, user }) {
      const list = await db
        .selectFrom('homework')
        .select(['language', 'nodeId'])
        .where('user', '=', user._id)
        .where('status', '=', 'pending')
        .execute();
      return done({ data: { list } });
    },
  }),

  /** Replaces earlier homework that still waits for review: it may be the same, sent again. */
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
      // The title and the picture are settled before anything is deleted: if either step throws,
      // the earlier homework stays as it was.
      const levelTitle = await titleOf(call, language, nodeId);
      const image = await ownFile(call, 'homework', imageUrl);
      const level = { user: user._id, language, nodeId };
      await alone(db, [`homework ${user._id}`], async (trx) => {
        // Only pending rows for this very level and language go. Approved and rejected ones stay,
        // so a student can have several rows for one level.
        await trx
          .deleteFrom('homework')
          .where((where) => where.and({ ...level, status: 'pending' }))
          .execute();
        // Each submission gets a new id, so a reviewer's list loaded earlier may name a row that
        // is gone; `auditHomework` answers that with `homeworkReplaced`.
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

  /** All students' homework, the newest first; with the filter `pending`, the oldest first. */
  getHomeworkList: action({
    who: 'administrator',
    input: {
      filter: Type.Enum(['pending', 'approved', 'rejected', 'all']),
      page: Type.Integer({ minimum: 1, maximum: 1_000_000 }),
      pageSize: Type.Integer({ minimum: 1, maximum: 100 }),
    },
    async run({ filter, page, pageSize }, { db, origin }) {
      const direction = filter === 'pending' ? 'asc' : 'desc';
      let found = db.selectFrom('homework').selectAll();
      if (filter !== 'all') found = found.where('status', '=', filter);
      // The `_id` settles the order of rows with equal times; without it, such a row could show up
      // on two pages or on none. Page 3 with 20 to a page skips (3 - 1) * 20 = 40 rows.
      const homework = await found
        .orderBy('submitTime', direction)
        .orderBy('_id', direction)
        .limit(pageSize)
        .offset((page - 1) * pageSize)
        .execute();
      const ids = [...new Set(homework.map(({ user }) => user))];
      // An empty page skips the query, since PostgreSQL rejects an empty `in ()` list.
      const students = ids.length
        ? await db.selectFrom('users').selectAll().where('_id', 'in', ids).execute()
        : [];
      // Homework whose student isn't found is left out, so a page can hold fewer than `pageSize`
      // entries without being the last.
      const list = homework.flatMap((one) => {
        const student = students.find(({ _id }) => _id === one.user);
        return student ? [forApp(one, student, origin)] : [];
      });
      return done({ data: { list } });
    },
  }),

  getHomeworkStatistics: action({
    who: 'administrator',
    input: {},
    async run(_, { db }) {
      const counts = await db
        .selectFrom('homework')
        .select(({ fn }) => ['status', fn.countAll<number>().as('count')])
        .groupBy('status')
        .execute();
      // Grouping returns no row for a status that has no homework, hence the zeros. With 3 pending
      // and 5 approved, the result is 3, 5, 0 and 8 for all.
      const data = { pending: 0, approved: 0, rejected: 0, all: 0 };
      for (const { status, count } of counts) {
        data[status] = count;
        data.all += count;
      }
      return done({ data });
    },
  }),

  /** The first verdict holds; an approval passes the student's level as well. */
  auditHomework: action({
    who: 'administrator',
    input: {
      homeworkId: Type.String({ maxLength: 40 }),
      status: Type.Enum(['approved', 'rejected']),
      comment: Type.Optional(Type.String({ maxLength: 200 })),
    },
    async run({ homeworkId, status, comment = '' }, { db, now }) {
      const auditTime = now();
      await db.transaction().execute(async (trx) => {
        const homework = await trx
          .selectFrom('homework')
          .select(['user', 'language', 'nodeId', 'status'])
          .where('_id', '=', homeworkId)
          .executeTakeFirst();
        if (!homework) throw new Refusal(404, 'homeworkReplaced');
        if (homework.status !== 'pending') throw new Refusal(409, 'alreadyReviewed');
        await trx
          .updateTable('homework')
          .set({ status, auditComment: comment, auditTime })
          .where('_id', '=', homeworkId)
          .execute();
        // This leaves only the callback, so the transaction still commits the rejection; throwing
        // here would undo it.
        if (status !== 'approved') return;
        const { user, language, nodeId: level } = homework;
        // The level may be passed already, for instance through earlier approved homework. The
        // existing row then keeps its time, and the approval goes through without an error.
        await trx
          .insertInto('passedLevels')
          .values({ user, language, level, time: auditTime })
          .onConflict((conflict) => conflict.doNothing())
          .execute();
      });
      return done();
    },
  }),
};
