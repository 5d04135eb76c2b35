/*
 * Finds the address for a licence's name, at Creative Commons or among our own copies.
 */
import { getCdnUrl } from '@/utils/cdn';

const CREATIVE_COMMONS = 'https://creativecommons.org';

/** The address of a licence's text; "" for a licence that is only named. */
export function licenceAddress(licence = ''): string {
  // "CC BY-SA 3.0 Taiwan" gives "BY-SA", "3.0" and " Taiwan", hence /licenses/by-sa/3.0/tw/.
  // Without a match, `kind` is undefined.
  const [, kind, version, taiwan] = /CC (BY(?:-\w\w)*) (\d\.\d)( Taiwan)?/.exec(licence) ?? [];
  if (kind) {
    const place = taiwan ? 'tw/' : '';
    return `${CREATIVE_COMMONS}/licenses/${kind.toLowerCase()}/${version}/${place}`;
  }
  if (licence.startsWith('CC0')) return `${CREATIVE_COMMONS}/publicdomain/zero/1.0/`;
  if (licence.startsWith('GPL-3.0')) return getCdnUrl('licences/GPL-3.0.txt');
  if (licence.startsWith('Unicode License')) return getCdnUrl('licences/Unicode-3.0.txt');
  return '';
}
