import { cellText } from '@/records/documents/sheets/sheetCells';
import { DAY_PIECE } from '@/records/documents/sheets/sheetDays';
import { TANZANIAN } from '@/records/documents/truck-papers/fleetPlates';
import { SAYS_SUM } from '@/records/statements/balance-proof/settleLines';
import { isHeadingAgain, type Row } from '@/records/statements/tableHeadings';
import { readBalanceRow } from './balanceRows';

const WORD = /[a-z]{3}/i;
/** "HC-0290" */
const REFERENCE = /\b[a-z]{2,3}-\d{3,}\b/gi;

type Kind = 'begin' | 'text' | 'line' | 'wordless';

function kindOf(row: Row): Kind {
  const text = row.join(' ').replace(TANZANIAN, 'lori').replace(REFERENCE, 'namba');
  if (isHeadingAgain(row) || readBalanceRow(row)) return 'begin';
  if (!/\d/.test(text)) return row.length === 1 && WORD.test(text) ? 'text' : 'wordless';
  return WORD.test(text.replace(DAY_PIECE, ' ')) ? 'line' : 'wordless';
}

/** "NURU PETROLEUM", "T 103 DNG", but not "Remarks: parking" */
export const mayBeTitle = (text: string): boolean =>
  kindOf([text]) === 'text' && !text.includes(':') && text.search(REFERENCE) < 0;

/**
 * Does a text that stands alone tell of the lines below it? "MKUKI CHALINZE" does where the first one stands above the
 * first line: there, no narration goes on.
 */
export function haveTitles(rows: readonly Row[]): boolean {
  const kinds = rows.flatMap((row) => {
    const filled = row.map(cellText).filter(Boolean);
    return filled.length > 0 ? kindOf(filled) : [];
  });
  const begin = kinds.indexOf('begin');
  const first = kinds.findIndex((kind, at) => at > begin && kind !== 'begin');
  const below = begin < 0 || kinds[first] !== 'text' ? [] : kinds.slice(first, kinds.lastIndexOf('line') + 1);
  const titles = below.flatMap((kind, at) => (kind === 'text' ? at : []));
  const lines = below.filter((kind) => kind === 'line').length;
  return (
    titles.length > 0 &&
    titles.length < lines &&
    titles.every((at) => below[at + 1] === 'line') &&
    !below.includes('wordless')
  );
}

/** Printed lines with nothing in place of their titles, and for each of them the title that it stands below. */
export function withoutTitles(lines: readonly string[]): {
  readonly lines: readonly string[];
  readonly titles: readonly string[];
} {
  const areTitled = haveTitles(lines.map((line) => [line]));
  let title = '';
  const isTitle = (line: string) => areTitled && kindOf([line]) === 'text';
  const titles = lines.map((line) => {
    title = isTitle(line) ? line : SAYS_SUM.test(line) ? '' : title;
    return title;
  });
  return { lines: lines.map((line) => (isTitle(line) ? '' : line)), titles };
}
