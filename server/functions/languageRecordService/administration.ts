import type { Expression, ExpressionBuilder, SqlBool } from 'kysely';
import { Type } from 'typebox';
import { findUser } from '../../accounts/users';
import { done, Refusal } from '../../answer';
import { countOf } from '../../countOf';
import { holds, isOneOf, type Db, type Tables, type User } from '../../database';
import { action, unread } from '../../dispatch';
import { listMakers } from '../../makers';
import { findNewest } from '../../textSearch';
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

/** Finds accounts by the ethnic group whose language they have recorded. */
const hasRecorded = (account: ExpressionBuilder<Tables, 'users'>, ofGroup: Expression<SqlBool>) =>
  // With `exists`, PostgreSQL would look through all projects for each part.
  account(
    account
      .selectFrom('languageProjects')
      .innerJoin('recordings', 'recordings.project', 'languageProjects._id')
      .select('recordings._id')
      .whereRef('languageProjects.user', '=', 'users._id')
      .where(ofGroup)
      .limit(1),
    'is not',
    null,
  );

export const administrationActions = {
  /**
   * The users who have recorded, and how much; a keyword finds the user or the ethnic group.
   * `ethnicGroups` are those that the keyword names in the caller's language.
   */
  getUsersWithAudios: action({
    who: 'administrator',
    input: {
      ...page,
      ethnicGroups: Type.Optional(Type.Array(Type.String({ maxLength: 100 }), { maxItems: 56 })),
    },
    async run({ page, pageSize, searchKeyword = '', ethnicGroups = [] }, { db }) {
      const keyword = searchKeyword.trim();
      const { list, total } = await listMakers(db, 'recordings', {
        keyword,
        orBy: (account) =>
          hasRecorded(
            account,
            account.or([holds(db, 'ethnic', keyword), isOneOf(db, 'ethnic', ethnicGroups)]),
          ),
        start: (page - 1) * pageSize,
        count: pageSize,
      });
      const data = list.map(({ total: totalAudios, latest: lastAudioTime, ...speaker }) => ({
        ...speaker,
        totalAudios,
        lastAudioTime,
      }));
      return done({ data: { data, total } });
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
        /** The account's own id: the public one may change while the list is open. */
        userId: speaker._id,
        audioUrl: `${origin}/api/files/${audio}`,
      }));
      return done({ data: { data, total } });
    },
  }),

  deleteAudio: action({
    who: 'administrator',
    input: {
      userId,
      word,
      languageId,
      /** The recording that was heard: the speaker may have made another one since. */
      audioUrl: Type.Optional(Type.String({ maxLength: 500 })),
      ethnic: unread,
    },
    async run({ userId, word, languageId, audioUrl }, call) {
      const speaker = await speakerOf(call.db, userId);
      await removeRecording(
        call,
        speaker,
        languageId,
        word,
        ({ audio }) => audioUrl?.endsWith(`/api/files/${audio}`) ?? true,
      );
      return done();
    },
  }),
};
