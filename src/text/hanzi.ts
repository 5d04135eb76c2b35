/** The simplified form of each traditional character. */
let forms: ReadonlyMap<string, string> = new Map();
/** The places of the common characters, the commonest first. */
let places: ReadonlyMap<string, number> = new Map();

/** What is known of characters comes when somebody searches. */
export async function loadHanzi(): Promise<void> {
  if (forms.size > 0) return;
  const table = await import('./hanzi.json').catch(() => undefined);
  const pairs = table?.forms.match(/../gu) ?? [];
  forms = new Map(pairs.map((pair) => [...pair] as [string, string]));
  places = new Map(Array.from(table?.common ?? '', (sign, place) => [sign, place]));
}

export const simplified = (text: string): string =>
  text.replace(/\p{Script=Han}/gu, (sign) => forms.get(sign) ?? sign);

/** Rare characters stand behind the common ones. */
export const placeOf = (character: string): number =>
  places.get(forms.get(character) ?? character) ?? places.size;
