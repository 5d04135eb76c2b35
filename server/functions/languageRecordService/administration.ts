import { setImmediate } from 'node:timers/promises';
import { Type } from 'typebox';
import { findUser } from '../../accounts/users';
import { done, Refusal } from '../../answer';
import { countOf } from '../../countOf';
import { isOneOf, type Db, type User } from '../../database';
import { action } from '../../dispatch';
import { findNewest, holds } from '../../textSearch';
import { languageId } from './projects';
import { removeRecording, word } from './recordings';

const page = {
  page: Type.Integer({ minimum: 1, maximum: 1_000_000 }),
  pageSize: Type.Integer({ minimum: 1, maximum: 100 }),
  searchKeyword: Type.Optional(Type.String({ maxLength: 100 })),
};
const userId = Type.String({ maxLength: 64 });

async function speakerOf(db: Db, id: string): Promise<User> {
  const speaker = await findUser(db, id);
  if (!speaker) throw new Refusal(404, 'userNotFound');
  return speaker;
}

/** Accounts that are looked at together. */
const PART = 5000;

/**
 * The accounts that have recorded, the latest first; a keyword finds the user or the ethnic group.
 * Every account is looked at, so others get their turn between two parts.
 */
async function findSpeakers(db: Db, keyword: string): Promise<string[]> {
  const accounts = db
    .selectFrom('users')
    .select((account) => {
      const latest = account
        .selectFrom('recordings')
        .select(({ fn }) => fn.max('createTime').as('latest'))
        .whereRef('recordings.user', '=', 'users._id');
      if (!keyword) return ['_id', latest.as('latest')];
      const ofGroup = account
        .selectFrom('languageProjects')
        .innerJoin('recordings', 'recordings.project', 'languageProjects._id')
        .select('recordings._id')
        .whereRef('languageProjects.user', '=', 'users._id')
        .where(holds('ethnic', keyword));
      const isWanted = account.or([
        holds('publicId', keyword),
        holds('nickname', keyword),
        account.exists(ofGroup),
      ]);
      return ['_id', account.case().when(isWanted).then(latest).end().as('latest')];
    })
    .orderBy('_id')
    .limit(PART);
  const found: { _id: string; latest: number }[] = [];
  for (let last: string | undefined = ''; last !== undefined;) {
    const part: { _id: string; latest: number | null }[] = await accounts
      .where('_id', '>', last)
      .execute();
    for (const { _id, latest } of part) if (latest !== null) found.push({ _id, latest });
    last = part.at(-1)?._id;
    await setImmediate();
  }
  return found.sort((a, b) => b.latest - a.latest).map(({ _id }) => _id);
}

export const administrationActions = {
  /** The users who have recorded, and how much; a keyword finds the user or the ethnic group. */
  getUsersWithAudios: action({
    who: 'administrator',
    input: page,
    async run({ page, pageSize, searchKeyword = '' }, { db }) {
      const speakers = await findSpeakers(db, searchKeyword.trim());
      const shown = speakers.slice((page - 1) * pageSize, page * pageSize);
      const data = await db
        .selectFrom('users')
        .innerJoin('recordings', 'recordings.user', 'users._id')
        .select(({ fn }) => [
          'users.publicId as userId',
          'users.nickname',
          fn.countAll<number>().as('totalAudios'),
          fn.max('recordings.createTime').as('lastAudioTime'),
        ])
        .where(isOneOf(db, 'users._id', shown))
        .groupBy('users._id')
        .orderBy('lastAudioTime', 'desc')
        .orderBy('users._id')
        .execute();
      return done({ data: { data, total: speakers.length } });
    },
  }),

  /** A user's recordings, the newest first; a keyword finds the word and how it is said. */
  getUserAudios: action({
    who: 'administrator',
    input: { userId, ...page },
    async run({ userId, page, pageSize, searchKeyword = '' }, call) {
      const { db, origin } = call;
      const speaker = await speakerOf(db, userId);
      const keyword = searchKeyword.trim();
      const own = db.selectFrom('recordings').where('recordings.user', '=', speaker._id);
      const texts = own.select(['_id', 'createTime', 'word', 'inputWord']);
      const textsOf = (row: { word: string; inputWord: string }) => [row.inputWord, row.word];
      const found = keyword && (await findNewest(call, texts, textsOf, keyword));
      const start = (page - 1) * pageSize;
      const shown = found
        ? own.where(isOneOf(db, 'recordings._id', found.slice(start, start + pageSize)))
        : own.limit(pageSize).offset(start);
      const [recordings, total] = await Promise.all([
        shown
          .innerJoin('languageProjects', 'languageProjects._id', 'recordings.project')
          .select([
            'recordings._id as id',
            'word',
            'inputWord',
            'ethnic',
            'province',
            'city',
            'address',
            'audio',
            'duration',
            'recordings.createTime',
            'project as languageId',
          ])
          .orderBy('recordings.createTime', 'desc')
          .orderBy('recordings._id', 'desc')
          .execute(),
        found ? found.length : countOf(own),
      ]);
      const data = recordings.map(({ audio, ...recording }) => ({
        ...recording,
        audioUrl: `${origin}/api/files/${audio}`,
      }));
      return done({ data: { data, total } });
    },
  }),

  deleteAudio: action({
    who: 'administrator',
    input: { userId, word, languageId },
    async run({ userId, word, languageId }, call) {
      await removeRecording(call, await speakerOf(call.db, userId), languageId, word);
      return done();
    },
  }),
};
