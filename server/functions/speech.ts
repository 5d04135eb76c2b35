import { createHash } from 'node:crypto';
import { Type } from 'typebox';
import { done, Refusal } from '../answer';
import { countAttempt } from '../accounts/limits';
import { action, type Call } from '../dispatch';
import { storeFile } from '../files/storeFile';
import { HOUR } from '../time';

/** What is spoken once is kept. */
async function clipOf(call: Call, language: string, text: string): Promise<string> {
  const name = createHash('sha256').update(`${language} ${text}`).digest('hex').slice(0, 32);
  const path = `speech/${name}.wav`;
  const known = await call.db
    .selectFrom('files')
    .select('path')
    .where('path', '=', path)
    .executeTakeFirst();
  if (known) return path;

  await countAttempt(call, [{ key: `speech ${call.ip}`, most: 300, within: HOUR }]);
  const clip = await call.speaker(language, text).catch((error: Error) => {
    console.error(error.message);
    throw new Refusal(503, 'speechFailed');
  });
  if (!clip) throw new Refusal(404, 'noVoice');
  return storeFile(call, [clip], null, () => ({ path, type: 'audio/wav' }));
}

const speaks = (language: string) =>
  action({
    who: 'everyone',
    input: { text: Type.String({ minLength: 1, maxLength: 1000 }) },
    run: async ({ text }, call) =>
      done({ audioUrl: `${call.origin}/api/files/${await clipOf(call, language, text)}` }),
  });

export const yueyuTTS = speaks('yue');
export const huyuTTS = speaks('wuu');
export const zangyuTTS = speaks('bo');
export const hannomTTS = speaks('vi');
