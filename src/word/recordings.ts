import { audioArchives } from '@/config';
import type { Clips } from '@/languages/voice';
import type { Row } from '@/text/record';
import { getCdnBaseUrl, isBelow } from '@/utils/cdn';

const isKnown = (address: string) =>
  [getCdnBaseUrl(), ...audioArchives].some((root) => isBelow(root, address));

/**
 * The recordings of a word that may be fetched. Anybody can write a link, so a record from a link
 * may only use sounds of the content store and of the build's archives.
 */
export const recordingsOf = (clips: Clips, { isFromLink }: Row): Clips =>
  isFromLink
    ? clips.map((addresses) => addresses.filter(isKnown)).filter(({ length }) => length > 0)
    : clips;
