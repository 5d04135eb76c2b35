import { getUserInfo } from '@/session/user';

/** The name under which a user, or one of the team, takes part in conversations. */
export function callerId(): string | undefined {
  const { userId, id, _id } = getUserInfo() ?? {};
  return userId || id || _id;
}
