import { promiseTimeout } from '@vueuse/core';
import { reactive, shallowReactive } from 'vue';
import { t } from '@/i18n';
import { SCRIPT_FALLBACK, SCRIPT_FONTS, STORE_FONTS } from '@/languages/fonts';
import { lengthInEm, loadFont, offerFont } from '@/platform/fonts';
import { http, wasOutOfReach } from '@/platform/http';
import { getCdnUrl } from '@/utils/cdn';
import { SYLLABLE_SEAM } from './SeamedText';

/** The font families that have loaded. */
const arrived = shallowReactive(new Set<string>());

/** The families for which the store is being asked, or has answered: once is enough. */
const asked = new Set<string>();

/** The family name of the content store's face: its own where a packaged face goes first. */
const storeFace = (family: string): string => (SCRIPT_FONTS[family] ? `${family}-store` : family);

async function loadStoreFace(family = ''): Promise<void> {
  const stored = STORE_FONTS[family];
  if (!stored || asked.has(family)) return;
  asked.add(family);
  const url = getCdnUrl(stored);
  const name = storeFace(family);
  const exists = await http.exists(url);
  if (exists && (await loadFont(name, url))) arrived.add(name);
  else if (exists || wasOutOfReach(url)) asked.delete(family);
}

async function loadFace(family = ''): Promise<void> {
  const font = SCRIPT_FONTS[family];
  if (font?.ranges) offerFont(family, font.file, font.ranges);
  else if (font) {
    if (await loadFont(family, font.file)) arrived.add(family);
  } else await loadStoreFace(family);
}

/** Loads the script's own face first: on a slow line, two at once would both be late. */
async function loadFaces(family: string | undefined): Promise<void> {
  await loadFace(family);
  await loadFace('Latin');
  if (family && SCRIPT_FONTS[family]) void loadStoreFace(family);
}

/** The note beside words whose script has no face, as a text in CSS. */
const noteOf = (family: string | undefined): string | undefined =>
  family && !SCRIPT_FONTS[family] && !arrived.has(family)
    ? JSON.stringify(t('notOriginalScript'))
    : undefined;

const ownFaces = (family: string): string =>
  [...new Set([family, storeFace(family)])].map((name) => `"${name}"`).join(', ');

/** The faces of a script's words, as a style names them. */
export const facesOf = (family: string | undefined): string =>
  family ? `${ownFaces(family)}, ${SCRIPT_FALLBACK}` : SCRIPT_FALLBACK;

/** The length of a text in its script's face, in em; it is measured anew when a face arrives. */
export function lengthInFace(text: string, family: string | undefined): number {
  void arrived.size;
  return lengthInEm(text, facesOf(family));
}

/**
 * Loads a script's face and gives the styles' variables for it: `--script` and `--stand-in` for
 * headwords, which get both from the class `in-script`, and `--script-text` for running text, where
 * the script stands among other writing.
 */
export function useScriptFace(family: string | undefined) {
  void loadFaces(family);
  return reactive({
    '--script': facesOf(family),
    get '--stand-in'() {
      return noteOf(family);
    },
    '--script-text': family ? `var(--text-face), ${ownFaces(family)}` : 'var(--text-face)',
  });
}

/**
 * Milliseconds to wait for a face. Few phones can draw a rare script without its face, but all have
 * Latin letters.
 */
const PATIENCE = { script: 4000, latin: 300 };

/** Waits for the faces of a script; when they are slow, the system's stand in. */
export const scriptFaceReady = (family: string | undefined): Promise<unknown> =>
  Promise.race([
    loadFaces(family),
    loadFace(family).then(() => promiseTimeout(PATIENCE.latin)),
    promiseTimeout(PATIENCE.script),
  ]);

/** A text longer than this, in em, stands larger in two lines. */
const ONE_LINE = 6;
/** Places where a phrase may break: at a space, between syllables, before a note in brackets. */
const SEAMS = new RegExp(`(?<=[^\\S\\u00a0\\u202f])|(?=【)|${SYLLABLE_SEAM.source}`, 'gu');

/**
 * The number of lines in which a word is set, and the length of the longest; `lengthOf` measures.
 */
export function fitWord(
  word: string,
  lengthOf: (text: string) => number,
): { lines: number; length: number } {
  const length = Math.max(1, lengthOf(word));
  const seams = length > ONE_LINE ? Array.from(word.matchAll(SEAMS)) : [];
  const halves = seams.map(({ index }) =>
    Math.max(lengthOf(word.slice(0, index).trimEnd()), lengthOf(word.slice(index))),
  );
  return halves.length > 0 ? { lines: 2, length: Math.min(...halves) } : { lines: 1, length };
}

/**
 * The variables for a headword: its face, and `--lines` and `--length`, from which its size comes;
 * `--whole` is its length in a single line.
 */
export function useHeadword(word: string, family: string | undefined) {
  const face = useScriptFace(family);
  const lengthOf = (text: string) => lengthInFace(text, family);
  const { lines, length } = fitWord(word, lengthOf);
  const whole = Math.max(1, lengthOf(word));
  return { ...face, '--lines': lines, '--length': length.toFixed(2), '--whole': whole.toFixed(2) };
}
