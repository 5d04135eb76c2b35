import { Refusal } from '../answer';

const ELEMENTS = new Set(
  `svg g defs symbol use title desc path rect circle ellipse line polyline polygon text tspan
   linearGradient radialGradient stop clipPath mask`.split(/\s+/),
);

const ATTRIBUTES = new Set(
  `id class version viewBox preserveAspectRatio width height x y x1 y1 x2 y2 cx cy r rx ry
   fx fy d points dx dy transform opacity fill fill-opacity fill-rule clip-rule clip-path mask
   stroke stroke-width stroke-opacity stroke-linecap stroke-linejoin stroke-miterlimit
   stroke-dasharray stroke-dashoffset offset stop-color stop-opacity gradientUnits
   gradientTransform spreadMethod clipPathUnits maskUnits font-family font-size font-weight
   text-anchor display visibility`.split(/\s+/),
);

const TOKEN =
  /<!--[^]*?-->|<\?[^]*?\?>|<!(?!--)[^>]*>|<\/([\w:-]+)\s*>|<([\w:-]+)((?:\s+[\w:-]+\s*=\s*(?:"[^"<]*"|'[^'<]*'))*)\s*(\/?)>|[^<]+/gy;
const ATTRIBUTE = /([\w:-]+)\s*=\s*(?:"([^"]*)"|'([^']*)')/g;

/**
 * Reads a `style`: drawing programs write colours there. They become attributes, and are checked.
 */
const declarations = (style: string): [name: string, value: string][] =>
  style.split(';').map((declaration) => {
    const [name = '', value = ''] = declaration.split(':');
    return [name.trim(), value.trim()];
  });

function cleanAttributes(source: string): string {
  const given = [...source.matchAll(ATTRIBUTE)].map(
    ([, name = '', quoted, apostrophed]): [string, string] => [name, quoted ?? apostrophed ?? ''],
  );
  const styled = given.flatMap(([name, value]) => (name === 'style' ? declarations(value) : []));
  const all = new Map([...given, ...styled]);
  // Many drawing programs still write the older name.
  const older = all.get('xlink:href');
  if (older && !all.has('href')) all.set('href', older);
  return [...all]
    .filter(([name, value]) => {
      if (name === 'href') return /^#[\w-]+$/.test(value);
      // Escapes and quoted addresses, as image-set() takes them, could lead elsewhere.
      return ATTRIBUTES.has(name) && !/[&\\@"']|url\((?!#)/i.test(value);
    })
    .map(([name, value]) => ` ${name}="${value}"`)
    .join('');
}

/** Writes an SVG anew with the elements and attributes that only draw; all else is left out. */
export function cleanSvg(source: string): string {
  const open: string[] = [];
  let skippedFrom = 0; // depth of the left-out element that is open, 0 when there is none
  let cleaned = '';
  TOKEN.lastIndex = 0;
  while (TOKEN.lastIndex < source.length) {
    const token = TOKEN.exec(source);
    if (!token) throw new Refusal(400, 'svgMalformed');
    const [text, closing, opening, attributes = '', isEmpty] = token;
    if (opening) {
      open.push(opening);
      if (!skippedFrom && !ELEMENTS.has(opening)) skippedFrom = open.length;
      const namespace = open.length === 1 ? ' xmlns="http://www.w3.org/2000/svg"' : '';
      if (!skippedFrom) {
        cleaned += `<${opening}${namespace}${cleanAttributes(attributes)}${isEmpty}>`;
      }
    }
    if (closing && open.at(-1) !== closing) throw new Refusal(400, 'svgMalformed');
    if (closing && !skippedFrom) cleaned += text;
    if (closing || isEmpty) {
      if (skippedFrom === open.length) skippedFrom = 0;
      open.pop();
    }
    if (!text.startsWith('<') && open.length && !skippedFrom) cleaned += text;
  }
  if (open.length || !cleaned.startsWith('<svg')) throw new Refusal(400, 'svgMalformed');
  return cleaned;
}
