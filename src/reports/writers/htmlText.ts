import { reportCellText } from './reportModel';

// biome-ignore lint/suspicious/noControlCharactersInRegex: finding them is the point
const CONTROL_CHARACTERS = /[\u0000-\u0008\u000B\u000C\u000E-\u001F\u007F]/g;

const ENTITIES: Readonly<Record<string, string>> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };

/** Makes a text safe to stand in a document or in a quoted attribute. */
export function escapeHtml(text: string): string {
  return text.replace(/[&<>"]/g, (character) => ENTITIES[character] ?? character);
}

/** A value as one line of a printed report. */
export function printedText(value: unknown): string {
  const text = reportCellText(value).replace(CONTROL_CHARACTERS, '');
  return escapeHtml(text.replace(/\r\n?|\n/g, ' ').trim());
}
