/*
 * Lets a signed-in user list, read, create, change and delete projects that describe a dialect and
 * hold recorded words. Actions that take a project's id first pass it through `ownProject()`,
 * which refuses unless the row belongs to the caller, so the queries after it can filter by id
 * alone. Rows leave through `forApp()`, which hides the owner. Creation runs within `alone()`,
 * since it decides by what the user already has.
 */
import type { Selectable } from 'kysely';
import { Type } from 'typebox';
import { randomHex } from '../../accounts/secrets';
import { done, Refusal } from '../../answer';
import { countOf } from '../../countOf';
import { alone, type Tables } from '../../database';
import { action, type Call } from '../../dispatch';
import { removeAll } from '../../files/storeFile';
import { MINUTE } from '../../time';

/** Projects of a user; nobody speaks so many dialects. */
const MOST = 500;

/** If the same project is created again so soon, the user tapped twice, or the answer was lost. */
const REPEATED = MINUTE;

const text = (maxLength: number) => Type.String({ maxLength });

/** A speaker's description of his language, and of where it is spoken. */
const languageInfo = Type.Object({
  ethnic: Type.String({ maxLength: 50, pattern: '\\S' }),
  dialect: text(200),
  languageLevel: text(200),
  province: text(50),
  city: text(50),
  district: text(50),
  street: text(50),
  address: text(100),
  remark: text(200),
});

/**
 * Only the length is bounded here; whether such a project exists is for `ownProject()` to find
 * out.
 */
export const languageId = Type.String({ maxLength: 40 });

/**
 * Takes `user` and `createTime` out, so that they don't reach the app. Whatever else a query has
 * added, such as `recordedWords`, passes through with the rest.
 */
const forApp = ({
  _id,
  user: _,
  createTime: __,
  ...project
}: Selectable<Tables['languageProjects']>) => ({ id: _id, ...project, isActive: true });

/** Finds a project of the caller's own; another user's counts as missing. */
export async function ownProject({ db, user }: Call<'signed-in'>, id: string) {
  const project = await db
    .selectFrom('languageProjects')
    .selectAll()
    .where('_id', '=', id)
    .where('user', '=', user._id)
    .executeTakeFirst();
  if (!project) throw new Refusal(404, 'projectMissing');
  return project;
}

export const projectActions = {
  /** The caller's own projects, the newest first, each with the number of its recorded words. */
  getUserLanguages: action({
    who: 'signed-in',
    input: {},
    async run(_, { db, user }) {
      // Counting in a subquery keeps projects without recordings in the list, with a count of 0;
      // an inner join would drop them.
      const projects = await db
        .selectFrom('languageProjects')
        .selectAll()
        .select((project) =>
          project
            .selectFrom('recordings')
            .select(({ fn }) => fn.countAll<number>().as('count'))
            .whereRef('recordings.project', '=', 'languageProjects._id')
            .as('recordedWords'),
        )
        .where('user', '=', user._id)
        .orderBy('createTime', 'desc')
        .execute();
      return done({ data: projects.map(forApp) });
    },
  }),

  getLanguageDetail: action({
    who: 'signed-in',
    input: { languageId },
    async run({ languageId }, call) {
      const project = await ownProject(call, languageId);
      const words = await call.db
        .selectFrom('recordings')
        .select('word')
        .where('project', '=', languageId)
        .execute();
      // Keyed by word for quick lookup: recordings of "a" and "b" give { a: true, b: true }.
      const vocabularyList = Object.fromEntries(words.map(({ word }) => [word, true]));
      return done({ data: { ...forApp(project), vocabularyList } });
    },
  }),

  createLanguage: action({
    who: 'signed-in',
    input: { languageInfo },
    async run({ languageInfo }, { db, user, now }) {
      const project = { user: user._id, ...languageInfo };
      const createTime = now();
      // The search for a twin, the count and the insertion share one key of the user: side by
      // side, two taps could both find no twin and insert one each.
      const id = await alone(db, [`projects ${user._id}`], async (trx) => {
        const own = trx.selectFrom('languageProjects').where('user', '=', user._id);
        // A twin has the same owner and the same nine fields; a different remark alone makes a new
        // project. One created 59 seconds earlier is returned, one created exactly 60 seconds
        // earlier isn't.
        const justCreated = await own
          .select('_id')
          .where((where) => where.and(project))
          .where('createTime', '>', createTime - REPEATED)
          .executeTakeFirst();
        if (justCreated) return justCreated._id;
        // Comes after the search for a twin, so that a repeated call still gets its id when the
        // list is full. With 499 projects one more fits, with 500 none.
        if ((await countOf(own)) >= MOST) throw new Refusal(413, 'tooLarge');
        const _id = randomHex(12);
        await trx
          .insertInto('languageProjects')
          .values({ _id, ...project, createTime })
          .execute();
        return _id;
      });
      return done({ data: { id } });
    },
  }),

  updateLanguageInfo: action({
    who: 'signed-in',
    input: { languageId, languageInfo },
    async run({ languageId, languageInfo }, call) {
      const { _id } = await ownProject(call, languageId);
      // Replaces the whole description, as `languageInfo` requires every field. `createTime`
      // stays, and with it the project's place in the list.
      await call.db
        .updateTable('languageProjects')
        .set(languageInfo)
        .where('_id', '=', _id)
        .execute();
      return done();
    },
  }),

  /** Deletes a project with its recordings and their sounds. */
  deleteLanguage: action({
    who: 'signed-in',
    input: { languageId },
    async run({ languageId }, call) {
      const { _id } = await ownProject(call, languageId);
      const recordings = call.db.selectFrom('recordings').where('project', '=', _id);
      // The paths are read from the recordings, so the sounds must go while the project is still
      // there. If this fails, the project's row remains and the call can be repeated.
      await removeAll(call, recordings.select('audio as path'));
      await call.db.deleteFrom('languageProjects').where('_id', '=', _id).execute();
      return done();
    },
  }),
};
