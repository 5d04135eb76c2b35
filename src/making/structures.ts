/** Where a component stands in its character; a glyph has a form for each place. */
export type Position =
  'left' | 'right' | 'top' | 'bottom' | 'surround' | 'surround-inner' | 'general';

export interface Structure {
  type: string;
  /** The places of its components, in the order in which they are written. */
  positions: readonly Position[];
}

const around: Structure['positions'] = ['surround', 'surround-inner'];

/** How characters are put together, by the symbol that a description begins with. */
export const STRUCTURES: Readonly<Record<string, Structure>> = {
  '⿰': { type: 'left-right', positions: ['left', 'right'] },
  '⿱': { type: 'top-bottom', positions: ['top', 'bottom'] },
  '⿲': { type: 'left-center-right', positions: ['left', 'left', 'right'] },
  '⿳': { type: 'top-center-bottom', positions: ['top', 'top', 'bottom'] },
  '⿴': { type: 'surround', positions: around },
  '⿵': { type: 'surround-top', positions: around },
  '⿶': { type: 'surround-bottom', positions: around },
  '⿷': { type: 'surround-left', positions: around },
  '⿸': { type: 'surround-top-left', positions: around },
  '⿹': { type: 'surround-top-right', positions: around },
  '⿺': { type: 'surround-bottom-left', positions: around },
  '⿻': { type: 'overlay', positions: ['general', 'general'] },
};

export const structureList = Object.keys(STRUCTURES);

export const getRequiredComponentCount = (symbol: string): number =>
  STRUCTURES[symbol]?.positions.length ?? 2;

export interface IdsStructure {
  type: string;
  symbol: string;
  /** Each is a character, or a description of its own. */
  components: string[];
}

const isSymbol = (character = ''): boolean => Object.hasOwn(STRUCTURES, character);
export const isDescription = (text = ''): boolean => isSymbol(text.slice(0, 1));

/** The typed description without spaces, and without the brackets around an example: 【⿰氵多】. */
export const descriptionIn = (typed: string): string => typed.replace(/[\s\p{Cf}【】]/gu, '');

/** The component that begins at a place, and the place behind it. */
export function readOneComponent(
  characters: readonly string[],
  start: number,
): [component: string, next: number] {
  const symbol = characters[start] ?? '';
  let next = start + 1;
  if (!isSymbol(symbol)) return [symbol, next];
  let component = symbol;
  for (let part = getRequiredComponentCount(symbol); part > 0 && next < characters.length; part--) {
    const [text, behind] = readOneComponent(characters, next);
    component += text;
    next = behind;
  }
  return [component, next];
}

/** Reads a description; what stands behind the last component is ignored. */
export function parseIdsStructure(text: string): IdsStructure {
  const [symbol = '', ...rest] = [...text.replace(/\s/g, '')];
  const components: string[] = [];
  for (let at = 0; at < rest.length && components.length < getRequiredComponentCount(symbol);) {
    const [component, next] = readOneComponent(rest, at);
    components.push(component);
    at = next;
  }
  return { type: STRUCTURES[symbol]?.type ?? '', symbol, components };
}

export const getComponentPosition = (symbol: string, index: number): Position =>
  STRUCTURES[symbol]?.positions[index] ?? 'left';

export interface Shortage {
  symbol: string;
  required: number;
  found: number;
}

/** The first structure that lacks components, from the outside in. */
export function findShortage(text: string): Shortage | undefined {
  if (!isDescription(text)) return undefined;
  const { symbol, components } = parseIdsStructure(text);
  const required = getRequiredComponentCount(symbol);
  if (components.length !== required) return { symbol, required, found: components.length };
  for (const component of components) {
    const shortage = findShortage(component);
    if (shortage) return shortage;
  }
  return undefined;
}

/** The number of characters in a description. */
export const countTotalCharacters = (text: string): number =>
  isDescription(text)
    ? parseIdsStructure(text).components.reduce((sum, part) => sum + countTotalCharacters(part), 0)
    : [...text].length;

/** The number of characters that the structures of a description need. */
export function calculateTotalCharacterRequirement(text = ''): number {
  if (!isDescription(text)) return 1;
  const { symbol, components } = parseIdsStructure(text);
  const places = Array.from({ length: getRequiredComponentCount(symbol) });
  return places.reduce<number>(
    (sum, _, place) => sum + calculateTotalCharacterRequirement(components[place]),
    0,
  );
}
