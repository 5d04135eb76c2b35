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
    /** What the sign-in and all its renewals have in common; empty for one from before. */
    signIn: Generated<string>;
    version: number;
    expiresAt: number;
    /** 1 while using the session lengthens it, 0 once it is renewed, -1 when it was told to end. */
    renewable: Generated<number>;
    /** The session that this one renews, until it is used itself. */
    replaces: Generated<string>;
  };
  codes: {
    address: string;
    /** Who had it sent: an account, a device or a running app. */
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
    /** What was tried, where a success takes back the failures before it. */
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
    /** Everything that is told of the word, as JSON. */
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
    /** Of the latest message, or of the beginning. */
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
    /** Null for one who wasn't signed in. */
    user: string | null;
    feedbackType: string;
    sourcePage: string;
    description: string;
    language: string;
    /** What it is about, as JSON. */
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
  /** What users publish; it comes from elsewhere and is only reviewed here. */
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
  /** What users have added to the English words in Chinese characters. */
  sinicizations: {
    rowid: Generated<number>;
    word: string;
    part: string;
    /**
     * Who added it: an account, or what a guest's network was called. A deleted account gets a name
     * among the guests.
     */
    user: string | null;
    guest: string | null;
    time: Generated<number>;
    /** 1 when an operator has taken it back: it stays out, whoever sends it again. */
    takenBack: Generated<number>;
  };
  /** What this database is known by, by what it is known to. */
  marks: { name: string; mark: string };
}

export type Db = Kysely<Tables>;
export type User = Selectable<Tables['users']>;
export type Session = Selectable<Tables['sessions']>;
