import type { ExpenseTable, TableLine } from '@/records/documents/cost-tables/expenseTables';
import { normalizeHeader } from '@/records/documents/sheets/sheetCells';
import { dayInFileName } from '@/records/documents/sheets/sheetDays';
import { plateNamedIn } from '@/records/trucks/plates';
import { isBare, provenBelow } from './belowLines';
import type { AmountRow } from './expenseSums';

/** "Total" may be the station whose sheet it is. */
const SUMMARY = /\b(?:summary|muhtasari|recap|pivot|consolidated|jumla)\b/i;

/** What the lines of a summary are sums of: a truck's, a kind's, what a truck had of that kind, or all of a day. */
function keysOf({ truck, text, day, titleDay }: TableLine, { paperDay, sheetName }: ExpenseTable): readonly string[] {
  const kind = normalizeHeader(text('type') || text('description') || text('supplier'));
  const plate = plateNamedIn(truck);
  const ofBoth = plate && kind && `${plate} ${kind}`;
  const names = [ofBoth, plate, kind].filter(Boolean);
  return [...names, day ?? titleDay ?? paperDay ?? dayInFileName(sheetName) ?? ''];
}

/** Is each line the sum of several others? One for one, undated lines may repeat dated ones. */
function sumsUp(table: ExpenseTable, others: readonly ExpenseTable[]): boolean {
  const sums = new Map<string, { total: number; spent: number; count: number }>();
  const lines = others.flatMap((other) => other.lines.map((line) => ({ line, keys: keysOf(line, other) })));
  for (const { line, keys } of lines.filter(({ line: { doubt } }) => doubt !== 'sum')) {
    for (const key of keys) {
      const { total, spent, count } = sums.get(key) ?? { total: 0, spent: 0, count: 0 };
      sums.set(key, { total: total + line.total, spent: spent + Math.max(0, line.total), count: count + 1 });
    }
  }
  const found = table.lines.map((line) => ({ line, sum: sums.get(keysOf(line, table)[0] ?? '') }));
  // What came into a till may have a column of its own.
  const isEach = found.every(
    ({ line, sum }) => sum && [sum.total, sum.spent].some((each) => Math.abs(each - line.total) <= sum.count),
  );
  const ofSeveral = found.filter(({ sum }) => (sum?.count ?? 0) > 1).length;
  // With a day of its own, a single line may be as much by chance.
  return isEach && (hasDays(table) ? ofSeveral > 1 : ofSeveral > 0 || others.some(hasDays));
}

/** "Tunduma 580,000", "All borders", "To be paid": each row of a sheet tells what those of the others come to. */
function isFoot(table: ExpenseTable, others: readonly ExpenseTable[]): boolean {
  const rowsOf = ({ lines, sheetName }: ExpenseTable) =>
    lines.map(({ day, words, text, ...line }): AmountRow => {
      const cells = [...words, ...(table.sheetName === sheetName ? [] : [sheetName])];
      return { ...line, cells, day: day ? 'own' : 'none', hasOwnFacts: false, isNumbered: text('document') !== '' };
    });
  const rows = rowsOf(table);
  const proven = provenBelow(others.flatMap(rowsOf), { rows, sums: new Set(), besides: [], balances: [] });
  return rows.length > 0 && rows.every(isBare) && proven.size === rows.length;
}

function hasDays({ lines }: ExpenseTable): boolean {
  return lines.some(({ day }) => day !== null);
}

/** Does the table only sum up others of its workbook? Booked beside them, everything would be booked twice. */
export function isSummary(table: ExpenseTable, tables: readonly ExpenseTable[]): boolean {
  const isNamed = ({ sheetName, title }: ExpenseTable) => SUMMARY.test(`${sheetName} ${title}`);
  const others = tables.filter((other) => other !== table && other.lines.length > 0);
  if (isNamed(table) && !hasDays(table) && !others.every(isNamed)) return true;
  if (isFoot(table, others.filter(hasDays))) return true;
  return [...others.map((other) => [other]), others, others.filter(hasDays)].some(
    (each) => each.length > 0 && sumsUp(table, each),
  );
}
