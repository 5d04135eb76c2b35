import { SCRIPT_FALLBACK, SCRIPT_FONTS } from '@/languages/fonts';
import { loadFont } from '@/platform/fonts';

/**
 * Loads a script's face and gives the styles' variables for it: `--script` for headwords, and
 * `--script-text` for running text, where the script stands among other writing.
 */
export function useScriptFace(family: string | undefined): Record<string, string> {
  const font = family && SCRIPT_FONTS[family];
  if (font) void loadFont(family, font.file, font.metrics);
  return {
    '--script': family ? `"${family}", ${SCRIPT_FALLBACK}` : SCRIPT_FALLBACK,
    '--script-text': family ? `var(--text-face), "${family}"` : 'var(--text-face)',
  };
}

const PATIENCE = 800;

/** Waits for a script's face; a slow one isn't waited for long, the system's faces stand in. */
export async function scriptFaceReady(family: string | undefined): Promise<void> {
  const font = family && SCRIPT_FONTS[family];
  if (!font) return;
  const patience = new Promise((resolve) => setTimeout(resolve, PATIENCE));
  await Promise.race([loadFont(family, font.file, font.metrics), patience]);
}
