/*
 * Adds the posts of a JSON file named on the command line to an existing database, and prints how
 * many were new.
 */
import { addPosts } from './addPosts';
import { openExisting } from '../database';
import { readText } from '../files/contentFile';
import { settings } from '../settings';

const [file] = process.argv.slice(2);
try {
  if (!file) throw new Error('npm run add-posts -- <file.json>');
  const posts: unknown = JSON.parse(await readText(file));
  const db = openExisting(settings.dataDir, settings.databaseUrl);
  // Closes the database after a failure too, before the message is printed.
  const added = await addPosts(db, posts).finally(() => db.destroy());
  console.log(`New posts to review: ${added}.`);
} catch (error) {
  console.error((error as Error).message);
  process.exitCode = 1;
}
