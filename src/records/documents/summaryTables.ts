import { readCellPlate } from '../trucks/plates';
import type { ExpenseTable, ExpenseTableLine } from './expenseTables';
import { normalizeHeader } from './sheetCells';

/** Words for summaries. "Total" isn't among them, because it may be the name of a filling station. */
const SUMMARY = /\b(?:summary|muhtasari|recap|pivot|consolidated|jumla)\b/i;

/** What a line of a summary may be the sum of: a truck, a kind of cost, or both together. */
function keysOf({ truck, readText }: ExpenseTableLine): readonly string[] {
  const kind = normalizeHeader(readText('type') || readText('description') || readText('supplier'));
  const plate = readCellPlate(truck);
  return plate && kind ? [`${plate} ${kind}`, plate, kind] : [plate || kind];
}

/** True if each line sums up several lines of other tables. Lines without a date may also repeat a single one. */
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
  // In a table with dates, one line may equal a sum by chance.
  return isEach && (hasDays(table) ? ofSeveral > 1 : ofSeveral > 0 || others.some(hasDays));
}

function hasDays({ lines }: ExpenseTable): boolean {
  return lines.some(({ day }) => day !== null);
}

/** True if the table only sums up others in its workbook. Recording it too would book all costs twice. */
export function isSummaryTable(table: ExpenseTable, tables: readonly ExpenseTable[]): boolean {
  const isNamed = ({ sheetName, title }: ExpenseTable) => SUMMARY.test(`${sheetName} ${title}`);
  const others = tables.filter((other) => other !== table && other.lines.length > 0);
  if (isNamed(table) && !hasDays(table) && !others.every(isNamed)) return true;
  return [...others.map((other) => [other]), others, others.filter(hasDays)].some(
    (each) => each.length > 0 && sumsUp(table, each),
  );
}
