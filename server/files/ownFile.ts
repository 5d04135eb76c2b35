import { Refusal } from '../answer';
import type { Call } from '../dispatch';

/**
 * The path of an upload that its owner names by its address, whatever he calls this server. What was
 * sent without an account is any guest's.
 */
export async function ownFile(
  { db, user }: Pick<Call, 'db' | 'user'>,
  folder: string,
  address: string,
): Promise<string> {
  const path = address.split('/api/files/')[1] ?? '';
  const owned =
    path.startsWith(`${folder}/`) &&
    (await db
      .selectFrom('files')
      .select('path')
      .where('path', '=', path)
      .where('owner', 'is not distinct from', user?._id ?? null)
      .executeTakeFirst());
  if (!owned) throw new Refusal(400, 'uploadPathBad');
  return path;
}
