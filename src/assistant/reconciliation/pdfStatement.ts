import type { BankReconLine } from './reconciliationTypes';
import { isMonthFirst, parseDate, withDays } from './statementDays';
import { lineId, parseMoney, type StatementSheet } from './statementRows';

const DAY = String.raw`(?:\d{4}[-/]\d{1,2}[-/]\d{1,2}|\d{1,2}[-/.]\d{1,2}[-/.](?:\d{4}|\d\d)|\d{1,2}[\s-][a-z]{3,9}[\s-](?:\d{4}|\d\d))\b`;
const BEGINS = new RegExp(String.raw`^(${DAY})(?:\s+${DAY})?\s*`, 'i');
/** With groups or cents: a plain number may be a reference. */
const AMOUNT = String.raw`\(?-?(?:\d{1,3}(?:,\d{3})+(?:\.\d\d?)?|\d+\.\d\d)\)?(?:\s?(?:CR|DR)\b)?`;
const AMOUNTS = new RegExp(String.raw`(?:^|\s)((?:(?:${AMOUNT}|[-–—])\s+){0,2}${AMOUNT})\s*$`, 'im');
const EACH = new RegExp(`${AMOUNT}|[-–—](?=\\s)`, 'gi');
const BROUGHT = /\b(?:opening balance|balance (?:b\/?[df]|brought))\b/i;
const IS_BALANCE = /\b(?:(?:opening|closing) balance|balance (?:[bc]\/?[df]|brought|carried))\b/i;
const CREDIT_FIRST = /\b(?:credit|deposits?|money in|paid in)\b.*\b(?:debit|withdrawals?|money out|paid out)\b/i;

const SIGNS_UNKNOWN =
  'Sikuweza kujua pesa iliyoingia na iliyotoka kwenye PDF hii: safu zake hazijatenganishwa, na salio halionyeshi. ' +
  'Pakia statement ya Excel kutoka benk.';

interface Entry {
  readonly date: string;
  readonly narration: string;
  readonly amounts: readonly string[];
}

/** Each begins with its day; what stands below belongs to it. */
function entriesIn(lines: readonly string[]): readonly (readonly string[])[] {
  const entries: string[][] = [];
  for (const line of lines) {
    if (BEGINS.test(line)) entries.push([line]);
    else entries.at(-1)?.push(line);
  }
  return entries;
}

/** The lines of a statement that came as a PDF. Fails where nothing tells money in from money out. */
export function statementRowsFromPdf(texts: readonly string[]): StatementSheet {
  const blocks = entriesIn(texts.map((text) => text.trim()).filter(Boolean));
  const monthFirst = isMonthFirst(blocks.map(([line = '']) => BEGINS.exec(line)?.[1] ?? ''));
  const firstLine = texts.findIndex((text) => BEGINS.test(text.trim()));
  const head = firstLine < 0 ? texts : texts.slice(0, firstLine);
  const entries = blocks.flatMap((block): Entry | readonly Entry[] => {
    const text = block.join('\n');
    const day = BEGINS.exec(text);
    const rest = text.slice(day?.[0].length);
    const found = AMOUNTS.exec(rest);
    if (!day || !found) return [];
    const amounts = (found[1] ?? '').match(EACH) ?? [];
    // What follows the amounts is the rest of a long narration, or the foot of the page.
    const narration = rest.slice(0, found.index).replace(/\s+/g, ' ').trim();
    return { date: parseDate(day[1] ?? '', monthFirst), narration, amounts };
  });
  const opening = head.find((line) => BROUGHT.test(line));
  const openingText = opening?.slice(opening.search(BROUGHT)).match(new RegExp(AMOUNT, 'gi'))?.at(-1);
  const signed = signAmounts(entries, openingText === undefined ? null : parseMoney(openingText), head.join('\n'));
  const lines = signed.map(({ date, narration, amount, balance }, index): BankReconLine => {
    const [debit, credit] = [Math.max(0, -amount), Math.max(0, amount)];
    return { id: lineId(date, index, narration, debit, credit), date, narration, debit, credit, balance };
  });
  return { lines: withDays(lines), head };
}

interface Signed extends Entry {
  /** Below 0 for money that left the account. */
  readonly amount: number;
  readonly balance?: number;
}

/** The columns tell where all three are filled, else the sign beside the amount, else the change of the balance. */
function signAmounts(entries: readonly Entry[], opening: number | null, head: string): readonly Signed[] {
  const balances = entries.map(({ amounts, narration }) =>
    amounts.length > 1 || IS_BALANCE.test(narration) ? parseMoney(amounts.at(-1)) : null,
  );
  const step = isNewestFirst(entries, balances) ? 1 : -1;
  return entries.flatMap((entry, index) => {
    const { amounts, narration } = entry;
    const [text = ''] = amounts;
    const balance = balances[index] ?? undefined;
    if (IS_BALANCE.test(narration)) return [];
    if (amounts.length === 3) {
      const [first, second] = [Math.abs(parseMoney(text)), Math.abs(parseMoney(amounts[1]))];
      return { ...entry, amount: CREDIT_FIRST.test(head) ? first - second : second - first, balance };
    }
    if (/[-(]|\b(?:CR|DR)\b/i.test(text)) return { ...entry, amount: parseMoney(text), balance };
    const before = index + step in balances ? balances[index + step] : opening;
    const change = (balance ?? Number.NaN) - (before ?? Number.NaN);
    if (!isSameAmount(Math.abs(change), parseMoney(text))) throw new Error(SIGNS_UNKNOWN);
    return { ...entry, amount: Math.sign(change) * parseMoney(text), balance };
  });
}

function isSameAmount(one: number, other: number): boolean {
  return Math.abs(one - other) < 0.011;
}

function isNewestFirst(entries: readonly Entry[], balances: readonly (number | null)[]): boolean {
  const [first, second] = entries;
  const [day, lastDay] = [first?.date ?? '', entries.at(-1)?.date ?? ''];
  if (day !== lastDay || !first || !second) return day > lastDay;
  // Within one day the balances tell.
  const change = Math.abs((balances[0] ?? Number.NaN) - (balances[1] ?? Number.NaN));
  return isSameAmount(change, parseMoney(first.amounts[0])) && !isSameAmount(change, parseMoney(second.amounts[0]));
}
