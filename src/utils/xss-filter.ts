import DOMPurify from 'dompurify';
import { OldestFirst } from './OldestFirst';

export { escapeHtml } from './escapeHtml';

const cleaned = new OldestFirst<string>();

/**
 * Markup that never belongs to a drawing. Removing it may join new tags: DOMPurify's allow-list
 * catches those.
 */
const UNWANTED: readonly RegExp[] = [
  /<script\b[\s\S]*?<\/script>/gi,
  /\s*on\w+\s*=\s*["'][^"']*["']/gi,
  /\s*on\w+\s*=\s*[^\s>]*/gi,
  /javascript\s*:/gi,
  /data\s*:\s*text\/html/gi,
  /<(iframe|embed|object|link|meta|base)\b[^>]*>/gi,
  /<\/(iframe|embed|object)>/gi,
];

/** Leaves only drawing elements and attributes; the result always stands in an svg element. */
export function sanitizeSvg(text: unknown): string {
  if (typeof text !== 'string' || !text) return '';
  const known = cleaned.get(text);
  if (known !== undefined) return known;
  const rest = UNWANTED.reduce((markup, unwanted) => markup.replace(unwanted, ''), text);
  const drawing = /<svg[^>]*>/i.test(rest)
    ? rest
    : `<svg xmlns="http://www.w3.org/2000/svg">${rest}</svg>`;
  return cleaned.set(
    text,
    DOMPurify.sanitize(drawing, { USE_PROFILES: { svg: true, svgFilters: true } }),
  );
}

export const safeRenderSvg = (text: unknown): string => sanitizeSvg(text);

/** Markup that a text may contain: no links, and nothing that could cover the screen. */
const TEXT_MARKUP = {
  ALLOWED_TAGS: (
    'b big blockquote br code dd del div dl dt em figcaption figure h1 h2 h3 h4 h5 h6 hr i img ' +
    'ins li mark ol p pre q rp rt ruby s small span strong sub sup u ul'
  ).split(' '),
  ALLOWED_ATTR: ['alt', 'src'],
};

/** Removes all other markup from a text that came from elsewhere. */
export const sanitizeHtml = (text: string): string => DOMPurify.sanitize(text, TEXT_MARKUP);
