/** What a build can set, and the operator that the legal texts speak for. */

import { appOrigin } from './platform/system';

// Absent where the module runs outside the app, as when the packaged pages are written.
const settings: Partial<ImportMetaEnv> = import.meta.env ?? {};

/** Root of the content store, without a slash at its end. */
export const cdnBaseUrl = settings.VITE_CDN_BASE_URL ?? `${appOrigin()}/content`;

/** Archive of the Ryukyuan recordings, with a slash at its end. */
export const ryukyuAudioBaseUrl = settings.VITE_RYUKYU_AUDIO_BASE_URL ?? '';

export const operator = {
  name: 'Tarmelo',
  company: 'Tarmelo',
  mailbox: 'contact@example.org',
  website: 'https://example.org',
};
