import { join } from 'node:path';
import type { CaptchaGenerator } from './captcha/captcha';
import type { Db } from './database';
import type { CodeSender } from './accounts/sender';

export const uploadsFolder = (dataDir: string): string => join(dataDir, 'files');

/** What every cloud function can use. */
export interface Backend {
  db: Db;
  now: () => number;
  captcha: CaptchaGenerator;
  sender: CodeSender;
  dataDir: string;
  contentDir: string;
}
