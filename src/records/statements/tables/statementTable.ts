import { type Cell, cellAmount, cellText, normalizeHeader, saysSum } from '@/records/documents/sheets/sheetCells';
import { SAYS_SUM } from '@/records/statements/balance-proof/settleLines';
import { isBalanceLabel } from '@/records/statements/balanceLabel';
import type { Figure, Side } from '@/records/statements/figureLine';
import { printedFigure } from '@/records/statements/printedFigure';
import { inheritDays, type RawLine, type RawStatement } from '@/records/statements/statementLine';
import { isDayCell, isHeadingAgain, type Row, sideInWords } from '@/records/statements/tableHeadings';
import { type BalanceRow, readBalanceRow } from './balanceRows';
import { type Period, readStatementDays } from './lineDays';
import { directionOf, type Table } from './tableColumns';
import { haveTitles } from './titlesAbove';

/** What no money has followed: a wallet lists what has failed, a bank what it only holds. */
const NOT_DONE =
  /\b(?:fail|declin|cancel|reject|bounc|dishono|not\b|un(?:clear|present|paid)|pend|hold|held|expired|process|revert|ime(?:shindik|feli|katal|fut|ghair)|haija|inasubiri)/i;

/** Whose names stand in the column that tells of the lines. */
const PAYEES = /\b(?:payees?|paid to|amelipwa|waliolipwa)\b/i;
const PAYERS = /\b(?:payers?|received from|aliyelipa|waliolipa)\b/i;

/** "--- page 1 ---" */
const PAGE = /^\W*(?:page|ukurasa)\W*\d/i;

export const OF_ACCOUNT = /^\W*(?:bank )?(?:account|a\/c|acc|akaunti)\b/i;

/** "Total in 91,788,000.00", in one cell below the lines */
const STATES_SUM = /\b(?:totals?|jumla|sum)\b.*\d$/i;

export const rowText = (row: Row) => row.map(cellText).filter(Boolean).join(' ');

/** "CUSTOMER PAYMENTS" came in, and "FUEL RECEIPTS" are papers. */
const sideOfTitle = (title: string) =>
  sideInWords(/^\w+$/.test(title) ? title : title.replace(/\b(?:payments?|receipts?)\b/g, ' '));

/** "MONEY OUT", above headings that come again, tells of all lines below them. */
function sectionSides(rows: readonly Row[]): ReadonlyMap<number, Side> {
  const titles = rows.flatMap((row, at) => {
    const [title, another] = (rows[at - 1] ?? []).map(cellText).filter(Boolean);
    return title && !another && !/\d/.test(title) && isHeadingAgain(row)
      ? [[at - 1, sideOfTitle(normalizeHeader(title))] as const]
      : [];
  });
  return new Map(titles.length > 1 ? titles : []);
}

const balanceLine = ({ words, balance }: BalanceRow, day: string): RawLine => ({
  ...{ row: -1, day, hasOwnDay: false, narration: 'Balance', figures: [], balance, words },
});

/** What the account held before its lines, and after them, where the file's head says both. */
function withBalancesAbove(lines: readonly RawLine[], head: readonly Row[]): readonly RawLine[] {
  const balances = head.flatMap((row) => readBalanceRow(row) ?? []);
  const [top, end] = [lines[0]?.day ?? '', lines.at(-1)?.day ?? ''];
  const [before, after] = [false, true].map((isLast) => balances.filter((each) => each.isLast === isLast).slice(0, 1));
  const areProven = balances.length > 0 || lines.some(({ balance }) => balance !== null);
  const [above = [], below = []] = top > end ? [after, before] : [before, after];
  return [
    ...above.map((each) => balanceLine(each, top)),
    ...lines.filter(({ narration, hasOwnDay }) => hasOwnDay || !areProven || !saysSum(narration)),
    ...below.map((each) => balanceLine(each, end)),
  ];
}

/** The lines of a table with their figures, still without a judgement. */
export function tableLines(
  rows: readonly Row[],
  { columns, start, headingRow }: Table,
  period: Period | null,
): RawStatement {
  const body = rows.slice(start);
  const at = (row: Row, column: number | null): Cell => (column === null ? undefined : row[column]);
  const ownDays = readStatementDays(
    body.map((row) => at(row, columns.day)),
    period,
  );
  const days = inheritDays(ownDays);
  const signsOf = columns.amounts.map(({ column }) => body.flatMap((row) => printedFigure(row[column]) ?? []));
  /** Withdrawals may all have a minus; a single one of them is a reversal. */
  const areMostlyBelow = signsOf.map(
    (figures) => figures.filter(({ sign }) => sign < 0).length * 2 > figures.filter(({ size }) => size > 0).length,
  );
  const hasSigns = signsOf.map((figures) => figures.some(({ sign }) => sign < 0));

  const sections = sectionSides(rows);
  const headings = rows.slice(headingRow, start).map((row) => cellText(at(row, columns.narration)));
  const namesIn = (names: RegExp) => headings.some((heading) => names.test(heading));
  let section = sections.get(headingRow - 1) ?? (namesIn(PAYEES) ? -1 : namesIn(PAYERS) ? 1 : 0);
  const sideOf = (place: number, heading: Side, sign: Side, direction: Side): Side => {
    if (heading !== 0) return sign < 0 && !areMostlyBelow[place] ? (heading === 1 ? -1 : 1) : heading;
    if (sign !== 0) return sign;
    if (direction !== 0) return direction;
    return section || (hasSigns[place] ? 1 : 0);
  };
  /** A side, a currency or a reference in the same column: the first lacks its amount, and the second its day. */
  const isAnotherLine = (before: Row = [], row: Row) =>
    row.some((cell, column) => {
      const isOfText = [columns.day, columns.narration, ...columns.besides].includes(column);
      return !isOfText && cellText(cell) !== '' && cellText(before[column]) !== '';
    });
  const balances = body.map((row) => (columns.balance === null ? null : printedFigure(row[columns.balance])));
  const lines: RawLine[] = [];
  /** "Account 0820", below the headings or the last line */
  const above: string[] = [];
  const lastDated = ownDays.findLastIndex(Boolean);
  const areTitled = haveTitles(rows);
  let areWrapped = false;
  let title = '';
  for (const [index, row] of body.entries()) {
    const side = sections.get(start + index);
    section = side ?? section;
    // "Sent" tells the side of a payment, too, and "on hold" beside it that there was none.
    const isUndone = [columns.status, columns.direction].some((column) => NOT_DONE.test(cellText(at(row, column))));
    if (side !== undefined || isHeadingAgain(row) || isUndone) continue;
    const direction = directionOf(at(row, columns.direction));
    const [day = '', ownDay = ''] = [days[index], ownDays[index]];
    const ownBalance = columns.balance === null && !ownDay ? readBalanceRow(row) : null;
    if (ownBalance) {
      lines.push({ ...balanceLine(ownBalance, day), row: start + index });
      continue;
    }
    const figures = columns.amounts.flatMap(({ column, side, isFee }, place): Figure | readonly Figure[] => {
      const printed = printedFigure(row[column]);
      if (!printed || printed.size === 0) return [];
      if (isFee) return { size: printed.size, column, side: -1, isFee };
      return { size: printed.size, column, side: sideOf(place, side, printed.sign, direction) };
    });
    const balance = balances[index] ?? null;
    const own = cellText(at(row, columns.narration));
    const texts = [columns.narration ?? 0, ...columns.besides].toSorted((a, b) => a - b);
    const narration = own ? rowText(texts.map((column) => row[column])) : textBeside(row, columns.day);
    const before = lines.at(-1);
    if (!ownDay && figures.length === 0 && !balance) {
      // The rest of a long narration.
      const isAlone = row.filter((cell) => cellText(cell)).length === 1;
      // "Baki 40,800,000", below the last line
      const isBalance = before?.balance != null && cellAmount(narration) === Math.abs(before.balance);
      const isFoot = isBalance || PAGE.test(narration) || isBalanceLabel(narration) || STATES_SUM.test(narration);
      if (narration && (!before || OF_ACCOUNT.test(narration))) above.push(rowText(row));
      const isRest = narration && !isFoot && (isAlone || (own !== '' && cellText(at(row, columns.day)) === ''));
      // "MKUKI CHALINZE", where the days of its lines stand, or below a sum or a balance
      const isTitle = areTitled || (columns.narration !== null && !own && cellText(at(row, columns.day)) !== '');
      const isLine = before && (before.hasOwnDay || (before.figures.length > 0 && !SAYS_SUM.test(before.narration)));
      const isBelow = before?.row === start + index - 1 && isLine && !isTitle;
      // Below the last line stands the foot of the file, unless other lines go on, too.
      if (isRest && index > lastDated && lines.length > 1 && !areWrapped) continue;
      if (isRest && before && isBelow) {
        areWrapped = true;
        lines[lines.length - 1] = {
          ...before,
          row: start + index,
          narration: `${before.narration} ${narration}`,
          end: [before.end, narration].filter(Boolean).join(' '),
        };
      } else if (isFoot || (isRest && isAlone)) title = isFoot ? '' : narration;
      continue;
    }
    // A day may stand above its lines, and the amount below the first words of its line.
    const isBegun =
      before &&
      !ownDay &&
      before.hasOwnDay &&
      before.figures.length === 0 &&
      before.balance === null &&
      !SAYS_SUM.test(narration) &&
      !isAnotherLine(rows[before.row], row);
    if (isBegun) lines.pop();
    const joined = (...texts: readonly string[]) => texts.filter(Boolean).join(' ');
    // A sum ends what stands below its title.
    if (!ownDay && SAYS_SUM.test(narration)) title = '';
    lines.push({
      row: start + index,
      ...(title && { title }),
      day,
      hasOwnDay: ownDay !== '' || isBegun === true,
      narration: isBegun ? joined(before.narration, narration) : narration,
      figures,
      balance: balance && (balance.sign < 0 ? -balance.size : balance.size),
      words: isBegun ? joined(before.words, rowText(row)) : rowText(row),
      ...(columns.direction !== null && direction !== 0 && figures.length === 0 && { lacksAmount: true }),
    });
  }
  return {
    lines: columns.balance === null ? withBalancesAbove(lines, rows.slice(0, headingRow)) : lines,
    head: [
      ...rows.slice(0, headingRow).map(rowText).filter(Boolean),
      ...sharedTexts(rows, { columns, start, headingRow }),
      ...above,
    ],
    loose: [
      ...rows.slice(0, headingRow).flat(),
      ...columns.otherBalances.flatMap((column) => [body[0]?.[column], body.at(-1)?.[column]]),
    ].flatMap((cell) => printedFigure(cell)?.size ?? []),
    areBalancesSigned: balances.some((balance) => balance !== null && balance.sign !== 0),
  };
}

/** "Fuel deposit", as the reason for all payments, is no name of the fuel's own account. */
const OF_PURPOSE = /\b(?:reasons?|purposes?|details|remarks|narrat\w+|descriptions?|maelezo|sababu)\b/i;

/** What all lines have in common is told of the file: "Account Number", "Currency". */
function sharedTexts(rows: readonly Row[], { columns, start, headingRow }: Table): readonly string[] {
  const [first = []] = rows.slice(start);
  const headings = rows[headingRow] ?? [];
  return headings.flatMap((heading, at) => {
    const text = cellText(first[at]);
    const isOfLines = [columns.narration, columns.day, columns.balance].includes(at) || start === headingRow;
    return text &&
      !isOfLines &&
      !OF_PURPOSE.test(cellText(heading)) &&
      rows.slice(start).every((row) => cellText(row[at]) === text)
      ? [`${cellText(heading)}: ${text}`]
      : [];
  });
}

/** Where the narration is empty, any other words of the line. */
function textBeside(row: Row, day: number | null): string {
  return row
    .filter((cell, at) => (at !== day || !isDayCell(cell)) && /[a-z]/i.test(cellText(cell)) && !printedFigure(cell))
    .map(cellText)
    .join(' ');
}
