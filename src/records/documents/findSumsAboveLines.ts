import { type AmountRow, type AmountRowKind, TABLE_TOTAL_WORDS } from './expenseSums';
import { cellText } from './sheetCells';

/** A sum above its lines, such as "TYRES 1,200,000" above each tyre with its date and truck. */
interface Section {
  readonly at: number;
  readonly end: number;
  readonly hasDays: boolean;
}

const filled = ({ cells }: AmountRow) => cells.filter((cell) => cellText(cell)).length;
const isTotal = ({ dateSource, cells }: AmountRow) =>
  dateSource === 'none' && cells.some((cell) => TABLE_TOTAL_WORDS.test(cellText(cell)));
const sumOf = (rows: readonly AmountRow[]) => rows.reduce((sum, { total }) => sum + total, 0);
const isSame = (one: number, other: number) => Math.abs(one - other) < 1;

/** Finds the lines that add up to the row above them, which must have fewer filled cells. */
function sectionAt(rows: readonly AmountRow[], at: number): Section | null {
  const [head, next] = [rows[at], rows[at + 1]];
  if (!head || !next || head.dateSource !== 'none' || isTotal(head) || filled(head) >= filled(next)) return null;
  let [left, end] = [head.total, at + 1];
  for (let row = rows[end]; row && left >= 1 && row.total > 0 && !isTotal(row); row = rows[end]) {
    left -= row.total;
    end += 1;
  }
  const hasDays = rows.slice(at + 1, end).every(({ dateSource }) => dateSource !== 'none');
  return isSame(left, 0) ? { at, end, hasDays } : null;
}

/**
 * Finds rows that sum up the lines below them. They are `aside` if the table's total leaves them out, or if the whole
 * table consists of such sections. Without a total, a row that equals several dated lines is `open`.
 */
export function findSumsAboveLines(all: readonly AmountRow[]): ReadonlyMap<number, AmountRowKind> {
  // The rows below the last total say how it was paid.
  const last = all.findLastIndex(isTotal);
  const rows = last < 0 ? all : all.slice(0, last + 1);
  const sections: Section[] = [];
  for (let at = 0; at < rows.length; ) {
    const section = sectionAt(rows, at);
    if (section) sections.push(section);
    at = section?.end ?? at + 1;
  }
  const heads = new Set(sections.map(({ at }) => at));
  const costs = rows.filter((row) => !isTotal(row));
  const lines = rows.filter((row, at) => !isTotal(row) && !heads.has(at));
  const totals = rows.filter(isTotal).map(({ total }) => total);
  const states = (sum: number) => totals.some((total) => isSame(total, sum));
  const areSeveral = sections.some(({ at, end }) => end - at > 2);
  const inSections = sections.reduce((sum, { at, end }) => sum + end - at, 0);
  const isWhole = sections.length > 1 && areSeveral && inSections === costs.length;
  const isProven = !states(sumOf(costs)) && (isWhole || states(sumOf(lines)));
  return new Map(
    sections.flatMap(({ at, end, hasDays }): [number, AmountRowKind][] => {
      if (isProven) return [[at, 'aside']];
      return hasDays && end - at > 2 && totals.length === 0 ? [[at, 'open']] : [];
    }),
  );
}
