/// <reference types="vite/client" />

interface ImportMetaEnv {
  /** Root of the content store; without it the store beside the backend is read. */
  readonly VITE_CDN_BASE_URL?: string;
  /** Base address (with a slash at its end) of the archive of Ryukyuan recordings. */
  readonly VITE_RYUKYU_AUDIO_BASE_URL?: string;
  /** Base addresses, without a slash at the end, of the archives of other recordings. */
  readonly VITE_HAKKA_AUDIO_BASE_URL?: string;
  readonly VITE_KOREAN_AUDIO_BASE_URL?: string;
  readonly VITE_MONGOLIAN_AUDIO_BASE_URL?: string;
  readonly VITE_YAO_AUDIO_BASE_URL?: string;
}

declare module 'opencc-js/dict/*' {
  const pairs: string;
  export default pairs;
}
