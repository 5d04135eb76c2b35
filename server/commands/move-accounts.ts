import { moveAccounts } from './moveAccounts';
import { settings } from '../settings';

const { dataDir, databaseUrl } = settings;
try {
  if (!databaseUrl) throw new Error('TARMELO_DATABASE_URL=postgres://… npm run move-accounts');
  const counts = await moveAccounts(dataDir, databaseUrl);
  for (const [table, count] of counts) console.log(`${table}: ${count}`);
  console.log('All has arrived. From now on, start the server with this TARMELO_DATABASE_URL.');
} catch (error) {
  console.error((error as Error).message);
  process.exitCode = 1;
}
