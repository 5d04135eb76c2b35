import { t, type TextKey } from '@/i18n';
import { callFunction, unanswered, type CallsOf } from '@/platform/cloud';
import type { InputOf, RowOf } from '@/platform/functions';
import { toast } from '@/runtime';
import { getToken, getUserInfo } from '@/session/user';

/** A user's post for the community. */
export type CirclePost = RowOf<'circleService', 'getPostsForReview'> & {
  /** Where the keyboard may stand instead. */
  post_info?: { keyboard_type?: string };
};

/** Calls the server's service for posts. Guests are refused here already, without a call. */
export const callPosts: CallsOf<'circleService'> = async (action, data) =>
  getToken()
    ? callFunction('circleService', { userId: getUserInfo()?._id, ...data, action })
    : unanswered({ failed: false, code: 401, message: t('pleaseLogin') });

/**
 * Sends a verdict and shows a message about the outcome; `done` and `failed` are text keys. True if
 * the post is decided on, be it by another reviewer who was first.
 */
export async function reviewPost(
  { _id: postId, status: saw }: CirclePost,
  verdict: Omit<InputOf<'circleService', 'reviewPost'>, 'postId' | 'saw'>,
  { done, failed }: { done: TextKey; failed: TextKey },
): Promise<boolean> {
  const answer = await callPosts('reviewPost', { postId, saw, ...verdict });
  if (answer.ok) void toast(t(done), { icon: 'success' });
  else void toast(answer.message || t(failed));
  return answer.ok || answer.reason === 'alreadyReviewed';
}

/** The ids of a post's author, by which the post can be found. */
export const authorIds = ({ author_id, user_id }: CirclePost): string[] =>
  [author_id, user_id].filter((id) => id !== undefined).map(String);
