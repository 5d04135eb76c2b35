import type { Selectable } from 'kysely';
import { Type, type Static } from 'typebox';
import { Refusal, done } from '../answer';
import { countAttempt, guestLimits } from '../accounts/limits';
import { randomHex, sha256 } from '../accounts/secrets';
import { holds, isOneOf, type Db, type Tables } from '../database';
import { action, unread, type Call } from '../dispatch';
import { ownFile } from '../files/ownFile';
import { groupsOf } from '../groupsOf';
import { InParts } from '../inParts';
import { partsOf } from '../partsOf';
import { DAY } from '../time';

const text = (maxLength: number) => Type.Optional(Type.String({ maxLength }));

/** Lines for the reviewer, with the texts that the app shows of the word or level. */
const known = { content: text(10_000), detailInfo: text(10_000) };

const wordInfo = Type.Object({ word: text(1000), language: text(100), ...known });
const levelInfo = Type.Object({ nodeId: text(100), unitId: text(100), ...known });
type WordInfo = Static<typeof wordInfo>;
type LevelInfo = Static<typeof levelInfo>;

const MOST_IN_A_DAY = 20;

const status = Type.Enum(['pending', 'approved', 'rejected']);

/**
 * The id of feedback that came from a form. It depends on the sender, too, so that nobody can touch
 * another's feedback by naming its form.
 */
const idOf = (formId: string, { user, client }: Pick<Call, 'user' | 'client'>): string =>
  sha256(JSON.stringify([user?._id, client, formId])).slice(0, 24);

interface Sender {
  publicId: string | null;
  nickname: string | null;
  avatar: string | null;
}

/** Feedback as its reviewers see it, with the name that the sender has now. */
function forApp(
  { user, publicId, nickname, avatar, ...row }: Selectable<Tables['feedback']> & Sender,
  origin: string,
) {
  const { wordInfo, levelInfo, images, reviewerName, reviewTime, comment, ...feedback } = row;
  return {
    ...feedback,
    userId: user ?? '',
    userInfo: user ? { _id: user, id: publicId, userId: publicId, nickname, avatar } : {},
    wordInfo: wordInfo ? (JSON.parse(wordInfo) as WordInfo) : null,
    levelInfo: levelInfo ? (JSON.parse(levelInfo) as LevelInfo) : null,
    images: (JSON.parse(images) as string[]).map((path) => `${origin}/api/files/${path}`),
    ...(reviewTime && { reviewInfo: { reviewerName, reviewTime, comment } }),
  };
}

interface Search {
  filterStatus?: Selectable<Tables['feedback']>['status'];
  keyword: string;
  types: string[];
}

/** The latest feedback that is looked for, until there is as much as wanted. */
async function findFeedback(
  db: Db,
  { filterStatus, keyword, types }: Search,
  most: number,
): Promise<string[]> {
  let feedback = db.selectFrom('feedback').select((row) => {
    // With `exists`, PostgreSQL would look through all accounts for each part.
    const isSenderMeant = row
      .selectFrom('users')
      .select(({ or }) =>
        or([holds(db, 'publicId', keyword), holds(db, 'nickname', keyword)]).as('isMeant'),
      )
      .whereRef('users._id', '=', 'feedback.user');
    const isMeant = keyword
      ? row.or([
          holds(db, 'description', keyword),
          ...types.map((type) => row('feedbackType', '=', type)),
          isSenderMeant,
        ])
      : row.lit(true);
    return ['_id', 'createTime', isMeant.as('isMeant')];
  });
  if (filterStatus) feedback = feedback.where('status', '=', filterStatus);
  const found: string[] = [];
  for await (const part of partsOf(feedback, ['createTime', '_id'])) {
    for (const { _id, isMeant } of part) if (isMeant) found.push(_id);
    if (found.length >= most) break;
  }
  return found;
}

async function readSome(db: Db, ids: string[], origin: string) {
  const rows = await db
    .selectFrom('feedback')
    .leftJoin('users', 'users._id', 'feedback.user')
    .selectAll('feedback')
    .select(['users.publicId', 'users.nickname', 'users.avatar'])
    .where(isOneOf(db, 'feedback._id', ids))
    .orderBy('createTime', 'desc')
    .orderBy('feedback._id', 'desc')
    .execute();
  return rows.map((row) => forApp(row, origin));
}

async function* readAll(db: Db, ids: string[], origin: string) {
  for await (const some of groupsOf(ids, 100)) yield await readSome(db, some, origin);
}

export const feedbackService = {
  submitFeedback: action({
    who: 'everyone',
    input: {
      /** Names the form; the same one is sent again when its answer got lost. */
      formId: text(64),
      feedback: Type.Object({
        feedbackType: Type.String({ minLength: 1, maxLength: 32 }),
        sourcePage: text(100),
        description: Type.String({ pattern: '\\S', maxLength: 1000 }),
        language: text(32),
        wordInfo: Type.Optional(wordInfo),
        levelInfo: Type.Optional(levelInfo),
        images: Type.Optional(Type.Array(Type.String({ maxLength: 500 }), { maxItems: 3 })),
      }),
    },
    async run({ formId, feedback }, call) {
      const { db, user, now } = call;
      const {
        sourcePage = '',
        language = '',
        wordInfo,
        levelInfo,
        images = [],
        ...rest
      } = feedback;
      const paths = await Promise.all(images.map((image) => ownFile(call, 'feedback', image)));
      const limits = user
        ? [{ key: `feedback ${user._id}`, most: MOST_IN_A_DAY, within: DAY }]
        : guestLimits('feedback', call, MOST_IN_A_DAY);
      await countAttempt(call, limits);
      const row = {
        ...rest,
        user: user?._id ?? null,
        sourcePage,
        language,
        wordInfo: wordInfo ? JSON.stringify(wordInfo) : null,
        levelInfo: levelInfo ? JSON.stringify(levelInfo) : null,
        images: JSON.stringify(paths),
        createTime: now(),
      };
      const _id = formId ? idOf(formId, call) : randomHex(12);
      // The text may have been changed before it was sent again: the latest one counts.
      const kept = await db
        .insertInto('feedback')
        .values({ ...row, _id })
        .onConflict((conflict) =>
          conflict.column('_id').doUpdateSet(row).where('feedback.status', '=', 'pending'),
        )
        .returning('_id')
        .executeTakeFirst();
      if (kept) return done();
      // The first one is reviewed already, and stays as it is: another text comes beside it.
      const reviewed = await db
        .selectFrom('feedback')
        .select('description')
        .where('_id', '=', _id)
        .executeTakeFirst();
      if (reviewed?.description !== rest.description) {
        await db
          .insertInto('feedback')
          .values({ ...row, _id: randomHex(12) })
          .execute();
      }
      return done();
    },
  }),

  /** The feedback of one status or of all, the newest first; only one page if `page` is given. */
  getFeedbackList: action({
    who: 'administrator',
    input: {
      filterStatus: Type.Optional(status),
      page: Type.Optional(Type.Integer({ minimum: 1, maximum: 1_000_000 })),
      pageSize: Type.Optional(Type.Integer({ minimum: 1, maximum: 100 })),
      keyword: text(100),
      /** The types whose names hold the keyword, in the reviewer's language. */
      types: Type.Optional(Type.Array(Type.String({ maxLength: 32 }), { maxItems: 10 })),
    },
    async run({ filterStatus, page, pageSize = 20, keyword = '', types = [] }, { db, origin }) {
      const most = page ? page * pageSize : Infinity;
      const found = await findFeedback(db, { filterStatus, keyword: keyword.trim(), types }, most);
      if (!page) return done({ data: new InParts(readAll(db, found, origin)) });
      return done({ data: await readSome(db, found.slice(most - pageSize, most), origin) });
    },
  }),

  /**
   * Reviews feedback once: the first verdict holds. Rejected feedback of a guest loses its pictures,
   * whose files are then removed: no guest could ever delete them.
   */
  reviewFeedback: action({
    who: 'administrator',
    input: {
      feedbackId: Type.String({ maxLength: 64 }),
      status: Type.Enum(['approved', 'rejected']),
      comment: text(200),
      reviewerId: unread,
      reviewerName: unread,
    },
    async run({ feedbackId, status, comment = '' }, { db, user, now }) {
      await db.transaction().execute(async (trx) => {
        const feedback = await trx
          .selectFrom('feedback')
          .select(['status', 'user'])
          .where('_id', '=', feedbackId)
          .executeTakeFirst();
        if (!feedback) throw new Refusal(404, 'notFound');
        if (feedback.status !== 'pending') throw new Refusal(409, 'alreadyReviewed');
        const isDropped = status === 'rejected' && !feedback.user;
        await trx
          .updateTable('feedback')
          .set({ status, comment, reviewerName: user.nickname, reviewTime: now() })
          .$if(isDropped, (query) => query.set({ images: '[]' }))
          .where('_id', '=', feedbackId)
          .execute();
      });
      return done();
    },
  }),
};
