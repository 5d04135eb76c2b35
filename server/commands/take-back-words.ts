import { openExisting, type Db } from '../database';
import { settings } from '../settings';
import { latestAdders, takeBackWords } from './takeBackWords';

const [whoOrSince] = process.argv.slice(2);

async function takeBack(db: Db, from: string): Promise<void> {
  const count = await takeBackWords(db, from);
  console.log(`Taken back: ${count}.`);
  if (!count) process.exitCode = 1;
}

async function list(db: Db): Promise<void> {
  console.log('npm run take-back-words -- <name>, or all since a day: <yyyy-mm-dd>\n');
  for (const { name, latest, count, some } of await latestAdders(db)) {
    // Swedish writes a day as the command takes it.
    const time = new Date(latest).toLocaleString('sv');
    console.log(`${name ?? '(deleted account)'}  ${time}  ${count} added, ${some.join(', ')}`);
  }
}

try {
  const db = openExisting(settings.dataDir, settings.databaseUrl);
  await (whoOrSince ? takeBack(db, whoOrSince) : list(db)).finally(() => db.destroy());
} catch (error) {
  console.error((error as Error).message);
  process.exitCode = 1;
}
