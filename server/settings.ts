import { fileURLToPath } from 'node:url';

const inProject = (folder: string): string =>
  fileURLToPath(new URL(`../${folder}`, import.meta.url));

const { env } = process;

function number(name: string, least = 0): number | undefined {
  const text = env[name]?.trim();
  if (!text) return undefined;
  if (/^\d+$/.test(text) && Number(text) >= least) return Number(text);
  console.error(`${name}=${text} counts as not set: a whole number from ${least} up is needed.`);
  return undefined;
}

/**
 * The server's settings, all from the environment, which `scripts/settings.mjs` fills. An empty one
 * counts as not set, and so does a number that can't be read or is too small.
 */
export const settings = {
  port: number('PORT') ?? 8080,
  host: env.HOST || '127.0.0.1',
  databaseUrl: env.TARMELO_DATABASE_URL || undefined,
  dataDir: env.TARMELO_DATA || inProject('data'),
  contentDir: env.TARMELO_CONTENT || inProject('content'),
  webDir: env.TARMELO_WEB || inProject('dist'),
  trustedProxies: env.TARMELO_TRUSTED_PROXIES?.split(/[\s,]+/).filter(Boolean),
  smsPerDay: number('TARMELO_SMS_PER_DAY'),
  peoplePerNetwork: number('TARMELO_PEOPLE_PER_NETWORK', 1),
  speechUrl: env.TARMELO_SPEECH_URL,
  translation: { url: env.TARMELO_TRANSLATE_URL, key: env.TARMELO_TRANSLATE_KEY || undefined },
  codes: {
    smtpUrl: env.TARMELO_SMTP_URL,
    mailFrom: env.TARMELO_MAIL_FROM || undefined,
    smsUrl: env.TARMELO_SMS_URL,
    smsToken: env.TARMELO_SMS_TOKEN,
  },
};
