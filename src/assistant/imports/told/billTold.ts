import { asOneCost } from '@/assistant/imports/split-join/oneCost';
import { plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import { areOfOneBill } from '@/assistant/imports/whole-file/saidOfBill';
import { POST_ALL } from '@/assistant/imports/whole-file/saidOfFile';
import { truckPlatesMatch } from '@/records/trucks/plates';
import type { Fact } from '../../uploads/told/fact';
import type { ExpenseImportRow } from '../importTypes';
import { changesOfLine } from './changesOfLine';
import { type Line, type Lines, mayName, ordersFor, thoseThatSay } from './line';
import { IS_KIND, isAmountOf, isOfLine, kindDecided, kindOfLine, withoutKindsInPassing } from './partsOfLine';

/** Of several papers, each clause may mean one. */
export const areOneBill = (lines: Lines) =>
  lines.length === 1 || (areOfOneBill(lines.map(({ row }) => row)) && !lines.some(({ row }) => row.file.isOwnPaper));

/** A bill as one cost of all that it lists. */
export function wholeOf(lines: Lines): Line | undefined {
  const [main, another] = lines.toSorted((one, other) => other.row.file.total - one.row.file.total);
  if (!main || !another) return main;
  const rows = lines.map(({ row }) => row);
  const isPaidAlike = new Set(rows.map(({ paidBy }) => JSON.stringify(paidBy))).size === 1;
  const { paidBy, ...row } = asOneCost(rows, main.row);
  return { ...main, row: { ...row, ...(isPaidAlike && { paidBy }) }, isOnly: true };
}

/** "Hatujawalipa hawa wa spea": a bill goes by what most of it is for, unless a line is called so. */
const isCalledSo = (fact: Fact, lines: Lines, whole: Line) =>
  fact.is === 'cost' &&
  fact.kind === kindOfLine(whole.row) &&
  !lines.some(({ row }) => row.file.description.toLowerCase().includes(fact.said.toLowerCase()));

/** Does a sentence name some lines of a bill, rather than all of it? */
export function nameSome(facts: readonly Fact[], words: string, lines: Lines): boolean {
  const whole = wholeOf(lines);
  if (!whole || lines.length === 1) return false;
  const figures = facts.flatMap((fact) => (fact.is === 'figure' ? [fact.value] : []));
  // "240,000 imelipwa, 145,000 bado"
  const isOfSum = [...figures, figures.reduce((sum, value) => sum + value, 0)].some((sum) =>
    isAmountOf(sum, whole.row),
  );
  const leavesOut = facts.some(({ is }) => is === 'out');
  const isOfSome = (fact: Fact) =>
    mayName(fact, lines) &&
    !lines.every((line) => mayName(fact, [line])) &&
    (leavesOut || !isCalledSo(fact, lines, whole));
  return !isOfSum && (facts.some(isOfSome) || thoseThatSay(words, lines).length > 0);
}

const PAYMENT: readonly Fact['is'][] = ['paid', 'owed', 'funds', 'wallet'];

/** "Imelipwa, kama risiti inavyosema", "toa petty cash Tunduma": what it says of the payment is so already. */
const agrees = (facts: readonly Fact[], whole: Line) =>
  whole.isOnly &&
  facts.some(({ is }) => PAYMENT.includes(is) || is === 'party') &&
  facts.every(
    (fact) =>
      !fact.isDenied && (PAYMENT.includes(fact.is) || (fact.is === 'out' && fact.mayPay) || mayName(fact, [whole])),
  );

/** "Sio spea", of tyres: what is denied isn't so, and what is said is. */
const deniesOthers = (facts: readonly Fact[], whole: Line) =>
  whole.isOnly &&
  facts.some(({ isDenied }) => isDenied) &&
  facts.every(
    (fact) => ['cost', 'truck', 'day'].includes(fact.is) && isOfLine(fact, whole.row, whole.line) !== fact.isDenied,
  );

const IS_THERE = /(?<!\p{L})(?:tayari|already|\p{L}*sha(?:ingi|andik|wek|rekod|ku)\p{L}*)(?!\p{L})/iu;

/** "Aina iwe escort", where it is one: the summary says so. */
function saysItsKind(facts: readonly Fact[], words: string, whole: Line): boolean {
  const decided = kindDecided(facts);
  const isSaid = decided
    ? kindOfLine(whole.row) === decided
    : facts.every((fact) => mayName(fact, [whole])) && facts.some(({ from }) => IS_KIND.test(words.slice(0, from)));
  return isSaid && facts.every(({ is }) => is === 'cost') && !IS_THERE.test(words);
}

/** "T 105 DYL na T 632 DFU", of a cost that the first one has */
function sharesCost(facts: readonly Fact[], { file }: ExpenseImportRow): boolean {
  const isOwn = facts.flatMap((fact) =>
    fact.is === 'truck' && !fact.isDenied ? truckPlatesMatch(fact.plate, plateOfLine(file)) : [],
  );
  return isOwn.includes(true) && isOwn.includes(false);
}

/** "Toa hii", "ondoa zote" */
const OF_ALL = /(?<!\p{L})(?:hii|hiyo|yote|zote|this|it|all|bill|bili|risiti|receipt)(?!\p{L})/iu;

/** "Toa wheel stud", of "Brake pads, Wheel stud": what is said of one thing that was bought isn't said of the whole cost. */
function namesItem(facts: readonly Fact[], words: string, { file }: ExpenseImportRow): boolean {
  const items = file.description.toLowerCase().split(/\s*,\s*/);
  const isOne = (fact: Fact) =>
    fact.is === 'cost' && items.filter((item) => item.includes(fact.said.toLowerCase())).length === 1;
  const leavesOut = facts.some(({ is }) => is === 'out');
  const changesOne = facts.some(isOne) && facts.some(({ is }) => is !== 'cost');
  return items.length > 1 && !OF_ALL.test(words) && (leavesOut || changesOne);
}

/** The sum of a bill doesn't tell which of its lines has changed. */
const OF_ONE_LINE = /^(?:lita|bei|jumla)\s/;

/** What a sentence says of a single receipt, or of all of a bill, as commands for each of its lines. */
export function billTold(told: readonly Fact[], words: string, lines: Lines): readonly string[] | null {
  const whole = wholeOf(lines);
  if (!whole || namesItem(told, words, whole.row) || sharesCost(told, whole.row)) return null;
  const facts = withoutKindsInPassing(told, words, whole.row);
  const changes = changesOfLine(facts, words, whole);
  if (!changes) return null;
  if (changes.length === 0)
    return agrees(facts, whole) || saysItsKind(facts, words, whole) || deniesOthers(facts, whole) ? [POST_ALL] : null;
  const isOfOne = lines.length > 1 && changes.some((change) => OF_ONE_LINE.test(change));
  return isOfOne ? null : [...new Set(lines.flatMap(({ line }) => ordersFor({ line, changes })))];
}
