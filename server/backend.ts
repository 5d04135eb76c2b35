import type { CaptchaGenerator } from './captcha/captcha';
import type { Db } from './database';
import type { CodeSender } from './accounts/sender';
import type { Speaker } from './speech/speaker';
import type { Translator } from './translator';

/** The services and settings that every cloud function can use. */
export interface Backend {
  db: Db;
  now: () => number;
  captcha: CaptchaGenerator;
  sender: CodeSender;
  speaker: Speaker;
  /** Missing where no translation service is set up. */
  translator?: Translator;
  /** The most codes by SMS in a day, for all accounts together. */
  smsPerDay: number;
  /**
   * How many people may share a network. From it follow a network's limits for captchas, for codes
   * to new people, and for wrong passwords, wrong codes and guests' messages.
   */
  peoplePerNetwork: number;
  /** The address of a PostgreSQL; without it the data lies in a file. */
  databaseUrl?: string;
  /** Holds the uploads in a folder of their own, and the database that is a file. */
  dataDir: string;
  uploadsDir: string;
  contentDir: string;
  /** The bytes that are free on the disk of `dataDir`. */
  freeSpace: () => Promise<number>;
}
