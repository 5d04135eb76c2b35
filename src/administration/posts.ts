import { t } from '@/i18n';
import { callFunction, type CallResult } from '@/platform/cloud';
import { toast } from '@/runtime';
import { getToken, getUserInfo } from '@/session/user';

/** A user's post for the community. */
export interface CirclePost {
  _id: string;
  userInfo?: { nickname?: string; avatar?: string };
  author_name?: string;
  author_id?: string | number;
  user_id?: string | number;
  create_time?: number | string;
  content?: string;
  images?: readonly { url: string }[];
  /** The script keyboard that the text was typed with. */
  keyboard_type?: string;
  post_info?: { keyboard_type?: string };
  status?: string;
  review_time?: number | string | null;
  review_comment?: string;
}

/** Calls the server's service for posts. Guests are refused here already, without a call. */
export async function callPosts<T>(action: string, data: object): Promise<CallResult<T>> {
  if (!getToken()) {
    return { ok: false, failed: false, code: 401, status: 0, message: t('pleaseLogin') };
  }
  return callFunction<T>('circleService', { action, userId: getUserInfo()?._id, ...data });
}

/**
 * Sends a verdict and shows a message about the outcome; `done` and `failed` are text keys. True if
 * the post is decided on, be it by another reviewer who was first.
 */
export async function reviewPost(
  { _id: postId, status: saw }: CirclePost,
  verdict: { status: 'approved' | 'rejected'; [field: string]: unknown },
  { done, failed }: { done: string; failed: string },
): Promise<boolean> {
  const answer = await callPosts('reviewPost', { postId, saw, ...verdict });
  if (answer.ok) void toast(t(done), { icon: 'success' });
  else void toast(answer.message || t(failed));
  return answer.ok || answer.reason === 'alreadyReviewed';
}

/** The ids of a post's author, by which the post can be found. */
export const authorIds = ({ author_id, user_id }: CirclePost): string[] =>
  [author_id, user_id].filter((id) => id !== undefined).map(String);
