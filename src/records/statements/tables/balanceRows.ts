import { cellAmount, cellText, saysSum } from '@/records/documents/sheets/sheetCells';
import { DAY_IN_LINE } from '@/records/documents/sheets/sheetDays';
import { hasOnlyBalanceWords, saysLastBalance } from '@/records/statements/balanceLabel';
import type { Row } from '@/records/statements/tableHeadings';

const BESIDE_WORDS = new RegExp(String.raw`${DAY_IN_LINE.source}|\b\d{1,2}:\d\d\b|\b(?:tzs|tshs?|usd)\b|\$`, 'gi');
/** "95 847 000", "1.250.000", "1,330,000.00" */
const SIZE = String.raw`\d{1,3}(?: \d{3}(?!\d|,\d{3}))+(?:[.,]\d\d?)?|\d[\d.,]*`;
const LABELLED = new RegExp(String.raw`^(.*[a-z].*?)[\s:.=]+(-?\(?(?:${SIZE})\)?)$`, 'i');

export interface BalanceRow {
  readonly words: string;
  readonly balance: number;
  /** "Closing balance", "Balance now" */
  readonly isLast: boolean;
}

/** "Closing balance | 1,330,000": what the account held, on a line of its own; null for any other line. */
export function readBalanceRow(row: Row): BalanceRow | null {
  const words = row.map(cellText).filter(Boolean).join(' ');
  const [, label = '', size] = LABELLED.exec(words.replace(BESIDE_WORDS, ' ').trim()) ?? [];
  if (!size || saysSum(label) || !hasOnlyBalanceWords(label)) return null;
  return { words, balance: cellAmount(size), isLast: saysLastBalance(label) };
}

const MONEY = /\d{1,3}(?:,\d{3})+(?:\.\d\d)?|\d+\.\d\d/g;

/** "Opening balance 120,933,500   Available balance 116,001,500": each of the balances; none for any other line. */
export function balancesBeside(line: string): readonly string[] {
  const ends = [...line.matchAll(MONEY)].map(({ index, 0: size }) => index + size.length);
  const parts = ends.map((end, at) => line.slice(ends[at - 1] ?? 0, end).trim());
  const isWhole = line.slice(ends.at(-1)).trim() === '';
  return parts.length > 1 && isWhole && parts.every((part) => readBalanceRow([part])) ? parts : [];
}

const CENT = 0.011;

/**
 * Whether what an account held at first, with all its lines, comes to what it held at last, where the file says both. Some
 * files print an overdraft without its sign. What it held at first may be `proven`: each page can begin with a balance.
 */
export function reachesEnd(texts: readonly string[], moved: number, proven: number | null): boolean {
  const balances = texts.flatMap((text) => readBalanceRow([text]) ?? []);
  const said = (isLast: boolean) =>
    balances.filter((each) => each.isLast === isLast).flatMap(({ balance }) => [balance, -balance]);
  // "Available at 08:00" is where the first line begins.
  const isFirst = (balance: number) => proven !== null && Math.abs(Math.abs(balance) - Math.abs(proven)) < CENT;
  const [first, last] = [proven === null ? said(false) : [proven], said(true).filter((each) => !isFirst(each))];
  if (first.length === 0 || last.length === 0) return true;
  return first.some((opening) => last.some((closing) => Math.abs(opening + moved - closing) < CENT));
}

const FEW_STEPS = 2;

/** Texts of which each leads from the last balance to its own are lines, though nobody has read them as such. */
export function leadOn(texts: readonly string[]): boolean {
  const rows = texts.map((text) => (text.match(MONEY) ?? []).map((figure) => cellAmount(figure)));
  const steps = rows.filter((figures, at) => {
    const change = Math.abs((figures.at(-1) ?? 0) - (rows[at - 1]?.at(-1) ?? 0));
    return change > 0 && figures.slice(0, -1).some((size) => Math.abs(size - change) < CENT);
  });
  return steps.length >= FEW_STEPS;
}
