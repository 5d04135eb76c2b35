const loading = new Map<string, Promise<boolean>>();

/**
 * Registers a font file under a family name. The same family loads once; a failure is forgotten,
 * so that the next occasion tries again. Gives whether the face can be used.
 */
export function loadFont(family: string, url: string): Promise<boolean> {
  const known = loading.get(family);
  if (known) return known;
  const attempt = new FontFace(family, `url("${url}")`)
    .load()
    .then((face) => {
      document.fonts.add(face);
      return true;
    })
    .catch(() => {
      loading.delete(family);
      return false;
    });
  loading.set(family, attempt);
  return attempt;
}

const offered = new Set<string>();

/**
 * Registers a font that comes in numbered files, `#` in their address, each for one range of
 * characters: the browser fetches those that it needs.
 */
export function offerFont(family: string, url: string, ranges: readonly string[]): void {
  if (offered.has(family)) return;
  offered.add(family);
  for (const [index, range] of ranges.entries()) {
    const file = url.replace('#', String(index + 1));
    document.fonts.add(new FontFace(family, `url("${file}")`, { unicodeRange: `U+${range}` }));
  }
}

let pen: CanvasRenderingContext2D | null = null;

/**
 * Chinese characters that few phones have. Until their face arrives, a box stands for them, which is
 * narrower: a common character is measured in their place.
 */
const RARE_HAN = /[\u{20000}-\u{3ffff}]/gu;
const COMMON_HAN = '一'; // eslint-disable-line no-restricted-syntax -- only measured, never shown

/** The width of a text in em, drawn in these font families. */
export function lengthInEm(text: string, faces: string): number {
  pen ??= document.createElement('canvas').getContext('2d');
  if (!pen) return Array.from(text).length;
  pen.font = `100px ${faces}`;
  return pen.measureText(text.replace(RARE_HAN, COMMON_HAN)).width / 100;
}

/** The longest word of a text in ems, for texts that are set so that no word breaks. */
export const longestWord = (text: string, faces = 'sans-serif'): string =>
  Math.max(1, ...text.split(/\s+/).map((word) => lengthInEm(word, faces))).toFixed(2);
