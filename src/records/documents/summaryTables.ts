import { plateNamedIn } from '../trucks/plates';
import type { ExpenseTable, TableLine } from './expenseTables';
import { normalizeHeader } from './sheetCells';

/** "Total" may be the station whose sheet it is. */
const SUMMARY = /\b(?:summary|muhtasari|recap|pivot|consolidated|jumla)\b/i;

/** What the lines of a summary are sums of: a truck's, a kind's, or what a truck had of that kind. */
function keysOf({ truck, text }: TableLine): readonly string[] {
  const kind = normalizeHeader(text('type') || text('description') || text('supplier'));
  const plate = plateNamedIn(truck);
  return plate && kind ? [`${plate} ${kind}`, plate, kind] : [plate || kind];
}

/** Is each line the sum of several others? One for one, undated lines may repeat dated ones. */
function sumsUp(table: ExpenseTable, others: readonly ExpenseTable[]): boolean {
  const sums = new Map<string, { total: number; count: number }>();
  for (const line of others.flatMap(({ lines }) => lines)) {
    for (const key of keysOf(line)) {
      const { total, count } = sums.get(key) ?? { total: 0, count: 0 };
      sums.set(key, { total: total + line.total, count: count + 1 });
    }
  }
  const found = table.lines.map((line) => ({ line, sum: sums.get(keysOf(line)[0] ?? '') }));
  const isEach = found.every(({ line, sum }) => sum && Math.abs(sum.total - line.total) <= sum.count);
  const ofSeveral = found.filter(({ sum }) => (sum?.count ?? 0) > 1).length;
  // With a day of its own, a single line may be as much by chance.
  return isEach && (hasDays(table) ? ofSeveral > 1 : ofSeveral > 0 || others.some(hasDays));
}

function hasDays({ lines }: ExpenseTable): boolean {
  return lines.some(({ day }) => day !== null);
}

/** Does the table only sum up others of its workbook? Booked beside them, everything would be booked twice. */
export function isSummary(table: ExpenseTable, tables: readonly ExpenseTable[]): boolean {
  const isNamed = ({ sheetName, title }: ExpenseTable) => SUMMARY.test(`${sheetName} ${title}`);
  const others = tables.filter((other) => other !== table && other.lines.length > 0);
  if (isNamed(table) && !hasDays(table) && !others.every(isNamed)) return true;
  return [...others.map((other) => [other]), others, others.filter(hasDays)].some(
    (each) => each.length > 0 && sumsUp(table, each),
  );
}
