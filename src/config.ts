/** What a build can set, and who runs the app. */

import { appOrigin } from './platform/system';

// Absent where the module runs outside the app, as when the packaged pages are written.
const settings: Partial<ImportMetaEnv> = import.meta.env ?? {};

/** Root of the content store, without a slash at its end. */
export const cdnBaseUrl = settings.VITE_CDN_BASE_URL ?? `${appOrigin()}/content`;

/** The backend reads the same store. */
export const isOwnStore = settings.VITE_CDN_BASE_URL === undefined;

/** Archive of the Ryukyuan recordings, with a slash at its end. */
export const ryukyuAudioBaseUrl = settings.VITE_RYUKYU_AUDIO_BASE_URL ?? '';

/** Archives of recordings, each without a slash at its end; without an archive nothing of it sounds. */
export const hakkaAudioBaseUrl = settings.VITE_HAKKA_AUDIO_BASE_URL ?? '';
export const koreanAudioBaseUrl = settings.VITE_KOREAN_AUDIO_BASE_URL ?? '';
export const mongolianAudioBaseUrl = settings.VITE_MONGOLIAN_AUDIO_BASE_URL ?? '';
export const yaoAudioBaseUrl = settings.VITE_YAO_AUDIO_BASE_URL ?? '';

/** All that a build names. */
export const audioArchives = [
  ryukyuAudioBaseUrl.replace(/\/$/, ''),
  hakkaAudioBaseUrl,
  koreanAudioBaseUrl,
  mongolianAudioBaseUrl,
  yaoAudioBaseUrl,
].filter(Boolean);

export interface Operator {
  company: string;
  mailbox: string;
  /** Also says how the phone app's outside parts treat personal data. */
  website: string;
  /** Who holds the rights, and since when: "© 2026 …". */
  rights: string;
}

/**
 * Who runs this app and answers for it in the legal texts. Without an operator they lead to the
 * customer service in the app.
 */
export const operator: Operator | undefined = undefined;
