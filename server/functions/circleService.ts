import { Type } from 'typebox';
import { done, Refusal } from '../answer';
import { isOneOf, type Db } from '../database';
import { action, unread } from '../dispatch';

/** Posts as their reviewers see them, with the names that their authors have now. */
const posts = (db: Db) =>
  db
    .selectFrom('posts')
    .innerJoin('users', 'users._id', 'posts.author')
    .select([
      'posts._id',
      'users._id as user_id',
      'publicId as author_id',
      'nickname as author_name',
      'avatar',
      'content',
      'images',
      'keyboardType as keyboard_type',
      'status',
      'createTime as create_time',
      'reviewTime as review_time',
      'reviewComment as review_comment',
    ]);

type Row = Awaited<ReturnType<ReturnType<typeof posts>['execute']>>[number];

const forApp = ({ avatar, images, ...post }: Row) => ({
  ...post,
  userInfo: { nickname: post.author_name, avatar },
  images: (JSON.parse(images) as string[]).map((url) => ({ url })),
});

const page = {
  page: Type.Integer({ minimum: 1, maximum: 1_000_000 }),
  pageSize: Type.Integer({ minimum: 1, maximum: 100 }),
};
const postId = Type.String({ maxLength: 64 });
const comment = Type.Optional(Type.String({ maxLength: 200 }));

export const circleService = {
  /** The posts that wait for a review, the oldest first. */
  getPostsForReview: action({
    who: 'administrator',
    input: page,
    async run({ page, pageSize }, { db }) {
      const found = await posts(db)
        .where('status', '=', 'pending')
        .orderBy('createTime')
        .orderBy('posts._id')
        .limit(pageSize + 1)
        .offset((page - 1) * pageSize)
        .execute();
      const hasMore = found.length > pageSize;
      return done({ data: { posts: found.slice(0, pageSize).map(forApp), hasMore } });
    },
  }),

  getPostsKeyboardTypes: action({
    who: 'administrator',
    input: { postIds: Type.Array(postId, { maxItems: 1000 }) },
    async run({ postIds }, { db }) {
      const data = await db
        .selectFrom('posts')
        .select(['_id', 'keyboardType as keyboard_type'])
        .where(isOneOf(db, '_id', postIds))
        .execute();
      return done({ data });
    },
  }),

  /** The reviewed posts, the latest review first. */
  getReviewedPosts: action({
    who: 'administrator',
    input: page,
    async run({ page, pageSize }, { db }) {
      const found = await posts(db)
        .where('status', '!=', 'pending')
        .orderBy('reviewTime', 'desc')
        .limit(pageSize)
        .offset((page - 1) * pageSize)
        .execute();
      return done({ data: found.map(forApp) });
    },
  }),

  /**
   * Approves or rejects a post, unless another reviewer has decided since the caller saw its state.
   * Apps that don't send what they `saw` change a decision only with a `reviewComment`, as the
   * history of reviews does.
   */
  reviewPost: action({
    who: 'administrator',
    input: {
      postId,
      status: Type.Enum(['approved', 'rejected']),
      rejectReason: comment,
      reviewComment: comment,
      postAuthorId: unread,
      saw: Type.Optional(Type.Enum(['pending', 'approved', 'rejected'])),
    },
    async run({ postId, status, rejectReason = '', reviewComment, saw }, { db, now }) {
      await db.transaction().execute(async (trx) => {
        const post = await trx
          .selectFrom('posts')
          .select('status')
          .where('_id', '=', postId)
          .executeTakeFirst();
        if (!post) throw new Refusal(404, 'notFound');
        const known = saw ?? (reviewComment === undefined ? 'pending' : post.status);
        if (post.status !== known) throw new Refusal(409, 'alreadyReviewed');
        await trx
          .updateTable('posts')
          .set({ status, reviewComment: reviewComment ?? rejectReason, reviewTime: now() })
          .where('_id', '=', postId)
          .execute();
      });
      return done();
    },
  }),
};
