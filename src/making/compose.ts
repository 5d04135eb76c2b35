import { toHex, randomBytes } from '@/platform/random';
import { combineSvgs } from './geometry';
import type { GlyphStore } from './glyphs';
import { getComponentPosition, isDescription, parseIdsStructure } from './structures';

export interface Composition {
  svg: string;
  /** Characters that have no glyph, and are drawn as blocks. */
  missing: string[];
}

const BLOCK = '<svg xmlns="http://www.w3.org/2000/svg"><text>?</text></svg>';

export const newId = (): string => `${Date.now()}_${toHex(randomBytes(5)).slice(0, 9)}`;

/** Draws a character from its description. A component may be a description too, and is drawn first. */
export async function combineCharactersWithGlyphWiki(
  text: string,
  glyphs: GlyphStore,
): Promise<Composition> {
  const structure = parseIdsStructure(text);
  const whole = await glyphs.composite(structure);
  if (whole) return { svg: whole, missing: [] };
  const parts = await Promise.all(
    structure.components.map(async (component, place): Promise<Composition> => {
      if (isDescription(component)) return combineCharactersWithGlyphWiki(component, glyphs);
      const svg = await glyphs.character(component, getComponentPosition(structure.symbol, place));
      return svg ? { svg, missing: [] } : { svg: BLOCK, missing: [component] };
    }),
  );
  const drawn = parts.map(({ svg }) => svg);
  return {
    svg: combineSvgs(structure.type, drawn, `combined_${newId()}`),
    missing: [...new Set(parts.flatMap(({ missing }) => missing))],
  };
}
