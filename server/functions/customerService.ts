import { sql, type Selectable, type SqlBool } from 'kysely';
import { Type } from 'typebox';
import { countAttempt } from '../accounts/limits';
import { randomHex } from '../accounts/secrets';
import { done, Refusal } from '../answer';
import { alone, holds, isOneOf, type Db, type Tables } from '../database';
import { action, type Call } from '../dispatch';
import { ownFile } from '../files/ownFile';
import { DAY, HOUR } from '../time';

type Side = 'user' | 'admin';
type SideCall = Call<'signed-in'> | Call<'administrator'>;

const ACTIVE_WITHIN = 7 * DAY;
/** Messages of one user; no conversation comes near it. */
const MOST_IN_A_DAY = 1000;

/** If a search finds at most so many users, their conversations are looked up one by one. */
const FEW = 5000;

/** A time as text, for callers that don't write it in the reader's zone and language themselves. */
const formatted = (time: number): string => new Date(time).toLocaleString('sv-SE').slice(0, 16);

/** The latest time that a `Date` can hold. */
const LAST_MOMENT = 8.64e15;

const conversationId = Type.String({ maxLength: 64 });
const paging = {
  page: Type.Optional(Type.Integer({ minimum: 1, maximum: 1_000_000 })),
  pageSize: Type.Optional(Type.Integer({ minimum: 1, maximum: 100 })),
};
/** The newest message that the caller knows. */
const newest = Type.Optional(Type.String({ maxLength: 64 }));
/** If there is nothing after `newest`, the answer is empty. */
const pageInput = { conversationId, ...paging, newest };
const messageInput = {
  conversationId,
  content: Type.String({ pattern: '\\S', maxLength: 5000 }),
  type: Type.Enum(['text', 'image']),
  images: Type.Optional(Type.Array(Type.String({ maxLength: 500 }), { maxItems: 1 })),
  clientTime: Type.Integer({ minimum: 0, maximum: LAST_MOMENT }),
};

/** A user reaches his own conversation only, the team every one. */
async function reach({ db, user }: SideCall, side: Side, _id: string): Promise<void> {
  let found = db.selectFrom('conversations').select('_id').where('_id', '=', _id);
  if (side === 'user') found = found.where('user', '=', user._id);
  if (!(await found.executeTakeFirst())) throw new Refusal(404, 'notFound');
}

interface PageOfMessages {
  conversationId: string;
  page?: number;
  pageSize?: number;
  newest?: string;
}

/** Page 1 holds the newest messages; on each page the oldest one comes first. */
async function readMessages(side: Side, input: PageOfMessages, call: SideCall) {
  const { conversationId, page = 1, pageSize = 50, newest } = input;
  await reach(call, side, conversationId);
  const messages = call.db
    .selectFrom('messages')
    .where('conversation', '=', conversationId)
    .orderBy('createTime', 'desc');
  if (newest) {
    const latest = await messages.select('_id').limit(1).executeTakeFirst();
    if (latest?._id === newest) return done({ data: { messages: undefined, hasMore: undefined } });
  }
  const found = await messages
    .selectAll()
    .limit(pageSize + 1)
    .offset((page - 1) * pageSize)
    .execute();
  const shown = found.slice(0, pageSize).reverse();
  return done({
    data: {
      messages: shown.map(({ conversation: _, sender, image, ...message }) => ({
        ...message,
        senderId: sender ?? '',
        images: image ? [`${call.origin}/api/files/${image}`] : [],
        formattedTime: formatted(message.createTime),
      })),
      hasMore: found.length > pageSize,
    },
  });
}

interface NewMessage {
  conversationId: string;
  content: string;
  type: 'text' | 'image';
  images?: string[];
  clientTime: number;
}

/** Messages that one sender can write in the same moment, on several devices. */
const MOST_AT_ONCE = 20;

type Message = Selectable<Tables['messages']>;

/**
 * A sender may write on two devices in the same moment: the later message takes the next free one.
 * An equal message is the same, sent again. Its picture came twice, so only sizes are compared.
 */
async function findPlace(
  trx: Db,
  message: Pick<Message, 'conversation' | 'sender' | 'type' | 'content' | 'image'>,
  clientTime: number,
): Promise<{ known?: string; moment: number }> {
  const { conversation, sender, type, content, image } = message;
  const near = await trx
    .selectFrom('messages')
    .leftJoin('files', 'path', 'image')
    .select(['_id', 'clientTime', 'messages.type', 'content', 'size'])
    .where((where) => where.and({ conversation, sender }))
    .where('clientTime', '>=', clientTime)
    .where('clientTime', '<', clientTime + MOST_AT_ONCE)
    .orderBy('clientTime')
    .execute();
  const taken = near.filter((one, place) => one.clientTime === clientTime + place);
  const picture =
    image === null
      ? undefined
      : await trx.selectFrom('files').select('size').where('path', '=', image).executeTakeFirst();
  const size = picture?.size ?? null;
  const known = taken.find(
    (one) => one.type === type && one.content === content && one.size === size,
  );
  if (!known && taken.length === MOST_AT_ONCE) throw new Refusal(429, 'tooOften');
  return { known: known?._id, moment: clientTime + taken.length };
}

/** Stores a message once, even if it is sent again because the answer was lost. */
async function storeMessage(senderType: Side, input: NewMessage, call: SideCall) {
  const { conversationId: conversation, content, type, images = [], clientTime } = input;
  const { db, user, now } = call;
  await reach(call, senderType, conversation);
  const image = type === 'image' ? await ownFile(call, 'chat', images[0] ?? '') : null;
  if (senderType === 'user') {
    await countAttempt(call, [{ key: `chat ${user._id}`, most: MOST_IN_A_DAY, within: DAY }]);
  }
  const messageId = await alone(db, [conversation], async (trx) => {
    const message = { conversation, sender: user._id, type, content, image };
    const { known, moment } = await findPlace(trx, message, clientTime);
    if (known) return known;
    const time = now();
    let { lastTime } = await trx
      .selectFrom('conversations')
      .select('lastTime')
      .where('_id', '=', conversation)
      .executeTakeFirstOrThrow();
    // The last message is far in the future, so the clock was ahead: such ones move back to now.
    if (lastTime > Math.max(time, clientTime) + HOUR) {
      const ahead = lastTime - time;
      await trx
        .updateTable('messages')
        .set(({ eb }) => ({ createTime: eb('createTime', '-', ahead) }))
        .where('conversation', '=', conversation)
        .where('createTime', '>', time)
        .execute();
      lastTime = time;
    }
    // No two messages of a conversation share a time, so that their order never changes.
    const createTime = Math.max(time, lastTime + 1);
    const _id = randomHex(12);
    await trx
      .insertInto('messages')
      .values({ _id, ...message, senderType, clientTime: moment, createTime })
      .execute();
    await trx
      .updateTable('conversations')
      .set({ lastTime: createTime, lastMessage: content, lastSenderType: senderType })
      .$if(senderType === 'user', (update) =>
        update.set(({ eb }) => ({ unreadCount: eb('unreadCount', '+', 1) })),
      )
      .where('_id', '=', conversation)
      .execute();
    return _id;
  });
  return done({ data: { messageId } });
}

export const customerService = {
  getOrCreateConversation: action({
    who: 'signed-in',
    input: {},
    async run(_, { db, user, now }) {
      const time = now();
      const made = await db
        .insertInto('conversations')
        .values({ _id: randomHex(12), user: user._id, createTime: time, lastTime: time })
        .onConflict((conflict) => conflict.column('user').doNothing())
        .executeTakeFirst();
      const { _id } = await db
        .selectFrom('conversations')
        .select('_id')
        .where('user', '=', user._id)
        .executeTakeFirstOrThrow();
      const isNew = Boolean(made.numInsertedOrUpdatedRows);
      return done({ data: { conversationId: _id, isNew } });
    },
  }),

  getMessages: action({
    who: 'signed-in',
    input: pageInput,
    run: (input, call) => readMessages('user', input, call),
  }),

  sendMessage: action({
    who: 'signed-in',
    input: messageInput,
    run: (input, call) => storeMessage('user', input, call),
  }),

  /** No screen tells a user what he has read, so nothing is kept. */
  markMessagesAsRead: action({
    who: 'signed-in',
    input: { conversationId },
    async run({ conversationId }, call) {
      await reach(call, 'user', conversationId);
      return done();
    },
  }),

  /**
   * Unread conversations first, then the latest activity, and last the empty ones. A keyword finds
   * the user's id or nickname. Without a page the list is long enough for all unread ones.
   */
  adminGetConversations: action({
    who: 'administrator',
    input: { keyword: Type.Optional(Type.String({ maxLength: 100 })), ...paging },
    async run({ keyword = '', page, pageSize = 100 }, { db }) {
      const searched = keyword.trim();
      let found = db
        .selectFrom('conversations')
        .innerJoin('users', 'users._id', 'conversations.user');
      if (searched) {
        const isMeant = sql<SqlBool>`(${holds(db, 'users.publicId', searched)}
          or ${holds(db, 'users.nickname', searched)})`;
        const users = db.selectFrom('users').select('_id').where(isMeant);
        const few = (await users.limit(FEW + 1).execute()).map(({ _id }) => _id);
        // If many users match, the list's order soon finds the first; a few are looked up.
        found = found.where(few.length > FEW ? isMeant : isOneOf(db, 'conversations.user', few));
      }
      const { unread } = await found
        .select(({ fn }) => fn.countAll<number>().as('unread'))
        .where('unreadCount', '>', 0)
        .executeTakeFirstOrThrow();
      const most = page ? pageSize : pageSize * (Math.floor(unread / pageSize) + 1);
      const rows = await found
        .select(['conversations._id', 'publicId as userId', 'nickname as userName', 'unreadCount'])
        .select(['lastMessage', 'lastSenderType', 'lastTime'])
        // Not as a parameter: with one, SQLite wouldn't use the index.
        .orderBy(({ eb, lit }) => eb('unreadCount', '>', lit(0)), 'desc')
        .orderBy(({ eb }) => eb('lastSenderType', 'is', null))
        .orderBy('lastTime', 'desc')
        .orderBy('conversations._id')
        .limit(most + 1)
        .offset(((page ?? 1) - 1) * pageSize)
        .execute();
      const conversations = rows.slice(0, most).map((conversation) => ({
        ...conversation,
        formattedTime: formatted(conversation.lastTime),
      }));
      return done({ data: { conversations, hasMore: rows.length > most } });
    },
  }),

  getStatistics: action({
    who: 'administrator',
    input: {},
    async run(_, { db, now }) {
      const today = new Date(now()).setHours(0, 0, 0, 0);
      const data = await db
        .selectFrom('conversations')
        .select(({ fn }) => [
          fn.countAll<number>().as('totalConversations'),
          sql<number>`count(*) filter (where "lastTime" >= ${now() - ACTIVE_WITHIN})`.as(
            'activeConversations',
          ),
          sql<number>`count(*) filter (where "createTime" >= ${today})`.as('todayNew'),
          sql<number>`coalesce(sum("unreadCount"), 0)`.as('unreadCount'),
          // Tells an open list whether something new was written.
          fn.max('lastTime').as('lastTime'),
        ])
        .executeTakeFirstOrThrow();
      return done({ data });
    },
  }),

  adminGetMessages: action({
    who: 'administrator',
    input: pageInput,
    run: (input, call) => readMessages('admin', input, call),
  }),

  adminSendMessage: action({
    who: 'administrator',
    input: messageInput,
    run: (input, call) => storeMessage('admin', input, call),
  }),

  /** Marks messages as read up to the newest one that was shown; without it, all. */
  adminMarkAsRead: action({
    who: 'administrator',
    input: { conversationId, newest },
    async run({ conversationId, newest }, call) {
      await reach(call, 'admin', conversationId);
      await call.db.transaction().execute(async (trx) => {
        const messages = trx.selectFrom('messages').where('conversation', '=', conversationId);
        let left = 0;
        if (newest) {
          const shown = await messages
            .select('createTime')
            .where('_id', '=', newest)
            .executeTakeFirst();
          if (!shown) throw new Refusal(404, 'notFound');
          const later = await messages
            .select(({ fn }) => fn.countAll<number>().as('count'))
            .where('senderType', '=', 'user')
            .where('createTime', '>', shown.createTime)
            .executeTakeFirstOrThrow();
          left = later.count;
        }
        await trx
          .updateTable('conversations')
          .set({ unreadCount: left })
          .where('_id', '=', conversationId)
          // Somebody else may have read more.
          .where('unreadCount', '>', left)
          .execute();
      });
      return done();
    },
  }),
};
