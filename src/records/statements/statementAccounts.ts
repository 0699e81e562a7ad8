import { withColumnsApart } from '@/records/documents/sheets/gluedColumns';
import { cellText } from '@/records/documents/sheets/sheetCells';
import { extractBankStatementMetadata } from '@/records/documents/slips/bankStatementHeader';
import { entriesByBalance } from '@/records/statements/file-forms/entriesByBalance';
import { readStatement } from '@/records/statements/file-forms/statementForms';
import { readBalanceRow } from '@/records/statements/tables/balanceRows';
import { withSideOfList } from '@/records/statements/tables/sideOfList';
import { OF_ACCOUNT, rowText } from '@/records/statements/tables/statementTable';
import { findTable } from '@/records/statements/tables/tableColumns';
import { withWholeDays } from '@/records/statements/tables/wholeDays';
import type { ReadStatement } from './statementLine';
import { isHeadingAgain, type Row } from './tableHeadings';

type Rows = readonly Row[];

/** So far below the number of an account its headings may stand, or what it held at first. */
const HEAD_ROWS = 10;
const OPENING_ROWS = 2;
const MOST_ACCOUNTS = 8;
const IS_NUMBER = /^[a-z]{0,4}[\d-]{6,}$/i;
/** The number of an account is none. */
const ENDS_IN_AMOUNT = /(?<![\d,.])(?!0\d+$|\d{8,}$)\d[\d,]*(?:\.\d\d)?$/;

type Parts = readonly ReadStatement[];

const doubtsIn = (parts: Parts) => parts.reduce((sum, { proof }) => sum + proof.doubts, 0);
const provenIn = (parts: Parts) => parts.reduce((sum, { proof }) => sum + proof.proven, 0);

function cut(rows: Rows, starts: readonly number[]): readonly Rows[] {
  return starts.map((start, place) => rows.slice(start, starts[place + 1]));
}

/** "28/12/2026 Transfer 5,000.00 6,895,000.00" */
const isMoved = (row: Row) => /^\d/.test(rowText(row)) && ENDS_IN_AMOUNT.test(rowText(row)) && !readBalanceRow(row);

/** "A/C 0189 float top up", among the lines of another account, opens none. */
function opensAccount(rows: Rows, at: number): boolean {
  const headings = rows.slice(at, at + HEAD_ROWS).findIndex(isHeadingAgain);
  const opening = rows
    .slice(at, at + 1 + OPENING_ROWS)
    .findIndex((row, place) => place > 0 && readBalanceRow(row)?.isLast === false);
  const begins = headings < 0 ? opening : headings;
  return begins >= 0 && !rows.slice(at + 1, at + begins).some(isMoved);
}

/** Where a row above headings, or an opening balance, names another account than the one before. */
function splitAtTitles(rows: Rows): readonly Rows[] {
  const starts = [0];
  let current: string | undefined;
  for (const [at, row] of rows.entries()) {
    const text = rowText(row);
    const number = OF_ACCOUNT.test(text) ? extractBankStatementMetadata([text]).accountNumber : undefined;
    if (!number || number === current || !opensAccount(rows, at)) continue;
    if (current) starts.push(at);
    current = number;
  }
  return cut(rows, starts);
}

/** At headings that come again; what stands above them names the account. */
function splitAtHeadings(rows: Rows): readonly Rows[] {
  const headings = rows.flatMap((row, at) => (isHeadingAgain(row) ? [at] : []));
  const starts = headings.slice(1).map((at) => {
    let start = at;
    while (start > 0 && !ENDS_IN_AMOUNT.test(rowText(rows[start - 1] ?? []))) start -= 1;
    return start;
  });
  return cut(rows, [0, ...starts]);
}

/** By each column that may name the account of a line. */
function splitsByColumn(rows: Rows): readonly (readonly Rows[])[] {
  const width = rows.reduce((most, row) => Math.max(most, row.length), 0);
  const { day, balance, amounts = [] } = findTable(rows)?.columns ?? {};
  const others = [day, balance, ...amounts.map(({ column }) => column)];
  return Array.from({ length: width }, (_, column) => {
    if (others.includes(column)) return [];
    const numbers = new Set(rows.map((row) => cellText(row[column])).filter((text) => IS_NUMBER.test(text)));
    if (numbers.size > MOST_ACCOUNTS) return [];
    return [...numbers].map((number) => [
      [`Account No: ${number}`],
      ...rows.filter((row) => !numbers.has(cellText(row[column])) || cellText(row[column]) === number),
    ]);
  });
}

const isProven = ({ lines, proof }: ReadStatement) =>
  proof.proven >= Math.max(1, lines.length - 1) && proof.doubts === 0;
/** One without any belongs to the words of another. */
const haveWords = (parts: Parts) => parts.every(({ lines }) => lines.every(({ narration }) => narration));

/** Entries may run over several lines: where that proves more, or tells what each of them was, it is so. */
export function readAccounts(printed: Rows): Parts {
  const areTexts = printed.every(({ length }) => length < 2);
  const apart = areTexts
    ? withColumnsApart(printed.map(([text]) => String(text ?? ''))).map((line) => [line])
    : printed;
  const rows = withWholeDays(apart);
  const parts = readParts(rows);
  const read = parts.length === 1 ? parts.map((part) => withSideOfList(part, rows)) : parts;
  const isWhole = read.length > 0 && read.every(isProven) && haveWords(read);
  const entries = isWhole ? null : entriesByBalance(rows.map(rowText));
  const other = entries ? readParts(entries) : [];
  const least = provenIn(read) + (haveWords(read) || !haveWords(other) ? 1 : 0);
  return provenIn(other) >= least && doubtsIn(other) <= doubtsIn(read) ? other : read;
}

/** A sheet may hold several accounts. Where it doesn't name them, they are apart if only then the balances close. */
function readParts(rows: Rows): Parts {
  const readAll = (parts: readonly Rows[]) => parts.map(readStatement).filter(({ lines }) => lines.length > 0);
  const titled = readAll(splitAtTitles(rows));
  const [whole] = titled;
  if (titled.length !== 1 || !whole || whole.proof.doubts === 0) return titled;
  // Cut small enough, any lines are without a doubt: they must prove more, or as much at headings of their own.
  const atHeadings = readAll(splitAtHeadings(rows));
  const byColumn = splitsByColumn(rows).map(readAll);
  const better = [
    ...(provenIn(atHeadings) >= whole.proof.proven ? [atHeadings] : []),
    ...byColumn.filter((parts) => provenIn(parts) > whole.proof.proven),
  ].filter((parts) => parts.length > 1 && doubtsIn(parts) < whole.proof.doubts);
  return better.toSorted((a, b) => doubtsIn(a) - doubtsIn(b))[0] ?? titled;
}
