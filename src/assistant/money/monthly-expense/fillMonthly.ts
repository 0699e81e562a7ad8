import { monthIn, monthPlacesIn } from '@/assistant/reading/amounts-days/months';
import { readShillings } from '@/assistant/reading/amounts-days/readReplyAmount';
import { readReplyDate } from '@/assistant/reading/amounts-days/readReplyDate';
import { asksForWhole, wholeIn } from '@/assistant/reading/amounts-days/wholeBalance';
import { costCalledIn, isCostNamed } from '@/assistant/reading/costs/standingCosts';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { readNote } from '@/assistant/reading/words-left/readNote';
import { businessDay } from '@/core/time/businessTime';
import type { SlipHints } from '@/records/documents/slipHints';
import { mergeSlipHints } from '@/records/documents/slips/mergeSlipHints';
import { normTruckPlate } from '@/records/trucks/plates';
import { isPlateAmong } from './costShares';
import { readTruckChanges } from './leftOutTrucks';
import { isShared, type MonthlyExpenseDraft, paysSeveral } from './monthlyDraft';
import { namesIn } from './monthlyNames';
import { parseExpenseSearchQuery } from './monthlySearch';
import { detectStartMode, isRegistrationSplitPayStart } from './monthlyStart';
import { readSharing } from './sharing';

type Draft = MonthlyExpenseDraft;

/** A new one; whether it is booked, corrected or paid never changes. */
export function startMonthlyExpenseDraft(text: string, words: string): Draft {
  const mode = detectStartMode(words) ?? detectStartMode(text) ?? 'create';
  const isSplit = mode === 'pay' && (isRegistrationSplitPayStart(words) || isRegistrationSplitPayStart(text));
  const empty: Draft = {
    mode,
    date: mode === 'edit' ? '' : businessDay(),
    ...(isSplit && { target: 'registration_name' }),
    ...(mode === 'create' && { month: Number(businessDay().slice(5, 7)) }),
  };
  return mergeMonthlyExpenseFromText(empty, words);
}

/** What a reply says besides names, each of it null where it says nothing. */
interface Told {
  readonly note: string | null;
  /** All but the note. */
  readonly rest: string;
  readonly month: number | null;
  readonly date: string | null;
  readonly facts: Partial<Draft>;
}

/** The draft with what a reply adds or changes. All is read from the user's own words. */
export function mergeMonthlyExpenseFromText(draft: Draft, words: string): Draft {
  const told = readTold(draft, words);
  if (isSearching(draft)) return withSearchWords(draft, told);
  const other = withOtherCost(draft, told);
  if (other) return other;
  if (draft.mode === 'pay' && draft.expense && asksForWhole(told.rest)) return { ...draft, ...told.facts };
  return paysSeveral(draft) ? withPaymentsTold(draft, told) : withNamesTold(draft, told);
}

function readTold(draft: Draft, words: string): Told {
  const { note, rest } = readNote(words);
  const date = readReplyDate(rest);
  const said = isCostPointedOut(draft, rest, date) ? {} : factsIn(words);
  // "Lipa bima yote"
  const isWhole = asksForWhole(rest) || (said.amount === undefined && wholeIn(rest) !== null);
  const whole = draft.mode === 'pay' && isWhole ? draft.expense?.unpaid : undefined;
  const facts = { ...said, ...(whole !== undefined && { amount: whole }) };
  return { note, rest, month: monthIn(rest), date, facts };
}

/** What a reply says besides names. */
export function factsIn(words: string): Partial<Draft> {
  const { note, rest } = readNote(words);
  const [month, date, sharing] = [monthIn(rest), readReplyDate(rest), readSharing(rest)];
  return {
    ...readShillings(rest),
    ...(sharing && { sharing }),
    ...(month !== null && { month }),
    ...(date && { date }),
    ...(note && { description: note }),
  };
}

/** "Ni ile ya tarehe 19 ambayo haijalipwa" says which cost is paid, and not when. */
function isCostPointedOut({ expense }: Draft, words: string, date: string | null): boolean {
  return date !== null && date === expense?.date && /\b(?:ile|ambayo|that|the one|which)\b/i.test(words);
}

/** A cost is looked for first; only then do replies change or pay it. */
function isSearching(draft: Draft): boolean {
  return draft.mode !== 'create' && !isShared(draft) && !draft.expense && !paysSeveral(draft);
}

function withSearchWords(draft: Draft, { note, rest, month, date, facts }: Told): Draft {
  const said = parseExpenseSearchQuery(rest, draft.mode);
  const expenseSearchQuery = said
    ? [calledBefore(draft, said), ...monthsBefore(draft, said), said].join(' ').trim()
    : draft.expenseSearchQuery;
  if (draft.mode === 'edit') return { ...draft, expenseSearchQuery, ...facts };
  // Of a payment, the first amount only helps to find the cost.
  return {
    ...draft,
    expenseSearchQuery,
    ...(note && { description: note }),
    ...(date && { date }),
    ...(month && !date && { month }),
  };
}

/** "Ya mwezi wa tisa" says which of the costs that were named, "T 381 DZB" takes the place of the truck named before. */
function calledBefore({ mode, expenseName = '' }: Draft, said: string): string {
  const called = mode === 'pay' ? expenseName : '';
  const replaced = platesIn(said).length > 0 ? platesIn(called) : [];
  return replaced.reduce((left, each) => left.replace(each, ' '), called);
}

/** "Ya agosti, yote" is all of that month's. */
function monthsBefore({ expenseSearchQuery = '' }: Draft, said: string): readonly string[] {
  if (monthPlacesIn(said).length > 0) return [];
  return monthPlacesIn(expenseSearchQuery).map(({ from, to }) => expenseSearchQuery.slice(from, to));
}

/** "Nilimaanisha T 103 DNG", "ya mwezi wa tisa", "sio hiyo, ni ya parking": another cost is paid than the one found. */
function withOtherCost(draft: Draft, { rest, month, date }: Told): Draft | null {
  const { mode, expense } = draft;
  if (mode !== 'pay' || !expense) return null;
  const [plate = expense.plate] = platesIn(rest);
  const called = costCalledIn(rest);
  const other = called && !isCostNamed(expense.name, called) ? called : '';
  const isOtherTruck = normTruckPlate(plate) !== normTruckPlate(expense.plate);
  const isOtherMonth = month !== null && !date && month !== expense.month;
  if (!other && !isOtherTruck && !isOtherMonth) return null;
  const expenseSearchQuery = `${other || expense.name} ${plate} month ${month ?? expense.month}`;
  // All of one is another sum than all of the other.
  const amount = draft.amount === expense.unpaid ? undefined : draft.amount;
  return { ...draft, expense: undefined, amount, expenseSearchQuery, month: month ?? draft.month };
}

function withPaymentsTold(draft: Draft, { note, rest, date }: Told): Draft {
  const { out } = readTruckChanges(rest);
  const payments = draft.payments?.filter(({ plate }) => !isPlateAmong(plate, out));
  return { ...draft, payments, ...(date && { date }), ...(note && { description: note }) };
}

function withNamesTold(draft: Draft, { rest, facts }: Told): Draft {
  const changes = readTruckChanges(rest);
  const named = { ...draft, ...facts, ...namesIn(draft, changes.withAll) };
  // Of a single truck, nobody is left out.
  if (!isShared(named)) return { ...draft, ...facts, ...namesIn(draft, rest) };
  return changes.out.length > 0 ? { ...named, leftOut: changes.out } : named;
}

export function applySlipHintsToMonthlyExpense(draft: Draft, slip: SlipHints): Draft {
  const typed = { amount: draft.amount, description: draft.description };
  const { amount, description } = mergeSlipHints(typed, slip, { accumulateAmount: true });
  return { ...draft, amount, description, date: slip.date || draft.date };
}
