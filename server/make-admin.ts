/*
 * Gives administrator rights to the account whose id is the first argument; without an id, or
 * without such an account, it exits with code 1.
 */
import { makeAdministrator } from './accounts/users';
import { openDatabase } from './database';
import { settings } from './settings';

const [id] = process.argv.slice(2);
const found =
  !!id && (await makeAdministrator(openDatabase(settings.dataDir, settings.databaseUrl), id));
if (found) {
  console.log(`${id} is an administrator now.`);
} else {
  console.error(
    id ? `There is no account ${id}. Sign in with it once first.` : 'npm run make-admin -- <id>',
  );
  process.exitCode = 1;
}
