import type { CaptchaGenerator } from './captcha/captcha';
import type { Db } from './database';
import type { CodeSender } from './accounts/sender';
import type { Speaker } from './speech/speaker';
import type { Translator } from './translator';

/** What every cloud function can use. */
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
  uploadsDir: string;
  contentDir: string;
}
