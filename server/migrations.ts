/**
 * One script for each version of the schema; a released one is never edited. Whatever belongs to
 * an account refers to `users` with `on delete cascade`, so that it goes with the account.
 */
export const MIGRATIONS = [
  `create table users (
     _id text primary key,
     publicId text not null unique,
     nickname text not null default '',
     avatar text not null default '',
     gender text not null default '',
     birthDate text not null default '',
     bio text not null default '',
     tel text unique,
     email text unique,
     passwordHash text,
     isAdmin integer not null default 0,
     languagePreference text not null default '',
     lastLanguage text not null default '',
     appLanguage text not null default '',
     lastLevel text,
     forceLogoutVersion integer not null default 1,
     registerTime integer not null,
     updateTime integer not null,
     lastLoginTime integer,
     idChangedAt integer,
     deleteRequestedAt integer,
     blacklistReason text not null default '',
     blacklistTime integer,
     remark text not null default ''
   ) strict;
   create table sessions (
     tokenHash text primary key,
     user text not null references users on delete cascade,
     device text not null,
     version integer not null,
     expiresAt integer not null,
     renewable integer not null default 1
   ) strict;
   create index sessionsOfUser on sessions (user);
   create table codes (
     address text primary key,
     codeHash text not null,
     sentAt integer not null,
     expiresAt integer not null,
     wrong integer not null default 0
   ) strict;
   create table captchas (
     client text not null,
     scene text not null,
     answer text not null,
     expiresAt integer not null,
     uses integer not null,
     primary key (client, scene)
   ) strict;
   create table passes (
     client text not null,
     kind text not null,
     subject text not null,
     expiresAt integer not null,
     primary key (client, kind, subject)
   ) strict;
   create table attempts (id integer primary key, key text not null, time integer not null) strict;
   create index attemptsByKey on attempts (key, time);
   create table files (
     path text primary key,
     owner text references users on delete cascade,
     type text not null,
     size integer not null,
     time integer not null
   ) strict;
   create index filesOfOwner on files (owner);
   create table notices (
     _id text primary key,
     content text not null,
     sort integer not null,
     color text not null,
     created_at integer not null
   ) strict;`,
  `create table passedLevels (
     user text not null references users on delete cascade,
     language text not null,
     level text not null,
     time integer not null,
     primary key (user, language, level)
   ) strict;`,
  `create table homework (
     _id text primary key,
     user text not null references users on delete cascade,
     language text not null,
     nodeId text not null,
     levelTitle text not null,
     words text not null,
     image text not null,
     status text not null default 'pending',
     submitTime integer not null,
     auditTime integer,
     auditComment text not null default ''
   ) strict;
   create index homeworkOfUser on homework (user, nodeId);`,
  `create table writings (
     _id text primary key,
     user text not null references users on delete cascade,
     pinyin text not null,
     image text not null unique,
     createTime integer not null
   ) strict;
   create index writingsOfUser on writings (user, createTime, _id);`,
  `create table sinicizations (
     word text not null,
     part text not null,
     primary key (word, part)
   ) strict;`,
  `create table languageProjects (
     _id text primary key,
     user text not null references users on delete cascade,
     ethnic text not null,
     dialect text not null,
     languageLevel text not null,
     province text not null,
     city text not null,
     district text not null,
     street text not null,
     address text not null,
     remark text not null,
     createTime integer not null
   ) strict;
   create index languageProjectsOfUser on languageProjects (user, createTime);
   create table recordings (
     _id text primary key,
     user text not null references users on delete cascade,
     project text not null references languageProjects on delete cascade,
     word text not null,
     inputWord text not null,
     duration real not null,
     audio text not null,
     details text not null,
     createTime integer not null,
     unique (project, word)
   ) strict;
   create index recordingsOfUser on recordings (user, createTime, _id);`,
  `create unique index recordingOfSound on recordings (audio);`,
  `create table conversations (
     _id text primary key,
     user text not null unique references users on delete cascade,
     createTime integer not null,
     lastTime integer not null,
     lastMessage text not null default '',
     lastSenderType text,
     unreadCount integer not null default 0
   ) strict;
   create index conversationsByTime on conversations (lastTime);
   create table messages (
     _id text primary key,
     conversation text not null references conversations on delete cascade,
     senderType text not null,
     sender text references users on delete set null,
     type text not null,
     content text not null,
     image text,
     clientTime integer not null,
     createTime integer not null,
     unique (conversation, sender, clientTime)
   ) strict;
   create index messagesByTime on messages (conversation, createTime, _id);
   create index messagesOfSender on messages (sender);
   create table feedback (
     _id text primary key,
     user text references users on delete cascade,
     feedbackType text not null,
     sourcePage text not null,
     description text not null,
     language text not null,
     wordInfo text,
     levelInfo text,
     images text not null,
     status text not null default 'pending',
     reviewerName text not null default '',
     reviewTime integer,
     comment text not null default '',
     createTime integer not null
   ) strict;
   create index feedbackByStatus on feedback (status, createTime);
   create index feedbackOfUser on feedback (user);
   create table posts (
     _id text primary key,
     author text not null references users on delete cascade,
     content text not null,
     images text not null default '[]',
     keyboardType text not null default '',
     status text not null default 'pending',
     reviewTime integer,
     reviewComment text not null default '',
     createTime integer not null
   ) strict;
   create index postsByStatus on posts (status, createTime, _id);
   create index postsByReview on posts (reviewTime);
   create index postsOfAuthor on posts (author);
   create index homeworkByStatus on homework (status, submitTime, _id);
   create index usersByRegistration on users (registerTime, _id);`,
  `drop index filesOfOwner;
   create index filesOfOwner on files (owner, time, size);
   create index homeworkOfPicture on homework (image);
   create index messageOfPicture on messages (image);
   create index feedbackOfPicture on feedback (images ->> 0);
   create index feedbackOfSecondPicture on feedback (images ->> 1);
   create index feedbackOfThirdPicture on feedback (images ->> 2);
   create index usersOfPicture on users (substr(avatar, instr(avatar, '/api/files/') + 11));`,
  `create index recordingsOfProject on recordings (project, createTime, _id);`,
];
