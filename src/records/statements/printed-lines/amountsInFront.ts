/*
 * Moves amounts that stand before the words of a line to its end, where textLines reads them.
 * Marks of debit and credit first go behind their amounts as CR or DR; then each line is cut into
 * day, words, figures and a labelled balance. The lines are rebuilt only if each has figures in
 * front or is a balance row, a sum or without amounts; otherwise just the marks differ.
 * Neighbouring lines tell which figure is the balance, so their printed order matters.
 */
import { SAYS_SUM } from '@/records/statements/balance-proof/settleLines';
import { printedFigure } from '@/records/statements/printedFigure';
import { readBalanceRow } from '@/records/statements/tables/balanceRows';
import { AMOUNT } from './printedAmounts';
import { BEGINS } from './printedDays';

const EACH = new RegExp(AMOUNT, 'gi');
const CENT = 0.011;
/** "- TZS 1,200,000.00" */
const SIGN_APART = /^([-+])\s+(?=(?:tzs|tsh|usd)\b)/i;
/**
 * A word of two letters must follow the amounts, so bare figures don't match. A labelled balance
 * at the end is kept apart, or it would count as an amount among the words.
 */
const IN_FRONT = new RegExp(
  String.raw`^((?:${AMOUNT}\s+)+)(?=.*[a-z]{2})(.*?)((?:\s+(?:bal(?:ance)?|salio)\b[\s.:]*${AMOUNT})?)$`,
  'i',
);
/** "19OCT C 3,400.00", "Oct 19 Debit 25,000.00" */
const MARK = new RegExp(String.raw`(?<=^|\s)([cd])(?:redit|ebit)?\s+(${AMOUNT})(?=\s|$)`, 'gi');
/** "500,000 (in)", "1,350,000 imeingia" */
const MARK_BEHIND = new RegExp(
  String.raw`(${AMOUNT})\s+(?:\((?:(in)|out)\)|(?:i|zi)(?:me|li)(?:(ingia)|toka))(?=\s|$)`,
  'gi',
);

const amountsIn = (text: string) => text.match(EACH) ?? [];

/** A lone letter or word marks an amount where each of the dated lines has one. */
function withMarks(printed: readonly string[]): readonly string[] {
  const lines = printed.map((line) =>
    line.replace(
      MARK_BEHIND,
      (_, amount: string, into?: string, came?: string) => `${amount} ${into || came ? 'CR' : 'DR'}`,
    ),
  );
  const dated = lines.filter((line) => BEGINS.test(line) && amountsIn(line).length > 0);
  const areMarked = dated.length > 1 && dated.every((line) => line.match(MARK));
  return areMarked ? lines.map((line) => line.replace(MARK, '$2 $1R')) : lines;
}

/** How often the figures at one place lead from each to the next by another one that stands beside them. */
function stepsOf(place: 0 | -1, figures: readonly (readonly string[])[]): number {
  const sizes = figures.map((each) => each.map((figure) => printedFigure(figure)?.size ?? 0));
  return sizes.filter((own, at) => {
    const before = sizes[at - 1] ?? [];
    const change = Math.abs((own.at(place) ?? 0) - (before.at(place) ?? 0));
    // The line before counts too: where the newest line is on top, its amount makes the change.
    return change > 0 && [...own, ...before].some((size) => Math.abs(size - change) < CENT);
  }).length;
}

/** "20/10/2026 -25,000.00 SMS alerts" is "20/10/2026 SMS alerts -25,000.00", where all amounts stand in front of their words. */
export function withAmountsBehind(printed: readonly string[]): readonly string[] {
  const lines = withMarks(printed);
  const parts = lines.map((line) => {
    const text = line.trim();
    const [first = ''] = BEGINS.exec(text) ?? [];
    const [, amounts = '', rest = '', balance = ''] =
      IN_FRONT.exec(text.slice(first.length).replace(SIGN_APART, '$1')) ?? [];
    // "3,400.00 CR 19/10/2026 Jengo Cement"
    const day = first || (BEGINS.exec(rest)?.[0] ?? '');
    const words = first ? rest : rest.slice(day.length);
    // An amount left among the words means that this line doesn't have all of them in front.
    return { day, words, balance, figures: amountsIn(words).length > 0 ? [] : amountsIn(amounts) };
  });
  const inFront = parts.flatMap(({ figures }) => (figures.length > 0 ? [figures] : []));
  const isOther = (line: string) =>
    amountsIn(line).length === 0 || readBalanceRow([line.replace(/\s*[cd]r?$/i, '')]) !== null || SAYS_SUM.test(line);
  if (!lines.every((line, at) => parts[at]?.figures.length || isOther(line))) return lines;
  // "1,475,000.00 25,000.00" above "1,465,000.00 10,000.00": the first figures differ by 10,000,
  // which stands there, the last by 15,000, which doesn't. So the balance is first, and reversing
  // puts it last.
  const isBalanceFirst = stepsOf(0, inFront) > stepsOf(-1, inFront);
  return parts.map(({ day, words, balance, figures }, at) => {
    const inOrder = isBalanceFirst ? figures.toReversed() : figures;
    return inOrder.length > 0 ? `${day}${words} ${inOrder.join(' ')}${balance}` : (lines[at] ?? '');
  });
}
