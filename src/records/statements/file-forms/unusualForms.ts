import { roundedToCents } from '@/core/money/amounts';
import { cellAmount, cellText, normalizeHeader } from '@/records/documents/sheets/sheetCells';
import { DAY_IN_LINE } from '@/records/documents/sheets/sheetDays';
import { SAYS_SUM } from '@/records/statements/balance-proof/settleLines';
import type { Side } from '@/records/statements/figureLine';
import { narratedSide } from '@/records/statements/narratedSide';
import { withAmountsBehind } from '@/records/statements/printed-lines/amountsInFront';
import { AMOUNT } from '@/records/statements/printed-lines/printedAmounts';
import { DAY } from '@/records/statements/printed-lines/printedDays';
import { readStatementRows } from '@/records/statements/readStatementRows';
import type { ReadStatement, StatementLine } from '@/records/statements/statementLine';
import { type Row, sideInWords } from '@/records/statements/tableHeadings';
import { readBalanceRow } from '@/records/statements/tables/balanceRows';
import { rowText } from '@/records/statements/tables/statementTable';

type Rows = readonly Row[];

const BACKWARDS = new RegExp(String.raw`^((?:${AMOUNT}\s+)+)(\D.*?)\s+(${DAY})$`, 'i');
const EACH_AMOUNT = new RegExp(AMOUNT, 'gi');

/** "8,400.00CR 720.00DR VAT 20Oct26": the balance stands first, and the day last. */
function turnedAround(rows: Rows): Rows | null {
  const lines = rows.map(rowText).map((text) => {
    const [, amounts = '', words = '', day = ''] = BACKWARDS.exec(text) ?? [];
    return { text: day ? [day, words, ...(amounts.match(EACH_AMOUNT) ?? []).reverse()].join(' ') : text, day };
  });
  const [dated, others] = [true, false].map((isDated) => lines.filter(({ day }) => (day !== '') === isDated));
  // What the account held before stands below the last line: above them, it is tried as their opening balance.
  return dated?.length ? [...(others ?? []), ...dated].map(({ text }) => [text]) : null;
}

const LEAST_BLOCKS = 2;

/** "Credited: 1,700" in one text says the same. */
function labelAndValue(row: Row): Row {
  const [only, ...others] = row.filter((cell) => cellText(cell));
  const [, label, value] = others.length === 0 ? (/^\s*([a-z][a-z ]*):\s+(\S.*)$/i.exec(cellText(only)) ?? []) : [];
  return label ? [label, value] : [only, ...others];
}

/** "Date | 20 Oct", "Credited | 1,700", "New balance | 73,534", below each other for each entry: a row for each of them. */
function blocksAsRows(rows: Rows): Rows | null {
  const pairs = rows.map(labelAndValue);
  const labelOf = (at: number) => (pairs[at]?.length === 2 ? cellText(pairs[at]?.[0]) : '');
  const first = pairs.findIndex(
    (_, at) => labelOf(at) && pairs.some((_, next) => next > at && labelOf(next) === labelOf(at)),
  );
  const starts = pairs.flatMap((_, at) => (first >= 0 && labelOf(at) === labelOf(first) ? [at] : []));
  if (starts.length < LEAST_BLOCKS) return null;
  const blocks = starts.map((start, place) =>
    pairs.slice(start, starts[place + 1]).filter(({ length }) => length === 2),
  );
  const labels = [...new Set(blocks.flatMap((block) => block.map(([label]) => cellText(label))))];
  const entries = blocks.map((block) =>
    labels.map((label) => block.find(([each]) => cellText(each) === label)?.[1] ?? ''),
  );
  return [...pairs.slice(0, first), labels, ...entries];
}

/** "5 items" sums them up. */
const IS_COUNT = /\b\d{1,3} [a-z]{3,}s$/i;
const ENDS_IN_AMOUNT = new RegExp(String.raw`^(.*[a-z].*?)\s+(${AMOUNT}|\d+)$`, 'i');

/** "Money out", "Bank charges": which way the money below it went; 0 for any other text. */
function sideOfTitle(text: string): Side {
  return ENDS_IN_AMOUNT.test(text) ? 0 : sideInWords(normalizeHeader(text)) || narratedSide(text);
}

/** "DAY SUMMARY 20 October 2026", and below it what came in and went out under titles that say so, if the balances agree. */
function sectionsOfDay(printed: Rows): Rows | null {
  const rows = withAmountsBehind(printed.map(rowText)).map((line) => [line]);
  const [day, another] = new Set(rows.map(rowText).join('\n').match(DAY_IN_LINE));
  const balances = rows.flatMap((row) => readBalanceRow(row) ?? []);
  const [opening, closing] = [false, true].map((isLast) => balances.find((each) => each.isLast === isLast));
  const start = rows.findIndex((row) => sideOfTitle(rowText(row)) !== 0);
  if (!day || another || !opening || !closing || balances.length > 2 || start < 0) return null;
  let [side, title] = [0, ''];
  // What stands below the closing balance, such as the notes that were counted, has moved nothing.
  const end = rows.findLastIndex((row) => readBalanceRow(row)?.isLast);
  const lines = rows.slice(start, end < start ? undefined : end).flatMap((row) => {
    const text = rowText(row);
    const [, words = '', amount] = ENDS_IN_AMOUNT.exec(text) ?? [];
    if (!amount) {
      side = sideOfTitle(text);
      // "Bank charges" says what each line below it is, "Money out" doesn't.
      title = sideInWords(normalizeHeader(text)) === 0 ? `${text}: ` : '';
    }
    return !amount || readBalanceRow(row) || SAYS_SUM.test(words)
      ? []
      : { words: title + words, moved: side * cellAmount(amount) };
  });
  const sum = lines.reduce((total, { moved }) => total + moved, opening.balance);
  if (roundedToCents(sum) !== closing.balance || lines.some(({ words, moved }) => moved === 0 || IS_COUNT.test(words)))
    return null;
  return [
    ...rows.slice(0, start),
    ['Date', 'Details', 'Debit', 'Credit', 'Balance'],
    [day, 'Opening balance', '', '', opening.balance],
    ...lines.map(({ words, moved }) => [day, words, moved < 0 ? -moved : '', moved > 0 ? moved : '', '']),
    [day, 'Closing balance', '', '', closing.balance],
  ];
}

/** What no balance bears out waits for a person. */
function withoutGuesses({ movement, ...line }: StatementLine): StatementLine {
  const isGuessed = movement.is === 'moved' && movement.by !== 'balance';
  return { ...line, movement: isGuessed ? { is: 'open', size: Math.abs(movement.amount) } : movement };
}

/** For a file in which nothing else finds a line; null where its balances don't bear out what is read. */
export function readUnusualStatement(rows: Rows): ReadStatement | null {
  for (const form of [turnedAround, blocksAsRows, sectionsOfDay]) {
    const table = form(rows);
    const read = table && readStatementRows(table);
    // No balance may stand before the oldest line.
    const isProven = read && read.proof.proven > 0 && read.proof.proven >= read.lines.length - 1;
    if (isProven && read.proof.doubts === 0) return { ...read, lines: read.lines.map(withoutGuesses) };
  }
  return null;
}
