import { sql, type ColumnDefinitionBuilder as Column, type Compilable } from 'kysely';
import type { Idiom } from './idioms';

const key = (column: Column) => column.primaryKey();
const unique = (column: Column) => column.unique();
const filled = (column: Column) => column.notNull();
const startsAs = (value: string | number) => (column: Column) => filled(column).defaultTo(value);

/** Refers to the row that this one belongs to, and is deleted with. */
const partOf = (table: string) => (column: Column) =>
  filled(column).references(`${table}._id`).onDelete('cascade');

/**
 * The steps from each version of the tables to the next; those of a released one are never edited.
 * Data of an account refers to `users` by `partOf`, so that it goes with the account.
 */
export const VERSIONS: ((idiom: Idiom) => Compilable[])[] = [
  ({ schema, createTable, integer, counter }) => [
    createTable('users')
      .addColumn('_id', 'text', key)
      .addColumn('publicId', 'text', (column) => filled(column).unique())
      .addColumn('nickname', 'text', startsAs(''))
      .addColumn('avatar', 'text', startsAs(''))
      .addColumn('gender', 'text', startsAs(''))
      .addColumn('birthDate', 'text', startsAs(''))
      .addColumn('bio', 'text', startsAs(''))
      .addColumn('tel', 'text', unique)
      .addColumn('email', 'text', unique)
      .addColumn('passwordHash', 'text')
      .addColumn('isAdmin', integer, startsAs(0))
      .addColumn('languagePreference', 'text', startsAs(''))
      .addColumn('lastLanguage', 'text', startsAs(''))
      .addColumn('appLanguage', 'text', startsAs(''))
      .addColumn('lastLevel', 'text')
      .addColumn('forceLogoutVersion', integer, startsAs(1))
      .addColumn('registerTime', integer, filled)
      .addColumn('updateTime', integer, filled)
      .addColumn('lastLoginTime', integer)
      .addColumn('idChangedAt', integer)
      .addColumn('deleteRequestedAt', integer)
      .addColumn('blacklistReason', 'text', startsAs(''))
      .addColumn('blacklistTime', integer)
      .addColumn('remark', 'text', startsAs('')),
    createTable('sessions')
      .addColumn('tokenHash', 'text', key)
      .addColumn('user', 'text', partOf('users'))
      .addColumn('device', 'text', filled)
      .addColumn('version', integer, filled)
      .addColumn('expiresAt', integer, filled)
      .addColumn('renewable', integer, startsAs(1)),
    schema.createIndex('sessionsOfUser').on('sessions').column('user'),
    createTable('codes')
      .addColumn('address', 'text', key)
      .addColumn('codeHash', 'text', filled)
      .addColumn('sentAt', integer, filled)
      .addColumn('expiresAt', integer, filled)
      .addColumn('wrong', integer, startsAs(0)),
    createTable('captchas')
      .addColumn('client', 'text', filled)
      .addColumn('scene', 'text', filled)
      .addColumn('answer', 'text', filled)
      .addColumn('expiresAt', integer, filled)
      .addColumn('uses', integer, filled)
      .addPrimaryKeyConstraint('captchas_pkey', ['client', 'scene']),
    createTable('passes')
      .addColumn('client', 'text', filled)
      .addColumn('kind', 'text', filled)
      .addColumn('subject', 'text', filled)
      .addColumn('expiresAt', integer, filled)
      .addPrimaryKeyConstraint('passes_pkey', ['client', 'kind', 'subject']),
    createTable('attempts')
      .addColumn('id', integer, counter)
      .addColumn('key', 'text', filled)
      .addColumn('time', integer, filled),
    schema.createIndex('attemptsByKey').on('attempts').columns(['key', 'time']),
    createTable('files')
      .addColumn('path', 'text', key)
      .addColumn('owner', 'text', (column) => column.references('users._id').onDelete('cascade'))
      .addColumn('type', 'text', filled)
      .addColumn('size', integer, filled)
      .addColumn('time', integer, filled),
    schema.createIndex('filesOfOwner').on('files').column('owner'),
    createTable('notices')
      .addColumn('_id', 'text', key)
      .addColumn('content', 'text', filled)
      .addColumn('sort', integer, filled)
      .addColumn('color', 'text', filled)
      .addColumn('created_at', integer, filled),
  ],
  ({ createList, integer }) => [
    createList('passedLevels')
      .addColumn('user', 'text', partOf('users'))
      .addColumn('language', 'text', filled)
      .addColumn('level', 'text', filled)
      .addColumn('time', integer, filled)
      .addPrimaryKeyConstraint('passedLevels_pkey', ['user', 'language', 'level']),
  ],
  ({ schema, createTable, integer }) => [
    createTable('homework')
      .addColumn('_id', 'text', key)
      .addColumn('user', 'text', partOf('users'))
      .addColumn('language', 'text', filled)
      .addColumn('nodeId', 'text', filled)
      .addColumn('levelTitle', 'text', filled)
      .addColumn('words', 'text', filled)
      .addColumn('image', 'text', filled)
      .addColumn('status', 'text', startsAs('pending'))
      .addColumn('submitTime', integer, filled)
      .addColumn('auditTime', integer)
      .addColumn('auditComment', 'text', startsAs('')),
    schema.createIndex('homeworkOfUser').on('homework').columns(['user', 'nodeId']),
  ],
  ({ schema, createTable, integer }) => [
    createTable('writings')
      .addColumn('_id', 'text', key)
      .addColumn('user', 'text', partOf('users'))
      .addColumn('pinyin', 'text', filled)
      .addColumn('image', 'text', (column) => filled(column).unique())
      .addColumn('createTime', integer, filled),
    schema.createIndex('writingsOfUser').on('writings').columns(['user', 'createTime', '_id']),
  ],
  ({ createList }) => [
    createList('sinicizations')
      .addColumn('word', 'text', filled)
      .addColumn('part', 'text', filled)
      .addPrimaryKeyConstraint('sinicizations_pkey', ['word', 'part']),
  ],
  ({ schema, createTable, integer, real }) => [
    createTable('languageProjects')
      .addColumn('_id', 'text', key)
      .addColumn('user', 'text', partOf('users'))
      .addColumn('ethnic', 'text', filled)
      .addColumn('dialect', 'text', filled)
      .addColumn('languageLevel', 'text', filled)
      .addColumn('province', 'text', filled)
      .addColumn('city', 'text', filled)
      .addColumn('district', 'text', filled)
      .addColumn('street', 'text', filled)
      .addColumn('address', 'text', filled)
      .addColumn('remark', 'text', filled)
      .addColumn('createTime', integer, filled),
    schema
      .createIndex('languageProjectsOfUser')
      .on('languageProjects')
      .columns(['user', 'createTime']),
    createTable('recordings')
      .addColumn('_id', 'text', key)
      .addColumn('user', 'text', partOf('users'))
      .addColumn('project', 'text', partOf('languageProjects'))
      .addColumn('word', 'text', filled)
      .addColumn('inputWord', 'text', filled)
      .addColumn('duration', real, filled)
      .addColumn('audio', 'text', filled)
      .addColumn('details', 'text', filled)
      .addColumn('createTime', integer, filled)
      .addUniqueConstraint('recordings_project_word_key', ['project', 'word']),
    schema.createIndex('recordingsOfUser').on('recordings').columns(['user', 'createTime', '_id']),
  ],
  ({ schema }) => [
    schema.createIndex('recordingOfSound').on('recordings').unique().column('audio'),
  ],
  ({ schema, createTable, integer }) => [
    createTable('conversations')
      .addColumn('_id', 'text', key)
      .addColumn('user', 'text', (column) => partOf('users')(column).unique())
      .addColumn('createTime', integer, filled)
      .addColumn('lastTime', integer, filled)
      .addColumn('lastMessage', 'text', startsAs(''))
      .addColumn('lastSenderType', 'text')
      .addColumn('unreadCount', integer, startsAs(0)),
    schema.createIndex('conversationsByTime').on('conversations').column('lastTime'),
    createTable('messages')
      .addColumn('_id', 'text', key)
      .addColumn('conversation', 'text', partOf('conversations'))
      .addColumn('senderType', 'text', filled)
      .addColumn('sender', 'text', (column) => column.references('users._id').onDelete('set null'))
      .addColumn('type', 'text', filled)
      .addColumn('content', 'text', filled)
      .addColumn('image', 'text')
      .addColumn('clientTime', integer, filled)
      .addColumn('createTime', integer, filled)
      .addUniqueConstraint('messages_conversation_sender_clientTime_key', [
        'conversation',
        'sender',
        'clientTime',
      ]),
    schema
      .createIndex('messagesByTime')
      .on('messages')
      .columns(['conversation', 'createTime', '_id']),
    schema.createIndex('messagesOfSender').on('messages').column('sender'),
    createTable('feedback')
      .addColumn('_id', 'text', key)
      .addColumn('user', 'text', (column) => column.references('users._id').onDelete('cascade'))
      .addColumn('feedbackType', 'text', filled)
      .addColumn('sourcePage', 'text', filled)
      .addColumn('description', 'text', filled)
      .addColumn('language', 'text', filled)
      .addColumn('wordInfo', 'text')
      .addColumn('levelInfo', 'text')
      .addColumn('images', 'text', filled)
      .addColumn('status', 'text', startsAs('pending'))
      .addColumn('reviewerName', 'text', startsAs(''))
      .addColumn('reviewTime', integer)
      .addColumn('comment', 'text', startsAs(''))
      .addColumn('createTime', integer, filled),
    schema.createIndex('feedbackByStatus').on('feedback').columns(['status', 'createTime']),
    schema.createIndex('feedbackOfUser').on('feedback').column('user'),
    createTable('posts')
      .addColumn('_id', 'text', key)
      .addColumn('author', 'text', partOf('users'))
      .addColumn('content', 'text', filled)
      .addColumn('images', 'text', startsAs('[]'))
      .addColumn('keyboardType', 'text', startsAs(''))
      .addColumn('status', 'text', startsAs('pending'))
      .addColumn('reviewTime', integer)
      .addColumn('reviewComment', 'text', startsAs(''))
      .addColumn('createTime', integer, filled),
    schema.createIndex('postsByStatus').on('posts').columns(['status', 'createTime', '_id']),
    schema.createIndex('postsByReview').on('posts').column('reviewTime'),
    schema.createIndex('postsOfAuthor').on('posts').column('author'),
    schema.createIndex('homeworkByStatus').on('homework').columns(['status', 'submitTime', '_id']),
    schema.createIndex('usersByRegistration').on('users').columns(['registerTime', '_id']),
  ],
  ({ schema, itemOf, behind }) => [
    schema.dropIndex('filesOfOwner'),
    schema.createIndex('filesOfOwner').on('files').columns(['owner', 'time', 'size']),
    schema.createIndex('homeworkOfPicture').on('homework').column('image'),
    schema.createIndex('messageOfPicture').on('messages').column('image'),
    schema.createIndex('feedbackOfPicture').on('feedback').expression(itemOf('images', 0)),
    schema.createIndex('feedbackOfSecondPicture').on('feedback').expression(itemOf('images', 1)),
    schema.createIndex('feedbackOfThirdPicture').on('feedback').expression(itemOf('images', 2)),
    schema.createIndex('usersOfPicture').on('users').expression(behind('avatar', '/api/files/')),
  ],
  ({ schema }) => [
    schema
      .createIndex('recordingsOfProject')
      .on('recordings')
      .columns(['project', 'createTime', '_id']),
  ],
  ({ schema, createTable, integer }) => [
    // Each addition keeps its day and who made it, so that it can be taken back.
    schema
      .alterTable('sinicizations')
      .addColumn('user', 'text', (column) => column.references('users._id').onDelete('set null')),
    schema.alterTable('sinicizations').addColumn('guest', 'text'),
    schema.alterTable('sinicizations').addColumn('time', integer, startsAs(0)),
    schema.alterTable('sinicizations').addColumn('takenBack', integer, startsAs(0)),
    schema.createIndex('sinicizationsOfUser').on('sinicizations').column('user'),
    // Each asker has a code of his own now. Codes that were sent before would end soon anyway.
    schema.dropTable('codes'),
    createTable('codes')
      .addColumn('address', 'text', filled)
      .addColumn('asker', 'text', filled)
      .addColumn('codeHash', 'text', filled)
      .addColumn('sentAt', integer, filled)
      .addColumn('expiresAt', integer, filled)
      .addColumn('wrong', integer, startsAs(0))
      .addPrimaryKeyConstraint('codes_pkey', ['address', 'asker']),
    createTable('marks').addColumn('name', 'text', key).addColumn('mark', 'text', filled),
  ],
  ({ schema }) => [schema.alterTable('sessions').addColumn('signIn', 'text', startsAs(''))],
  ({ schema }) => [
    schema.alterTable('attempts').addColumn('about', 'text', startsAs('')),
    schema.alterTable('sessions').addColumn('replaces', 'text', startsAs('')),
  ],
  ({ schema }) => [
    schema
      .createIndex('conversationsInOrder')
      .on('conversations')
      .expression(sql`("unreadCount" > 0) desc`)
      .expression(sql`("lastSenderType" is null)`)
      .columns(['lastTime desc', '_id']),
  ],
  // The largest uploads of a day are found without reading all.
  ({ schema }) => [schema.createIndex('filesByTime').on('files').column('time')],
  ({ schema }) => [
    schema.dropIndex('feedbackByStatus'),
    schema.createIndex('feedbackByStatus').on('feedback').columns(['status', 'createTime', '_id']),
    schema.createIndex('feedbackByTime').on('feedback').columns(['createTime', '_id']),
    schema.createIndex('homeworkByTime').on('homework').columns(['submitTime', '_id']),
  ],
  // A new password and a deletion end all passes for the account.
  ({ schema }) => [schema.createIndex('passesOfSubject').on('passes').column('subject')],
];

/** The statements that bring tables of a version up to date. */
export const stepsFrom = (version: number, idiom: Idiom): string[] =>
  VERSIONS.slice(version).flatMap((steps) => steps(idiom).map((step) => step.compile().sql));
