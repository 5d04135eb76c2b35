import { Refusal } from '../answer';
import type { Call } from '../dispatch';

/**
 * The path of the caller's own upload, which he names by its address, under any name of this
 * server. Uploads without an account can be named by any guest.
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
