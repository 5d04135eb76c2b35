import { makeAdministrator } from '../accounts/users';
import { openDatabase } from '../database';
import { settings } from '../settings';

const [id] = process.argv.slice(2);
const db = openDatabase(settings.dataDir, settings.databaseUrl);
const found = !!id && (await makeAdministrator(db, id));
await db.destroy();
if (found) {
  console.log(`${id} is an administrator now.`);
} else {
  console.error(
    id ? `There is no account ${id}. Sign in with it once first.` : 'npm run make-admin -- <id>',
  );
  process.exitCode = 1;
}
