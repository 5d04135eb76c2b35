import { http, isOutOfReach } from '@/platform/http';
import { getCdnUrl } from '@/utils/cdn';
import { isDescription, parseIdsStructure, type IdsStructure, type Position } from './structures';

/** The file names of a character's forms for each place, the best fit first. */
const VARIANTS: Readonly<Record<Position, string>> = {
  left: '01-var-001 01 08 07 j',
  right: '02-var-001 02 08 07 j',
  top: '03-var-001 03 09 j 07',
  bottom: '04-var-001 04 14 24 09 j 07',
  surround: '05-var-001 05 10 11 15 07 j',
  'surround-inner': '06-var-001 06 07 j',
  general: '07-var-001 07 j',
};

const fileOf = (name: string) => getCdnUrl(`zaozi/${name}.svg`);

export const getUnicodeHexForChar = (character: string): string =>
  (character.codePointAt(0) ?? 0).toString(16);

export const buildGlyphUrls = (hex: string, position: Position): string[] => [
  ...VARIANTS[position].split(' ').map((variant) => fileOf(`u${hex}-${variant}`)),
  fileOf(`u${hex}`),
];

/** The name under which a whole description may have a glyph of its own. */
export const getCompositeNameForStructure = ({ symbol, components }: IdsStructure): string =>
  [
    `u${getUnicodeHexForChar(symbol)}`,
    ...components.map((part) =>
      isDescription(part)
        ? getCompositeNameForStructure(parseIdsStructure(part))
        : `u${getUnicodeHexForChar(part)}`,
    ),
  ].join('-');

const DRAWABLE =
  /<path\b[^>]*\sd\s*=\s*"[^"]*"|<polygon\b[^>]*\spoints\s*=\s*"[^"]*"|<text\b[^>]*>[^<]*<\/text>/i;

/** The store didn't answer, so nobody knows whether the glyph exists. */
export class NoAnswer extends Error {}

/** A glyph, or "" where the store has none; undefined when the answer may not come from the store. */
async function requestSvg(url: string): Promise<string | undefined> {
  const { status, body } = await http.text(url);
  if (isOutOfReach(status)) throw new NoAnswer();
  if (status === 404) return '';
  if (status !== 200 || body === null) return undefined;
  return body.includes('<svg') && DRAWABLE.test(body) ? body : '';
}

/** Milliseconds for which an answer is kept. A missing glyph is soon asked for again. */
const LIFETIME = { found: 1_800_000, missing: 30_000 };

/** The glyphs of the content store; each is asked for once, however often it is needed. */
export function useGlyphStore() {
  const known = new Map<string, { svg: Promise<string | undefined>; until: number }>();

  function once(key: string, ask: () => Promise<string | undefined>): Promise<string | undefined> {
    const last = known.get(key);
    if (last && last.until > Date.now()) return last.svg;
    const entry = { svg: ask(), until: Date.now() + LIFETIME.found };
    known.set(key, entry);
    entry.svg.then(
      (svg) => {
        if (!svg) entry.until = Date.now() + LIFETIME.missing;
      },
      () => known.delete(key),
    );
    return entry.svg;
  }

  async function firstOf(urls: readonly string[]): Promise<string | undefined> {
    let svg: string | undefined;
    for (const url of urls) {
      svg = await requestSvg(url);
      if (svg) return svg;
    }
    // The last answer was a web page: from a store that has no such file, or from a network that
    // wants a sign-in first.
    if (svg === undefined) throw new NoAnswer();
    return svg;
  }

  return {
    /** A character in the form for its place. */
    character: (character: string, position: Position) =>
      once(`${character}_${position}`, () =>
        firstOf(buildGlyphUrls(getUnicodeHexForChar(character), position)),
      ),
    /** The glyph of a whole description, if somebody has drawn one. */
    composite: (structure: IdsStructure) => {
      const name = getCompositeNameForStructure(structure);
      return once(name, () => requestSvg(fileOf(name)));
    },
  };
}

export type GlyphStore = ReturnType<typeof useGlyphStore>;
