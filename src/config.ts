/** Settings of a build, and the operator of the app. */

import { appOrigin } from './platform/system';

// `import.meta.env` is missing outside the app, as when the packaged pages are written.
const settings: Partial<ImportMetaEnv> = import.meta.env ?? {};

/** Root of the content store, without a slash at its end. */
export const cdnBaseUrl = settings.VITE_CDN_BASE_URL ?? `${appOrigin()}/content`;

/** Whether the app reads the same store as the backend. */
export const isOwnStore = settings.VITE_CDN_BASE_URL === undefined;

/** Archive of the Ryukyuan recordings, with a slash at its end. */
export const ryukyuAudioBaseUrl = settings.VITE_RYUKYU_AUDIO_BASE_URL ?? '';

/** Archives of recordings, each without a slash at its end; without an archive nothing of it sounds. */
export const hakkaAudioBaseUrl = settings.VITE_HAKKA_AUDIO_BASE_URL ?? '';
export const koreanAudioBaseUrl = settings.VITE_KOREAN_AUDIO_BASE_URL ?? '';
export const mongolianAudioBaseUrl = settings.VITE_MONGOLIAN_AUDIO_BASE_URL ?? '';
export const yaoAudioBaseUrl = settings.VITE_YAO_AUDIO_BASE_URL ?? '';

/** All archives of recordings that the build names. */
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
  /** The website also says how third-party parts of the phone app treat personal data. */
  website: string;
  /** The holder of the rights, and since when: "© 2026 …". */
  rights: string;
}

/**
 * The operator, who answers for this app in the legal texts. Without one they lead to the customer
 * service in the app.
 */
export const operator: Operator | undefined = undefined;
