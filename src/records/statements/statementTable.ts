import { type Cell, cellAmount, cellText } from '../documents/sheetCells';
import { isBalanceLabel } from './balanceLabel';
import { TOTAL_WORDS } from './determineLineMovements';
import type { MoneyDirection, StatementFigure } from './figureLine';
import { readCellFigure } from './printedFigure';
import { readStatementDates, type StatementDateRange } from './statementDates';
import { fillMissingDates, type RawStatement, type RawStatementLine } from './statementLine';
import { readCellDirection, type StatementTable } from './tableColumns';
import { isDateCell, isRepeatedHeading, type SheetRow } from './tableHeadings';

/** No money moved on these lines. Wallets list failed payments, and banks list holds. */
const NOT_DONE = /\b(?:fail|declin|cancel|reject|pend|hold|held|expired|process)/i;

/** Such as "--- page 1 ---". */
const PAGE = /^\W*(?:page|ukurasa)\W*\d/i;

/** A total in a single cell, such as "Total in 91,788,000.00". */
const STATES_SUM = /\b(?:totals?|jumla|sum)\b.*\d$/i;

export const rowText = (row: SheetRow) => row.map(cellText).filter(Boolean).join(' ');

/** The lines of a table with their figures, before we know what they moved. */
export function readStatementTableLines(
  rows: readonly SheetRow[],
  { columns, firstRow, headingRow }: StatementTable,
  period: StatementDateRange | null,
): RawStatement {
  const body = rows.slice(firstRow);
  const at = (row: SheetRow, column: number | null): Cell => (column === null ? undefined : row[column]);
  const ownDays = readStatementDates(
    body.map((row) => at(row, columns.day)),
    period,
  );
  const days = fillMissingDates(ownDays);
  const signsOf = columns.amounts.map(({ column }) => body.flatMap((row) => readCellFigure(row[column]) ?? []));
  /** Withdrawals may all have a minus. If only a few do, these are reversals. */
  const areMostlyBelow = signsOf.map(
    (figures) => figures.filter(({ sign }) => sign < 0).length * 2 > figures.filter(({ size }) => size > 0).length,
  );
  const hasSigns = signsOf.map((figures) => figures.some(({ sign }) => sign < 0));

  const sideOf = (
    place: number,
    heading: MoneyDirection,
    sign: MoneyDirection,
    direction: MoneyDirection,
  ): MoneyDirection => {
    if (heading !== 0) return sign < 0 && !areMostlyBelow[place] ? (heading === 1 ? -1 : 1) : heading;
    if (sign !== 0) return sign;
    if (direction !== 0) return direction;
    return hasSigns[place] ? 1 : 0;
  };
  const balances = body.map((row) => (columns.balance === null ? null : readCellFigure(row[columns.balance])));
  const lines: RawStatementLine[] = [];
  /** Text below the headings, such as "Account 0820". */
  const above: string[] = [];
  const lastDated = ownDays.findLastIndex(Boolean);
  let areWrapped = false;
  for (const [index, row] of body.entries()) {
    if (isRepeatedHeading(row) || NOT_DONE.test(cellText(at(row, columns.status)))) continue;
    const direction = readCellDirection(at(row, columns.direction));
    const figures = columns.amounts.flatMap(({ column, side }, place): StatementFigure | readonly StatementFigure[] => {
      const printed = readCellFigure(row[column]);
      return printed && printed.size > 0
        ? { size: printed.size, column, side: sideOf(place, side, printed.sign, direction) }
        : [];
    });
    const balance = balances[index] ?? null;
    const [day = '', ownDay = ''] = [days[index], ownDays[index]];
    const own = cellText(at(row, columns.narration));
    const told = [columns.narration ?? 0, ...columns.besides].toSorted((a, b) => a - b);
    const narration = own ? rowText(told.map((column) => row[column])) : textBeside(row, columns.day);
    const before = lines.at(-1);
    if (!ownDay && figures.length === 0 && !balance) {
      // The rest of a long narration.
      const isAlone = row.filter((cell) => cellText(cell)).length === 1;
      // A balance below the last line, such as "Baki 40,800,000" ("baki" means balance).
      const isBalance = before?.balance != null && cellAmount(narration) === Math.abs(before.balance);
      const isFoot = isBalance || PAGE.test(narration) || isBalanceLabel(narration) || STATES_SUM.test(narration);
      if (!before && narration) above.push(rowText(row));
      const isRest = narration && isAlone && !isFoot;
      const isBelow = before?.row === firstRow + index - 1 && (before.hasOwnDay || !TOTAL_WORDS.test(before.narration));
      // Text below the last line is the end of the file, unless other narrations take several rows, too.
      if (isRest && index > lastDated && lines.length > 1 && !areWrapped) continue;
      if (isRest && before && isBelow) {
        areWrapped = true;
        lines[lines.length - 1] = { ...before, row: firstRow + index, narration: `${before.narration} ${narration}` };
      }
      continue;
    }
    // The date may be in one row, and the amount in the next.
    const isBegun = before && !ownDay && before.hasOwnDay && before.figures.length === 0 && before.balance === null;
    if (isBegun) lines.pop();
    const joined = (...texts: readonly string[]) => texts.filter(Boolean).join(' ');
    lines.push({
      row: firstRow + index,
      day,
      hasOwnDay: ownDay !== '' || isBegun === true,
      narration: isBegun ? joined(before.narration, narration) : narration,
      figures,
      balance: balance && (balance.sign < 0 ? -balance.size : balance.size),
      text: isBegun ? joined(before.text, rowText(row)) : rowText(row),
    });
  }
  return {
    lines,
    headerLines: [
      ...rows.slice(0, headingRow).map(rowText).filter(Boolean),
      ...sharedTexts(rows, { columns, firstRow, headingRow }),
      ...above,
    ],
    loose: [
      ...rows.slice(0, headingRow).flat(),
      ...columns.otherBalances.flatMap((column) => [body[0]?.[column], body.at(-1)?.[column]]),
    ].flatMap((cell) => readCellFigure(cell)?.size ?? []),
    areBalancesSigned: balances.some((balance) => balance !== null && balance.sign !== 0),
  };
}

/** What all lines have in common, such as "Account Number", describes the file. */
function sharedTexts(rows: readonly SheetRow[], { columns, firstRow, headingRow }: StatementTable): readonly string[] {
  const [first = []] = rows.slice(firstRow);
  const headings = rows[headingRow] ?? [];
  return headings.flatMap((heading, at) => {
    const text = cellText(first[at]);
    const isOfLines = [columns.narration, columns.day, columns.balance].includes(at) || firstRow === headingRow;
    return text && !isOfLines && rows.slice(firstRow).every((row) => cellText(row[at]) === text)
      ? [`${cellText(heading)}: ${text}`]
      : [];
  });
}

/** Other words on the line, if it has no narration. */
function textBeside(row: SheetRow, day: number | null): string {
  return row
    .filter((cell, at) => (at !== day || !isDateCell(cell)) && /[a-z]/i.test(cellText(cell)) && !readCellFigure(cell))
    .map(cellText)
    .join(' ');
}
