import { sql } from 'kysely';
import { createHash } from 'node:crypto';
import { Type } from 'typebox';
import { done, Refusal } from '../answer';
import { countAttempt } from '../accounts/limits';
import { action, type Call } from '../dispatch';
import { endOf } from '../files/folders';
import { isStored, removeFile, storeFile } from '../files/storeFile';
import { tellFailure } from '../firstThisHour';
import { HOUR } from '../time';
import { inTurns } from '../turns';

/** In characters; several times as long as the longest example of a word. */
export const LONGEST_SPOKEN = 200;
/** Spoken texts are kept, up to so many bytes. */
const MOST_KEPT = 200_000_000;

/** Two texts are spoken at a time on this machine. */
const turn = inTurns(2);

async function speak(call: Call, language: string, text: string): Promise<Buffer> {
  const clip = await call.speaker(language, text).catch((error: Error) => {
    tellFailure('The speech service', error);
    throw new Refusal(503, 'speechFailed');
  });
  if (!clip) throw new Refusal(404, 'noVoice');
  return clip;
}

/** Removes the oldest clips, and before them those from the future: the clock was ahead then. */
async function removeOldest(call: Call): Promise<void> {
  const fromLatest = sql`time > ${call.now()}, time desc, path`;
  const clips = call.db
    .selectFrom('files')
    .select(['path', sql<number>`sum(size) over (order by ${fromLatest})`.as('withNewer')])
    .where('path', '>', 'speech/')
    .where('path', '<', endOf('speech'));
  const oldest = await call.db
    .selectFrom(clips.as('clips'))
    .select('path')
    .where('withNewer', '>', MOST_KEPT)
    .execute();
  for (const { path } of oldest) await removeFile(call, path);
}

async function clipOf(call: Call, language: string, text: string): Promise<string> {
  const name = createHash('sha256').update(`${language} ${text}`).digest('hex').slice(0, 32);
  const path = `speech/${name}.wav`;
  if (await isStored(call, path)) return path;

  const caller = call.user?._id ?? call.ip;
  await countAttempt(call, [{ key: `speech ${caller}`, most: 300, within: HOUR }]);
  return turn(caller, async () => {
    // The call before this one may have asked for the same text.
    if (await isStored(call, path)) return path;
    const clip = await speak(call, language, text);
    await storeFile(call, [clip], null, () => ({ path, type: 'audio/wav' }));
    await removeOldest(call);
    return path;
  });
}

/** The address at which a text can be heard. */
export const addressOf = async (call: Call, language: string, text: string): Promise<string> =>
  `${call.origin}/api/files/${await clipOf(call, language, text)}`;

const speaks = (language: string) =>
  action({
    who: 'everyone',
    input: { text: Type.String({ pattern: '\\S', maxLength: LONGEST_SPOKEN }) },
    run: async ({ text }, call) => done({ audioUrl: await addressOf(call, language, text) }),
  });

export const yueyuTTS = speaks('yue');
export const huyuTTS = speaks('wuu');
export const zangyuTTS = speaks('bo');
export const hannomTTS = speaks('vi');
