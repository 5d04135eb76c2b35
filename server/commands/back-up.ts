/*
 * Backs up the database and the uploads into the folder named on the command line; on failure it
 * prints the message and exits with 1.
 */
import { backUp } from './backup';
import { settings } from '../settings';

const [folder] = process.argv.slice(2);
const { dataDir, databaseUrl } = settings;
// Other users of this machine mustn't read the backup.
process.umask(0o077);
try {
  if (!folder) throw new Error('npm run backup -- <folder>');
  await backUp(dataDir, folder, databaseUrl);
  console.log(`The database and the uploads of ${dataDir} are in ${folder}.`);
} catch (error) {
  console.error((error as Error).message);
  process.exitCode = 1;
}
