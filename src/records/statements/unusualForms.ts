import { roundedToCents } from '@/core/money/amounts';
import { cellAmount, cellText, normalizeHeader } from '../documents/sheetCells';
import { DAY_IN_LINE } from '../documents/sheetDays';
import { readBalanceRow } from './balanceRows';
import { narratedSide } from './narratedSide';
import { SAYS_SUM } from './settleLines';
import { rowText } from './statementTable';
import { AMOUNT, DAY } from './statementText';
import { type Row, sideInWords } from './tableHeadings';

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

/** "Date | 20 Oct", "Credited | 1,700", "New balance | 73,534", below each other for each entry: a row for each of them. */
function blocksAsRows(rows: Rows): Rows | null {
  const pairs = rows.map((row) => row.filter((cell) => cellText(cell)));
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
  return [...rows.slice(0, first), labels, ...entries];
}

const ENDS_IN_AMOUNT = new RegExp(String.raw`^(.*[a-z].*?)\s+(${AMOUNT}|\d+)$`, 'i');

/** "DAY SUMMARY 20 October 2026", and below it what came in and went out under titles that say so, if the balances agree. */
function sectionsOfDay(rows: Rows): Rows | null {
  const [day, another] = new Set(rows.map(rowText).join('\n').match(DAY_IN_LINE));
  const balances = rows.flatMap((row) => readBalanceRow(row) ?? []);
  const [opening, closing] = [false, true].map((isLast) => balances.find((each) => each.isLast === isLast));
  if (!day || another || !opening || !closing || balances.length > 2) return null;
  const start = rows.findIndex((row) => readBalanceRow(row));
  let [side, title] = [0, ''];
  const lines = rows.slice(start).flatMap((row) => {
    const text = rowText(row);
    const [, words = '', amount] = ENDS_IN_AMOUNT.exec(text) ?? [];
    if (!amount) {
      const told = sideInWords(normalizeHeader(text));
      // "Bank charges" says what each line below it is, "Money out" doesn't.
      [side, title] = told === 0 ? [narratedSide(text), `${text}: `] : [told, ''];
    }
    return !amount || readBalanceRow(row) || SAYS_SUM.test(words)
      ? []
      : { words: title + words, moved: side * cellAmount(amount) };
  });
  const sum = lines.reduce((total, { moved }) => total + moved, opening.balance);
  if (roundedToCents(sum) !== closing.balance || lines.some(({ moved }) => moved === 0)) return null;
  return [
    ...rows.slice(0, start),
    ['Date', 'Details', 'Debit', 'Credit', 'Balance'],
    [day, 'Opening balance', '', '', opening.balance],
    ...lines.map(({ words, moved }) => [day, words, moved < 0 ? -moved : '', moved > 0 ? moved : '', '']),
    [day, 'Closing balance', '', '', closing.balance],
  ];
}

/** Ways to read a file in which no other one finds a line: only balances can tell whether one of them is right. */
export const UNUSUAL_FORMS = [turnedAround, blocksAsRows, sectionsOfDay];
