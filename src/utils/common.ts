/*
 * Gives the manifest's version name, or 1.0.0 if it is missing or empty.
 */
import { manifest } from '../manifest';

export const getAppVersion = ({ versionName }: { versionName?: string } = manifest): string =>
  versionName || '1.0.0';
