import { Type } from 'typebox';
import { findUser } from '../../accounts/users';
import { done, Refusal } from '../../answer';
import type { Db, User } from '../../database';
import { action } from '../../dispatch';
import { holds } from '../../textSearch';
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

export const administrationActions = {
  /** Who has recorded, and how much; a keyword finds the user or the ethnic group. */
  getUsersWithAudios: action({
    who: 'administrator',
    input: page,
    async run({ page, pageSize, searchKeyword = '' }, { db }) {
      const keyword = searchKeyword.trim();
      let speakers = db
        .selectFrom('recordings')
        .innerJoin('users', 'users._id', 'recordings.user')
        .groupBy('users._id');
      if (keyword) {
        const ofGroup = db
          .selectFrom('languageProjects')
          .innerJoin('recordings as recorded', 'recorded.project', 'languageProjects._id')
          .select('recorded.user')
          .where(holds('ethnic', keyword));
        speakers = speakers.where((where) =>
          where.or([
            holds('users.publicId', keyword),
            holds('users.nickname', keyword),
            where('users._id', 'in', ofGroup),
          ]),
        );
      }
      const [data, { total }] = await Promise.all([
        speakers
          .select(({ fn }) => [
            'users.publicId as userId',
            'users.nickname',
            fn.countAll<number>().as('totalAudios'),
            fn.max('recordings.createTime').as('lastAudioTime'),
          ])
          .orderBy('lastAudioTime', 'desc')
          .orderBy('users._id')
          .limit(pageSize)
          .offset((page - 1) * pageSize)
          .execute(),
        db
          .selectFrom(speakers.select('users._id').as('speakers'))
          .select(({ fn }) => fn.countAll<number>().as('total'))
          .executeTakeFirstOrThrow(),
      ]);
      return done({ data: { data, total } });
    },
  }),

  /** A user's recordings, the newest first; a keyword finds the typed reading. */
  getUserAudios: action({
    who: 'administrator',
    input: { userId, ...page },
    async run({ userId, page, pageSize, searchKeyword = '' }, { db, origin }) {
      const speaker = await speakerOf(db, userId);
      const keyword = searchKeyword.trim();
      let found = db
        .selectFrom('recordings')
        .innerJoin('languageProjects', 'languageProjects._id', 'recordings.project')
        .where('recordings.user', '=', speaker._id);
      if (keyword) {
        found = found.where(({ or }) => or([holds('inputWord', keyword), holds('word', keyword)]));
      }
      const [recordings, { total }] = await Promise.all([
        found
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
          .limit(pageSize)
          .offset((page - 1) * pageSize)
          .execute(),
        found.select(({ fn }) => fn.countAll<number>().as('total')).executeTakeFirstOrThrow(),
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
