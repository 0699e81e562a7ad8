import { type Entry, signAmounts } from './signAmounts';
import { lineOf, parseMoney, type StatementSheet, statementDays, withDays } from './statementCells';

const MONTH = '(?:jan|feb|mar|apr|may|jun|jul|aug|sep|oct|nov|dec)';
const DAY = [
  String.raw`\d{4}[-/]\d{1,2}[-/]\d{1,2}`,
  String.raw`\d{1,2}[-/.]\d{1,2}[-/.](?:\d{4}|\d\d)`,
  String.raw`\d{1,2}[\s-][a-z]{3,9}[\s-](?:\d{4}|\d\d)`,
  String.raw`${MONTH}[a-z]*\s\d{1,2},?\s\d{4}`,
  String.raw`\d{1,2}[\s-]${MONTH}`,
].join('|');
/** A number or a reference may stand before the day. */
const BEGINS = new RegExp(
  String.raw`^(?:\d{1,4}\.?\s+|[a-z]{1,4}\d{3,}\S*\s+)?((?:${DAY})\b)(?:\s+(?:${DAY})\b)?\s*`,
  'i',
);
/** With groups or cents: a plain number may be a reference. */
const AMOUNT = String.raw`\(?-?(?:\d{1,3}(?:,\d{3})+(?:\.\d\d?)?|\d+\.\d\d)\)?(?:\s?(?:CR|DR)\b)?`;
const AMOUNTS = new RegExp(String.raw`(?:^|\s)((?:(?:${AMOUNT}|[-–—])\s+){0,2}${AMOUNT})\s*$`, 'im');
const EACH = new RegExp(`${AMOUNT}|[-–—](?=\\s)`, 'gi');
const BROUGHT = /\b(?:opening balance|balance (?:b\/?[df]|brought))\b/i;

/** Each begins with its day; what stands below belongs to it. */
function entriesIn(lines: readonly string[]): readonly (readonly string[])[] {
  const entries: string[][] = [];
  for (const line of lines) {
    if (BEGINS.test(line)) entries.push([line]);
    else entries.at(-1)?.push(line);
  }
  return entries;
}

/** The lines of a statement that came as a PDF. Fails where nothing tells money in from money out. */
export function statementRowsFromPdf(texts: readonly string[]): StatementSheet {
  const blocks = entriesIn(texts.map((text) => text.trim()).filter(Boolean));
  const days = statementDays(blocks.map(([line = '']) => BEGINS.exec(line)?.[1]));
  const firstLine = texts.findIndex((text) => BEGINS.test(text.trim()));
  const head = firstLine < 0 ? texts : texts.slice(0, firstLine);
  const entries = blocks.flatMap((block, at): Entry | readonly Entry[] => {
    const text = block.join('\n');
    const day = BEGINS.exec(text);
    const rest = text.slice(day?.[0].length);
    const found = AMOUNTS.exec(rest);
    if (!day || !found) return [];
    const amounts = (found[1] ?? '').match(EACH) ?? [];
    // What follows the amounts is the rest of a long narration, or the foot of the page.
    const narration = rest.slice(0, found.index).replace(/\s+/g, ' ').trim();
    return { date: days[at] ?? '', narration, amounts };
  });
  const opening = head.find((line) => BROUGHT.test(line));
  const openingText = opening?.slice(opening.search(BROUGHT)).match(new RegExp(AMOUNT, 'gi'))?.at(-1);
  const signed = signAmounts(entries, openingText === undefined ? null : parseMoney(openingText), head.join('\n'));
  return { lines: withDays(signed.map(lineOf)), head };
}
