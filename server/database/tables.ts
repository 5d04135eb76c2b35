import type { Generated, Kysely, Selectable } from 'kysely';

export interface Tables {
  users: {
    _id: string;
    publicId: string;
    nickname: Generated<string>;
    avatar: Generated<string>;
    gender: Generated<string>;
    birthDate: Generated<string>;
    bio: Generated<string>;
    tel: string | null;
    email: string | null;
    passwordHash: string | null;
    isAdmin: Generated<number>;
    languagePreference: Generated<string>;
    lastLanguage: Generated<string>;
    appLanguage: Generated<string>;
    lastLevel: string | null;
    forceLogoutVersion: Generated<number>;
    registerTime: number;
    updateTime: number;
    lastLoginTime: number | null;
    idChangedAt: number | null;
    deleteRequestedAt: number | null;
    blacklistReason: Generated<string>;
    blacklistTime: number | null;
    remark: Generated<string>;
  };
  sessions: {
    tokenHash: string;
    user: string;
    device: string;
    /** The id that a sign-in shares with all its renewals; empty for the oldest sessions. */
    signIn: Generated<string>;
    version: number;
    expiresAt: number;
    /** 1 while using the session lengthens it, 0 once it is renewed, -1 when it was told to end. */
    renewable: Generated<number>;
    /** The session that this one renews, until this one is used. */
    replaces: Generated<string>;
  };
  codes: {
    address: string;
    /** The account, device or running app that asked for the code. */
    asker: string;
    codeHash: string;
    sentAt: number;
    expiresAt: number;
    wrong: Generated<number>;
  };
  captchas: { client: string; scene: string; answer: string; expiresAt: number; uses: number };
  passes: { client: string; kind: string; subject: string; expiresAt: number };
  attempts: {
    id: Generated<number>;
    key: string;
    time: number;
    /** The thing that was tried, such as a code: a success takes back its earlier failures. */
    about: Generated<string>;
  };
  files: { path: string; owner: string | null; type: string; size: number; time: number };
  passedLevels: {
    rowid: Generated<number>;
    user: string;
    language: string;
    level: string;
    time: number;
  };
  languageProjects: {
    _id: string;
    user: string;
    ethnic: string;
    dialect: string;
    languageLevel: string;
    province: string;
    city: string;
    district: string;
    street: string;
    address: string;
    remark: string;
    createTime: number;
  };
  recordings: {
    _id: string;
    user: string;
    project: string;
    word: string;
    inputWord: string;
    duration: number;
    audio: string;
    /** All that the app has sent about the recording, as JSON. */
    details: string;
    createTime: number;
  };
  notices: { _id: string; content: string; sort: number; color: string; created_at: number };
  homework: {
    _id: string;
    user: string;
    language: string;
    nodeId: string;
    levelTitle: string;
    /** The words that were to be copied, as JSON. */
    words: string;
    /** The photo's path among the uploads. */
    image: string;
    status: Generated<'pending' | 'approved' | 'rejected'>;
    submitTime: number;
    auditTime: number | null;
    auditComment: Generated<string>;
  };
  writings: {
    _id: string;
    user: string;
    pinyin: string;
    /** The drawing's path among the uploads. */
    image: string;
    createTime: number;
  };
  /** Each user has one with the team. */
  conversations: {
    _id: string;
    user: string;
    createTime: number;
    /** The time of the latest message, or of the beginning. */
    lastTime: number;
    lastMessage: Generated<string>;
    lastSenderType: 'user' | 'admin' | null;
    /** Messages of the user that the team hasn't read. */
    unreadCount: Generated<number>;
  };
  messages: {
    _id: string;
    conversation: string;
    senderType: 'user' | 'admin';
    sender: string | null;
    type: 'text' | 'image';
    content: string;
    /** The picture's path among the uploads. */
    image: string | null;
    /** The sender's clock: the same message sent again has the same. */
    clientTime: number;
    createTime: number;
  };
  feedback: {
    _id: string;
    /** Null for a sender who wasn't signed in. */
    user: string | null;
    feedbackType: string;
    sourcePage: string;
    description: string;
    language: string;
    /** The word or the level that the feedback is about, as JSON. */
    wordInfo: string | null;
    levelInfo: string | null;
    /** The pictures' paths among the uploads, as JSON. */
    images: string;
    status: Generated<'pending' | 'approved' | 'rejected'>;
    reviewerName: Generated<string>;
    reviewTime: number | null;
    comment: Generated<string>;
    createTime: number;
  };
  /** Posts of users. They are written elsewhere, and only reviewed here. */
  posts: {
    _id: string;
    author: string;
    content: string;
    /** Addresses of pictures, as JSON. */
    images: Generated<string>;
    keyboardType: Generated<string>;
    status: Generated<'pending' | 'approved' | 'rejected'>;
    reviewTime: number | null;
    reviewComment: Generated<string>;
    createTime: number;
  };
  /** Ways to write English words in Chinese characters that users have added. */
  sinicizations: {
    rowid: Generated<number>;
    word: string;
    part: string;
    /**
     * An account, or in `guest` the name of a guest's network. A deleted account gets a name there.
     */
    user: string | null;
    guest: string | null;
    time: Generated<number>;
    /** 1 when an operator has taken it back: it stays out, whoever sends it again. */
    takenBack: Generated<number>;
  };
  /** Random marks by which this database knows what belongs to it, such as its uploads folder. */
  marks: { name: string; mark: string };
}

export type Db = Kysely<Tables>;
export type User = Selectable<Tables['users']>;
export type Session = Selectable<Tables['sessions']>;
