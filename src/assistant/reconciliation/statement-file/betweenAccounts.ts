/*
 * Recognises a sheet whose rows each name two of the company's accounts, and recasts it as one
 * small statement per paying account. Rows become transfers first, the headings then tell which
 * column paid, and each transfer becomes a line of day, details and amount. It is all or nothing:
 * a sheet that doesn't fit throughout gives null, which leaves it to the caller to read in another
 * way.
 */
import { findAccount } from '@/assistant/money/names/accounts';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { mayBeRate } from '@/records/documents/amounts/exchangedMoney';
import { gridOfText } from '@/records/documents/sheets/printedColumns';
import { cellText } from '@/records/documents/sheets/sheetCells';
import type { WorkbookSheet } from '@/records/documents/sheets/workbookRows';
import { printedFigure } from '@/records/statements/printedFigure';
import { isDayCell } from '@/records/statements/tableHeadings';
import { isNumberIn, plainNumber } from '@/records/treasury/accountNumbers';
import type { AccountSheet } from './accountColumn';

type Row = WorkbookSheet['rows'][number];

/** Heads the account that got the money. */
const GOT_IT = /\b(?:credit\w*|to|into|kwenda|beneficiary|destination)\b/i;

interface Transfer {
  readonly row: Row;
  /** The columns of both accounts, in their order */
  readonly places: readonly [number, number];
  readonly accounts: readonly [JsonRecord, JsonRecord];
}

function transferIn(row: Row, accounts: readonly JsonRecord[]): Transfer | null {
  const found = row.flatMap((cell, at) => {
    // A narration may name another account, too.
    const isNumber = !/\p{L}/u.test(cellText(cell));
    const account = isNumber && accounts.find((each) => isNumberIn(cellText(cell), plainNumber(each.account_number)));
    return account ? [{ at, account }] : [];
  });
  // Exactly two different accounts and a day are needed. A third match makes it unclear who paid
  // whom, so the row is no transfer.
  const [first, second, another] = found;
  if (!first || !second || another || first.account === second.account || !row.some(isDayCell)) return null;
  return { row, places: [first.at, second.at], accounts: [first.account, second.account] };
}

/** Dollars, their rate and the shillings prove each other. */
function exchangeIn(figures: readonly number[]) {
  for (const dollars of figures)
    for (const rate of figures.filter(mayBeRate))
      for (const shillings of figures)
        if (rate !== dollars && Math.abs(dollars * rate - shillings) < 1) return { dollars, rate, shillings };
  return null;
}

/**
 * A list of deals, or of transfers, names two accounts of the company beside each line: as the statement of the one that paid,
 * its lines went to the other one. Null for any other sheet.
 */
export function sheetsOfTransfers(
  sheet: WorkbookSheet,
  accounts: readonly JsonRecord[],
): readonly AccountSheet[] | null {
  // Rows of at most one cell are lines of text, so columns are sought in them first. Without a
  // grid the rows stay as they are.
  const areTexts = sheet.rows.every(({ length }) => length < 2);
  const rows = (areTexts && gridOfText(sheet.rows.map(([text]) => cellText(text)))) || sheet.rows;
  const transfers = rows.flatMap((row) => transferIn(row, accounts) ?? []);
  const [first] = transfers;
  const entries = rows.filter((row) => row.some(isDayCell) && row.some((cell) => printedFigure(cell)));
  // One dated row with a figure but no pair of accounts is enough to refuse the sheet, unless an
  // undated figure stands there, as in a total.
  if (!first || transfers.length < entries.length) return null;
  // The nearest row above the first transfer that isn't blank. The search by identity works
  // because transferIn keeps the row itself.
  const headings = rows.slice(0, rows.indexOf(first.row)).findLast((row) => row.some((cell) => cellText(cell))) ?? [];
  const isTurned =
    GOT_IT.test(cellText(headings[first.places[0]])) && !GOT_IT.test(cellText(headings[first.places[1]]));
  const lines = transfers.flatMap(({ row, places, accounts: both }) => {
    const [from, to] = isTurned ? both.toReversed() : both;
    const isOther = (at: number) => !places.includes(at) && !isDayCell(row[at]);
    const figures = row.flatMap((cell, at) => (isOther(at) ? (printedFigure(cell)?.size ?? []) : []));
    const exchange = exchangeIn(figures);
    // A set, so an amount printed twice counts once. Two different figures that form no exchange
    // leave the amount undefined.
    const [only, another] = new Set(figures);
    // The payer's currency picks the side: of 9000 at 2605, a USD account paid 9000 and any other
    // 23,445,000.
    const amount = exchange
      ? exchange[fieldText(from?.currency) === 'USD' ? 'dollars' : 'shillings']
      : another
        ? undefined
        : only;
    const words = row.filter((cell, at) => isOther(at) && !printedFigure(cell)).map(cellText);
    const details = [...words, 'transfer to', fieldText(to?.account_number), exchange && `rate ${exchange.rate}`];
    const accountId = findAccount(from ? [from] : [], '')?.id;
    return accountId && amount
      ? [{ accountId, row: [row.find(isDayCell) ?? '', details.filter(Boolean).join(' '), amount] }]
      : [];
  });
  // A transfer without an amount or a payer's id was dropped above. The whole sheet is then
  // refused, so that no payment goes missing unnoticed.
  if (lines.length < transfers.length) return null;
  return [...new Set(lines.map(({ accountId }) => accountId))].map((accountId) => ({
    name: sheet.name,
    accountId,
    rows: [
      ['Date', 'Details', 'Money out'],
      ...lines.flatMap((line) => (line.accountId === accountId ? [line.row] : [])),
    ],
  }));
}
