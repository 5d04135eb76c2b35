import type { FastifyInstance } from 'fastify';
import type { FileHandle } from 'node:fs/promises';
import type { IncomingMessage } from 'node:http';
import { Refusal } from '../answer';
import { countAttempt, guestLimits } from '../accounts/limits';
import { randomHex } from '../accounts/secrets';
import { findCaller } from '../accounts/sessions';
import type { Backend } from '../backend';
import { readCaller, type CallRequest } from '../dispatch';
import { DAY, HOUR } from '../time';
import { isDiskFull } from './diskSpace';
import { claimFolder } from './folderMark';
import { ofGuests } from './folders';
import { COUNT_PIXELS } from './pictureSize';
import { OWN_CACHING, pathBelow } from './store';
import { removeFile, storeFile } from './storeFile';
import { sweepFiles } from './sweepFiles';

interface FileType {
  kind: 'picture' | 'sound';
  type: string;
  ending: string;
  begins: RegExp;
}

/** The types of files, recognised by their first bytes: a file's name may lie. */
const TYPES: FileType[] = [
  { kind: 'picture', type: 'image/jpeg', ending: 'jpg', begins: /^\xff\xd8\xff/ },
  { kind: 'picture', type: 'image/png', ending: 'png', begins: /^\x89PNG\r\n\x1a\n/ },
  { kind: 'picture', type: 'image/webp', ending: 'webp', begins: /^RIFF[^]{4}WEBP/ },
  { kind: 'sound', type: 'audio/wav', ending: 'wav', begins: /^RIFF[^]{4}WAVE/ },
  { kind: 'sound', type: 'audio/mp4', ending: 'm4a', begins: /^[^]{4}ftyp/ },
  { kind: 'sound', type: 'audio/webm', ending: 'webm', begins: /^\x1aE\xdf\xa3/ },
  { kind: 'sound', type: 'audio/ogg', ending: 'ogg', begins: /^OggS/ },
  { kind: 'sound', type: 'audio/amr', ending: 'amr', begins: /^#!AMR/ },
  { kind: 'sound', type: 'audio/aac', ending: 'aac', begins: /^\xff[\xf0\xf1\xf8\xf9]/ },
  { kind: 'sound', type: 'audio/mpeg', ending: 'mp3', begins: /^(ID3|\xff[\xe0-\xff])/ },
];

const MEGABYTE = 1024 * 1024;
const LARGEST = 10 * MEGABYTE;
/** Bytes of an account in a day, or of all guests; a recorded word takes some 50 kB. */
const MOST_IN_A_DAY = 300 * MEGABYTE;
/**
 * As many as a phone's own photo has. A small file can hold a picture that takes a browser's whole
 * memory, and the team sees many at once.
 */
const MOST_PIXELS = 13_000_000;

interface Folder {
  kind: FileType['kind'];
  largest: number;
  /** Open to callers without an account. */
  open?: boolean;
  /** Files of an account in a day, where 100 aren't enough; they are counted by themselves. */
  perDay?: number;
}

const PICTURES: Folder = { kind: 'picture', largest: LARGEST };
const FOLDERS = new Map<string, Folder>([
  ['homework', PICTURES],
  ['chat', PICTURES],
  ['user-writings', PICTURES],
  ['avatars', PICTURES],
  // A speaker records word after word, for hours.
  ['language-records', { kind: 'sound', largest: LARGEST, perDay: 5000 }],
  ['feedback', { kind: 'picture', largest: 5 * MEGABYTE, open: true }],
]);

interface Upload {
  folderName: string;
  folder: Folder;
  owner: string | null;
  /** The account, or the running app of a guest. */
  sender: string;
  ip: string;
}

/**
 * Refuses an account that has uploaded too many bytes today, however few files they were, and a
 * guest if all guests have.
 */
async function refuseFullDay({ db, now }: Backend, owner: string | null): Promise<void> {
  const time = now();
  const { bytes } = await db
    .selectFrom('files')
    .select(({ fn }) => fn.sum<number | null>('size').as('bytes'))
    .where((files) => (owner ? files('owner', '=', owner) : ofGuests(files)))
    .where('time', '>', time - DAY)
    .where('time', '<=', time)
    .executeTakeFirstOrThrow();
  if (Number(bytes) >= MOST_IN_A_DAY) throw new Refusal(429, 'tooManyUploads');
}

/** Decides who may upload where before any of the file is read. */
async function admit(caller: CallRequest, path: unknown): Promise<Upload> {
  const [folderName = '', ...rest] = String(path).split('/');
  const folder = FOLDERS.get(folderName);
  const leavesFolder = rest.some((part) => !part || part.startsWith('.') || part.includes('\\'));
  if (!folder || !rest.length || leavesFolder) throw new Refusal(400, 'uploadPathBad');

  const who = await findCaller(caller.backend, caller.token, caller.ip);
  const owner = who.state === 'good' ? who.user._id : null;
  if (!owner && !folder.open) throw new Refusal(401, 'signInFirst');
  // Before the upload is counted: phones send it again until there is room.
  if (await isDiskFull(caller.backend)) throw new Refusal(429, 'tooManyUploads');
  await refuseFullDay(caller.backend, owner);
  const limits = owner
    ? [
        {
          key: folder.perDay ? `upload ${folderName} ${owner}` : `upload ${owner}`,
          most: folder.perDay ?? 100,
          within: DAY,
        },
      ]
    : guestLimits('upload', { ...caller.backend, ...caller }, 20);
  await countAttempt(caller.backend, limits, 'tooManyUploads');
  return { folderName, folder, owner, sender: owner ?? caller.client, ip: caller.ip };
}

/** Uploads under way on this server. A network may be shared by many, as a school's by a class. */
const MOST_AT_ONCE = { sender: 8, network: 32, guests: 64 };

/** The uploads under way: each holds a connection and some of the disk. */
class Uploads {
  private readonly underWay = new Set<Upload>();

  async make<T>(upload: Upload, work: () => Promise<T>): Promise<T> {
    const ofNetwork = [...this.underWay].filter(({ ip }) => ip === upload.ip);
    const own = [...this.underWay].filter(({ sender }) => sender === upload.sender);
    // On a busy network each sender may still have one upload: a few can't shut out all others.
    // Guests are counted too, since they can pose as any number of senders.
    const most = ofNetwork.length < MOST_AT_ONCE.network ? MOST_AT_ONCE.sender : 1;
    const guests = upload.owner ? 0 : ofNetwork.filter(({ owner }) => !owner).length;
    if (own.length >= most || guests >= MOST_AT_ONCE.guests) throw new Refusal(429, 'tooOften');
    this.underWay.add(upload);
    try {
      return await work();
    } finally {
      this.underWay.delete(upload);
    }
  }
}

/** The parts of a file as they arrive. */
async function* receive(request: IncomingMessage, largest: number): AsyncGenerator<Buffer> {
  let size = 0;
  try {
    // The request stays open and its rest is dropped: so a refused sender still hears why.
    for await (const part of request.iterator({ destroyOnReturn: false })) {
      size += (part as Buffer).length;
      if (size > largest) throw new Refusal(413, 'fileTooLarge');
      yield part as Buffer;
    }
  } catch (error) {
    throw request.destroyed ? new Refusal(400, 'badRequest') : error;
  } finally {
    request.resume();
  }
}

/** Finds the type of a file, and refuses one that the folder doesn't take. */
async function recognise(file: FileHandle, { kind }: Folder): Promise<FileType> {
  const { buffer, bytesRead } = await file.read(Buffer.alloc(MEGABYTE), 0, MEGABYTE, 0);
  const head = buffer.subarray(0, bytesRead);
  const start = head.toString('latin1', 0, 16);
  const found = TYPES.find(({ begins }) => begins.test(start));
  if (found?.kind !== kind) throw new Refusal(415, 'fileTypeUnsupported');
  // A short file that doesn't tell its size opens nowhere, and does no harm.
  const unknown = bytesRead < MEGABYTE ? 0 : Infinity;
  const pixels = kind === 'picture' ? (COUNT_PIXELS[found.ending]?.(head) ?? unknown) : 0;
  if (pixels > MOST_PIXELS) throw new Refusal(413, 'fileTooLarge');
  return found;
}

/** The wished path gives the folder only: names are random, so that no file replaces another. */
async function keep(backend: Backend, upload: Upload, request: IncomingMessage): Promise<string> {
  const { folderName, folder, owner } = upload;
  const path = await storeFile(backend, receive(request, folder.largest), owner, async (file) => {
    const { type, ending } = await recognise(file, folder);
    return { path: `${folderName}/${randomHex(16)}.${ending}`, type };
  });
  // Any number of guests may have been let in together, before the first picture was counted.
  if (!owner) {
    await refuseFullDay(backend, owner).catch(async (error: Error) => {
      await removeFile(backend, path);
      throw error;
    });
  }
  return path;
}

/** Removes files that nothing refers to an hour after the start, and then each day. */
async function lookAfterFiles(app: FastifyInstance, backend: Backend): Promise<void> {
  // Comes before any new upload, which would blur whose files lie in the folder.
  const complaint = await claimFolder(backend).catch((error: Error) => error);
  if (complaint) console.error(complaint);
  const lookAtDisk = () => isDiskFull(backend).catch(console.error);
  await lookAtDisk();
  let hours = 0;
  const sweeping = setInterval(() => {
    void lookAtDisk();
    if (hours++ % 24 > 0) return;
    sweepFiles(backend).then((told) => told.forEach((line) => console.log(line)), console.error);
  }, HOUR).unref();
  app.addHook('onClose', async () => clearInterval(sweeping));
}

export async function serveUploads(app: FastifyInstance, backend: Backend): Promise<void> {
  await lookAfterFiles(app, backend);
  await app.register(async (scope) => {
    const uploads = new Uploads();
    scope.removeAllContentTypeParsers();
    // The body is read only when it is clear who may send it.
    scope.addContentTypeParser('*', async () => undefined);
    scope.post<{ Querystring: { path?: string } }>('/api/upload', async (request) => {
      const upload = await admit(readCaller(backend, request), request.query.path);
      const path = await uploads.make(upload, () => keep(backend, upload, request.raw));
      return { fileID: `${request.protocol}://${request.host}/api/files/${path}` };
    });
  });

  app.get('/api/files/*', async (request, reply) => {
    const path = pathBelow('/api/files/', request.url);
    const file = await backend.db
      .selectFrom('files')
      .select('type')
      .where('path', '=', path)
      .executeTakeFirst();
    if (!file) throw new Refusal(404, 'notFound');
    return reply
      .type(file.type)
      .header('cache-control', 'no-cache')
      .header('content-security-policy', 'sandbox')
      .sendFile(path, backend.uploadsDir, { ...OWN_CACHING, contentType: false });
  });
}
