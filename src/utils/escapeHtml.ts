/*
 * Replaces the five characters that have a meaning in markup by entities, and keeps each result
 * under its text, so that a repeated text needs no second replacement.
 */
import { OldestFirst } from './OldestFirst';

const ENTITIES: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#039;',
};

const escaped = new OldestFirst<string>();

/** Makes a text safe to stand inside markup. */
export function escapeHtml(text: unknown): string {
  // Anything but a string gives an empty text, numbers too.
  if (typeof text !== 'string' || !text) return '';
  return (
    escaped.get(text) ??
    escaped.set(
      text,
      text.replace(/[&<>"']/g, (character) => ENTITIES[character] ?? ''),
    )
  );
}
