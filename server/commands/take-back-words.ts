import { openDatabase } from '../database';
import { settings } from '../settings';
import { latestAdders, takeBackWords } from './takeBackWords';

const [whoOrSince] = process.argv.slice(2);
const db = openDatabase(settings.dataDir, settings.databaseUrl);
try {
  if (whoOrSince) {
    const count = await takeBackWords(db, whoOrSince);
    console.log(`Taken back: ${count}.`);
    if (!count) process.exitCode = 1;
  } else {
    console.log('npm run take-back-words -- <name>, or all since a day: <yyyy-mm-dd>\n');
    for (const { name, latest, count, some } of await latestAdders(db)) {
      // Swedish writes a day as the command takes it.
      const time = new Date(latest).toLocaleString('sv');
      console.log(`${name ?? '(deleted account)'}  ${time}  ${count} added, ${some.join(', ')}`);
    }
  }
} catch (error) {
  console.error((error as Error).message);
  process.exitCode = 1;
} finally {
  await db.destroy();
}
