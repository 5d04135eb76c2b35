import { Type, type Static } from 'typebox';
import { Value } from 'typebox/value';
import { findUser } from '../accounts/users';
import type { Db } from '../database';

const Posts = Type.Array(
  Type.Object({
    _id: Type.String({ minLength: 1, maxLength: 64 }),
    /** The id that the author's profile shows. */
    author: Type.String(),
    content: Type.String(),
    /** Addresses of pictures. */
    images: Type.Optional(Type.Array(Type.String({ pattern: '^(https?:/)?/' }))),
    keyboard_type: Type.Optional(Type.String()),
    /** Milliseconds; now when it is missing. */
    create_time: Type.Optional(Type.Integer()),
  }),
);

/** Lays posts before the reviewers, all or none; those that are there already stay as they are. */
export async function addPosts(db: Db, posts: unknown): Promise<number> {
  const [error] = Value.Errors(Posts, posts);
  if (error) throw new Error(`${error.instancePath || 'The file'} ${error.message}`);
  return db.transaction().execute(async (trx) => {
    let added = 0;
    for (const post of posts as Static<typeof Posts>) {
      const author = await findUser(trx, post.author);
      if (!author) throw new Error(`There is no account ${post.author}.`);
      const { numInsertedOrUpdatedRows } = await trx
        .insertInto('posts')
        .values({
          _id: post._id,
          author: author._id,
          content: post.content,
          images: JSON.stringify(post.images ?? []),
          keyboardType: post.keyboard_type ?? '',
          createTime: post.create_time ?? Date.now(),
        })
        .onConflict((conflict) => conflict.doNothing())
        .executeTakeFirstOrThrow();
      added += Number(numInsertedOrUpdatedRows);
    }
    return added;
  });
}
