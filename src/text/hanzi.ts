/** The simplified form of each traditional character. */
let forms: ReadonlyMap<string, string> = new Map();
/** Any of them: most texts hold few, so this is faster than to look each character up. */
let traditional = /(?!)/gu;
/** The rank of each common character; the commonest has 0. */
let places: ReadonlyMap<string, number> = new Map();

/** Loads both tables; only a search needs them. */
export async function loadHanzi(): Promise<void> {
  if (forms.size > 0) return;
  const table = await import('./hanzi.json').catch(() => undefined);
  const pairs = table?.forms.match(/../gu) ?? [];
  forms = new Map(pairs.map((pair) => [...pair] as [string, string]));
  traditional = new RegExp(`[${[...forms.keys()].join('')}]|(?!)`, 'gu');
  places = new Map(Array.from(table?.common ?? '', (sign, place) => [sign, place]));
}

export const simplified = (text: string): string =>
  text.replace(traditional, (sign) => forms.get(sign) ?? sign);

/** The rank of a character; all rare ones share the last. */
export const placeOf = (character: string): number =>
  places.get(forms.get(character) ?? character) ?? places.size;
