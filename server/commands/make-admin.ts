import { makeAdministrator } from '../accounts/users';
import { openExisting } from '../database';
import { settings } from '../settings';

const [id] = process.argv.slice(2);
try {
  if (!id) throw new Error('npm run make-admin -- <id>');
  const db = openExisting(settings.dataDir, settings.databaseUrl);
  const found = await makeAdministrator(db, id).finally(() => db.destroy());
  if (!found) throw new Error(`There is no account ${id}. Sign in with it once first.`);
  console.log(`${id} is an administrator now.`);
  console.log('A phone that is signed in shows the team’s rooms after "Me" is pulled down.');
} catch (error) {
  console.error((error as Error).message);
  process.exitCode = 1;
}
