import { reportCellText } from './reportModel';

// biome-ignore lint/suspicious/noControlCharactersInRegex: finding them is the point
const CONTROL_CHARACTERS = /[\u0000-\u0008\u000B\u000C\u000E-\u001F\u007F]/g;

const ENTITIES: Readonly<Record<string, string>> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };

/** Escapes a text for HTML, also for attributes in double quotes. */
export function escapeHtml(text: string): string {
  return text.replace(/[&<>"]/g, (character) => ENTITIES[character] ?? character);
}

/** Any value as escaped text on a single line. */
export function singleLineHtml(value: unknown): string {
  const text = reportCellText(value).replace(CONTROL_CHARACTERS, '');
  return escapeHtml(text.replace(/\r\n?|\n/g, ' ').trim());
}
