import type { Selectable } from 'kysely';
import { setImmediate } from 'node:timers/promises';
import { Type } from 'typebox';
import { randomHex } from '../../accounts/secrets';
import { done, Refusal } from '../../answer';
import type { Backend } from '../../backend';
import { countOf } from '../../countOf';
import { alone, type Tables, type User } from '../../database';
import { action, unread, type Call } from '../../dispatch';
import { ownFile } from '../../files/ownFile';
import { removeFile } from '../../files/storeFile';
import { InParts } from '../../inParts';
import { inTurns } from '../../turns';
import { languageId, ownProject } from './projects';

export const word = Type.String({ minLength: 1, maxLength: 100 });

/** Words of a project, and letters of one word's `details`: more than the app lets anybody send. */
const MOST = 10_000;
const LONGEST = 2000;

type Recording = Selectable<Tables['recordings']>;

/** What the app writes about a recording, as far as anybody reads it; older ones have less. */
interface Details {
  word: string;
  inputWord?: string;
  remark?: string;
  frequency?: number;
  duration?: number;
  recordTime?: string;
  isUploadedFile?: boolean;
  originalFileName?: string;
  format?: string;
}

/** A recording as the app has sent it, with the address of its sound. */
const forApp = ({ details, audio, project, createTime }: Recording, origin: string) => ({
  ...(JSON.parse(details) as Details),
  audioUrl: `${origin}/api/files/${audio}`,
  languageId: project,
  createTime,
});

/** When a word was recorded, as the phone has written it. */
const recordTimeOf = ({ details }: Pick<Recording, 'details'>): string =>
  (JSON.parse(details) as Details).recordTime ?? '';

async function removeUnused(backend: Backend, audio: string): Promise<void> {
  const use = await backend.db
    .selectFrom('recordings')
    .select('_id')
    .where('audio', '=', audio)
    .executeTakeFirst();
  if (!use) await removeFile(backend, audio);
}

/** Removes a recording with its sound, unless it isn't the one that is meant, but a newer one. */
export async function removeRecording(
  backend: Backend,
  { _id: user }: User,
  project: string,
  word: string,
  isMeant: (recording: Pick<Recording, 'audio' | 'details'>) => boolean,
): Promise<void> {
  const found = await backend.db
    .selectFrom('recordings')
    .select(['audio', 'details'])
    .where((where) => where.and({ user, project, word }))
    .executeTakeFirst();
  if (!found || !isMeant(found)) throw new Refusal(404, 'notFound');
  const { audio } = found;
  // By its sound: a newer recording of the word may take its place just now.
  await backend.db.deleteFrom('recordings').where('audio', '=', audio).execute();
  await removeUnused(backend, audio);
}

/** Reads one part at a time, for all lists together. */
const turn = inTurns(1);

/** A project's recordings, the newest first, a few at a time. */
async function* recordingsOf({ db, origin, user }: Call<'signed-in'>, project: string) {
  const newestFirst = db
    .selectFrom('recordings')
    .selectAll()
    .where('project', '=', project)
    .orderBy('createTime', 'desc')
    .orderBy('_id', 'desc')
    .limit(100);
  const readAfter = (last?: Recording) =>
    turn(user._id, async () => {
      await setImmediate();
      const older = last
        ? newestFirst.where(({ eb, refTuple, tuple }) =>
            eb(refTuple('createTime', '_id'), '<', tuple(last.createTime, last._id)),
          )
        : newestFirst;
      return older.execute();
    });
  for (let part = await readAfter(); part.length > 0; part = await readAfter(part.at(-1))) {
    yield part.map((recording) => forApp(recording, origin));
  }
}

export const recordingActions = {
  /** The project's recording of a word, else the caller's newest of the same dialect. */
  getWordRecording: action({
    who: 'signed-in',
    input: { word, languageId },
    async run({ word, languageId }, call) {
      const { ethnic, dialect } = await ownProject(call, languageId);
      const found = await call.db
        .selectFrom('recordings')
        .innerJoin('languageProjects', 'languageProjects._id', 'recordings.project')
        .selectAll('recordings')
        .where('languageProjects.user', '=', call.user._id)
        .where('word', '=', word)
        .where('ethnic', '=', ethnic)
        .where('dialect', '=', dialect)
        .orderBy((project) => project('project', '=', languageId), 'desc')
        .orderBy('recordings.createTime', 'desc')
        .limit(1)
        .executeTakeFirst();
      const data: Partial<ReturnType<typeof forApp>> = found ? forApp(found, call.origin) : {};
      return done({ data });
    },
  }),

  /**
   * Keeps one recording of each word in a project: the newest, even if an older one arrives later
   * because it has waited for a network.
   */
  saveRecording: action({
    who: 'signed-in',
    input: {
      userInfo: unread,
      languageInfo: Type.Object({ id: languageId }),
      wordData: Type.Object(
        {
          word,
          audioUrl: Type.String({ maxLength: 500 }),
          inputWord: Type.Optional(Type.String({ maxLength: 200 })),
          duration: Type.Optional(Type.Number({ minimum: 0 })),
        },
        { additionalProperties: Type.Unknown() },
      ),
      /** By this server's clock, as its answers have told it: the phones' own differ. */
      recordedAt: Type.Optional(Type.Number()),
      /** How many milliseconds ago, from a phone that didn't know this server's time. */
      recordedAgo: Type.Optional(Type.Number({ minimum: 0 })),
      /** The `recordTime` of the recordings that this one replaces, whatever the clocks say. */
      replaced: Type.Optional(Type.Array(Type.String())),
    },
    async run({ languageInfo, wordData, recordedAt, recordedAgo = 0, replaced = [] }, call) {
      const { db, user, now } = call;
      const { _id: project } = await ownProject(call, languageInfo.id);
      const { audioUrl, word, inputWord = '', duration = 0 } = wordData;
      const audio = await ownFile(call, 'language-records', audioUrl);
      const details = JSON.stringify(wordData);
      if (details.length > LONGEST) throw new Refusal(413, 'tooLarge');
      const time = now();
      const createTime = Math.round(Math.max(0, Math.min(time, recordedAt ?? time - recordedAgo)));
      const content = { inputWord, duration, audio, details, createTime };
      const spare = await alone(db, [project], async (trx) => {
        const before = await trx
          .selectFrom('recordings')
          .select(['audio', 'createTime', 'details'])
          .where('project', '=', project)
          .where('word', '=', word)
          .executeTakeFirst();
        // A recording from the future was made while this server's clock was ahead.
        const isNewer = before && before.createTime > createTime && before.createTime <= time;
        if (isNewer && !replaced.includes(recordTimeOf(before))) return audio;
        const inProject = trx.selectFrom('recordings').where('project', '=', project);
        if (!before && (await countOf(inProject)) >= MOST) throw new Refusal(413, 'tooLarge');
        await trx
          .insertInto('recordings')
          .values({ _id: randomHex(12), user: user._id, project, word, ...content })
          .onConflict((conflict) => conflict.columns(['project', 'word']).doUpdateSet(content))
          .execute();
        return before?.audio;
      });
      if (spare) await removeUnused(call, spare);
      return done();
    },
  }),

  /** The recordings of a project, the newest first. */
  getLanguageRecordings: action({
    who: 'signed-in',
    input: { languageId },
    async run({ languageId }, call) {
      const { _id } = await ownProject(call, languageId);
      return done({ data: new InParts(recordingsOf(call, _id)) });
    },
  }),

  deleteRecording: action({
    who: 'signed-in',
    input: {
      languageId,
      word,
      /** Only a recording with one of these times, as in `wordData`, is deleted. */
      recordTimes: Type.Optional(Type.Array(Type.String())),
    },
    async run({ languageId, word, recordTimes }, call) {
      const { _id } = await ownProject(call, languageId);
      const isMeant = (recording: Pick<Recording, 'details'>) =>
        recordTimes?.includes(recordTimeOf(recording)) ?? true;
      await removeRecording(call, call.user, _id, word, isMeant);
      return done();
    },
  }),
};
