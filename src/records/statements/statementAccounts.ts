import { extractBankStatementMetadata } from '../documents/bankStatementHeader';
import { cellText } from '../documents/sheetCells';
import { readStatementRows } from './readStatement';
import type { ParsedStatement } from './statementLine';
import { rowText } from './statementTable';
import { findStatementTable } from './tableColumns';
import { isRepeatedHeading, type SheetRow } from './tableHeadings';

type Rows = readonly SheetRow[];

const TITLE = /^\W*(?:bank )?(?:account|a\/c|acc|akaunti)\b/i;
/** Largest number of rows between an account number and its headings. */
const HEAD_ROWS = 10;
const MOST_ACCOUNTS = 8;
const IS_NUMBER = /^[a-z]{0,4}[\d-]{6,}$/i;
/** An account number isn't an amount. */
const ENDS_IN_AMOUNT = /(?<![\d,.])(?!0\d+$|\d{8,}$)\d[\d,]*(?:\.\d\d)?$/;

type Parts = readonly ParsedStatement[];

const doubtsIn = (parts: Parts) => parts.reduce((sum, { proof }) => sum + proof.doubts, 0);
const provenIn = (parts: Parts) => parts.reduce((sum, { proof }) => sum + proof.proven, 0);

function cut(rows: Rows, starts: readonly number[]): readonly Rows[] {
  return starts.map((start, place) => rows.slice(start, starts[place + 1]));
}

/** Splits the sheet where a row above headings names another account. */
function splitAtTitles(rows: Rows): readonly Rows[] {
  const starts = [0];
  let current: string | undefined;
  for (const [at, row] of rows.entries()) {
    const text = rowText(row);
    const number = TITLE.test(text) ? extractBankStatementMetadata([text]).accountNumber : undefined;
    if (!number || number === current || !rows.slice(at, at + HEAD_ROWS).some(isRepeatedHeading)) continue;
    if (current) starts.push(at);
    current = number;
  }
  return cut(rows, starts);
}

/** Splits the sheet at repeated headings. The text above them belongs to the next account. */
function splitAtHeadings(rows: Rows): readonly Rows[] {
  const headings = rows.flatMap((row, at) => (isRepeatedHeading(row) ? [at] : []));
  const starts = headings.slice(1).map((at) => {
    let start = at;
    while (start > 0 && !ENDS_IN_AMOUNT.test(rowText(rows[start - 1] ?? []))) start -= 1;
    return start;
  });
  return cut(rows, [0, ...starts]);
}

/** Splits the lines by account number, once for each column that may contain it. */
function splitsByColumn(rows: Rows): readonly (readonly Rows[])[] {
  const width = rows.reduce((most, row) => Math.max(most, row.length), 0);
  const { day, balance, amounts = [] } = findStatementTable(rows)?.columns ?? {};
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

/** Reads all accounts of a sheet. If it doesn't name them, we split it only if the balances add up better that way. */
export function readStatementAccounts(rows: Rows): Parts {
  const readAll = (parts: readonly Rows[]) => parts.map(readStatementRows).filter(({ lines }) => lines.length > 0);
  const titled = readAll(splitAtTitles(rows));
  const [whole] = titled;
  if (titled.length !== 1 || !whole || whole.proof.doubts === 0) return titled;
  // Small parts always seem right. So a split must prove more lines, or as many if each part has its own headings.
  const atHeadings = readAll(splitAtHeadings(rows));
  const byColumn = splitsByColumn(rows).map(readAll);
  const better = [
    ...(provenIn(atHeadings) >= whole.proof.proven ? [atHeadings] : []),
    ...byColumn.filter((parts) => provenIn(parts) > whole.proof.proven),
  ].filter((parts) => parts.length > 1 && doubtsIn(parts) < whole.proof.doubts);
  return better.toSorted((a, b) => doubtsIn(a) - doubtsIn(b))[0] ?? titled;
}
