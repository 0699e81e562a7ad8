/*
 * Turns an owner's events into a statement with a running balance, and answers what can still be
 * requested. Events are sorted by date, stripped of duplicates and then walked once, with each
 * line taking its balance from the one before. Shillings and dollars run side by side and never
 * meet. Amounts pass through `cents` at each step, so that rounding errors don't build up.
 * Reservations are added up apart from the balance.
 */
import { amountOrZero, roundToCents } from '@/core/money/amounts';

import { PROJECTED_POSITION_LABEL } from './ownerPositions';

/** Shillings and dollars are never added up. */
interface Movement {
  readonly creditTzs: number;
  readonly debitTzs: number;
  readonly creditUsd: number;
  readonly debitUsd: number;
}

/**
 * Decides which total an event belongs to. `reservation` is the one that leaves the balance alone.
 */
type Bucket = 'operating' | 'personal' | 'payment' | 'reservation';

export interface OwnerStatementEvent extends Partial<Movement> {
  /** Events with the same id count only once. May be empty. */
  readonly id: string;
  /**
   * Compared as text, so it has to start with the year, then the month, then the day. A time may
   * follow; the line shows just the first ten characters.
   */
  readonly date: string;
  readonly description: string;
  readonly bucket: Bucket;
  readonly status?: string;
  readonly details?: string;
  /**
   * Only an explicit false changes the status of a payment. If it's left out, the event's own
   * status stays.
   */
  readonly hasPaymentEvidence?: boolean;
}

export interface OwnerStatementLine extends Movement {
  readonly date: string;
  readonly description: string;
  /**
   * The balance after this line. A reservation repeats the balance before it.
   */
  readonly runningBalanceTzs: number;
  readonly runningBalanceUsd: number;
  readonly status: string;
  readonly bucket: Bucket;
  readonly details: string;
}

export interface OwnerStatement {
  readonly openingBalanceTzs: number;
  readonly openingBalanceUsd: number;
  readonly closingBalanceTzs: number;
  readonly closingBalanceUsd: number;
  /** The first line is the opening balance. */
  readonly lines: readonly OwnerStatementLine[];
  /**
   * This and the totals below are in shillings. Dollars appear only in the lines and the balances.
   */
  readonly operatingIncomeTzs: number;
  readonly operatingCostsTzs: number;
  readonly personalRevenueTzs: number;
  readonly personalExpensesTzs: number;
  /**
   * The debits of the `payment` bucket. `hasPaymentEvidence` changes the status of a line but not
   * this sum.
   */
  readonly confirmedPaymentsTzs: number;
  readonly reservationsTzs: number;
}

export const PAYMENT_EVIDENCE_UNAVAILABLE = 'Payment evidence unavailable';

const NO_MOVEMENT: Movement = { creditTzs: 0, debitTzs: 0, creditUsd: 0, debitUsd: 0 };

function cents(amount: unknown): number {
  return roundToCents(amountOrZero(amount));
}

/**
 * An owner's account, from its opening balance on. Money reserved for a request isn't paid yet, so it doesn't change
 * the balance.
 */
export function buildOwnerStatement(input: {
  readonly openingBalanceTzs: number;
  readonly openingBalanceUsd: number;
  readonly events: readonly OwnerStatementEvent[];
}): OwnerStatement {
  const openingBalanceTzs = cents(input.openingBalanceTzs);
  const openingBalanceUsd = cents(input.openingBalanceUsd);
  // The callback below changes these balances as it goes, so it has to see the events in order,
  // each of them once. After the last event, they are the closing balances.
  let runningBalanceTzs = openingBalanceTzs;
  let runningBalanceUsd = openingBalanceUsd;
  let reservationsTzs = 0;
  const lines = eventsInOrder(input.events).map((event): OwnerStatementLine => {
    const { bucket, description, status = '', details = '' } = event;
    const moved = movementOf(event);
    const line = { date: event.date.slice(0, 10), description, bucket };
    if (bucket === 'reservation') {
      // A reservation may state its amount on either side. The credit counts only if the debit is
      // 0.
      reservationsTzs = cents(reservationsTzs + (moved.debitTzs || moved.creditTzs));
      return {
        ...line,
        ...NO_MOVEMENT,
        runningBalanceTzs,
        runningBalanceUsd,
        status: status || 'Reserved',
        details: details || 'Held against available-to-request cash. Not a payment.',
      };
    }
    // Credits raise the balance and debits lower it: 1500 + 0 − 300 = 1200.
    runningBalanceTzs = cents(runningBalanceTzs + moved.creditTzs - moved.debitTzs);
    runningBalanceUsd = cents(runningBalanceUsd + moved.creditUsd - moved.debitUsd);
    // The missing evidence takes precedence over a status that the event brings along.
    const lacksEvidence = bucket === 'payment' && event.hasPaymentEvidence === false;
    return {
      ...line,
      ...moved,
      runningBalanceTzs,
      runningBalanceUsd,
      status: lacksEvidence ? PAYMENT_EVIDENCE_UNAVAILABLE : status,
      details,
    };
  });
  // Reservation lines carry no movement, so this would give 0 for them. That's why their total is
  // kept separately above.
  const sum = (bucket: Bucket, side: 'creditTzs' | 'debitTzs') =>
    cents(lines.reduce((total, line) => total + (line.bucket === bucket ? line[side] : 0), 0));
  // Added after the walk, since it's no event. It moves nothing and only shows the balance that
  // the first event starts from.
  const opening: OwnerStatementLine = {
    ...NO_MOVEMENT,
    date: '',
    description: 'Opening balance',
    runningBalanceTzs: openingBalanceTzs,
    runningBalanceUsd: openingBalanceUsd,
    status: 'Opening',
    bucket: 'operating',
    details: '',
  };
  return {
    openingBalanceTzs,
    openingBalanceUsd,
    closingBalanceTzs: runningBalanceTzs,
    closingBalanceUsd: runningBalanceUsd,
    lines: [opening, ...lines],
    operatingIncomeTzs: sum('operating', 'creditTzs'),
    operatingCostsTzs: sum('operating', 'debitTzs'),
    personalRevenueTzs: sum('personal', 'creditTzs'),
    personalExpensesTzs: sum('personal', 'debitTzs'),
    confirmedPaymentsTzs: sum('payment', 'debitTzs'),
    reservationsTzs,
  };
}

function eventsInOrder(events: readonly OwnerStatementEvent[]): readonly OwnerStatementEvent[] {
  // The copy protects the caller's array, as `sort` works in place. Events with equal dates keep
  // their given order. Sorting comes before the removal of duplicates, so the earliest event with
  // an id is the one that stays.
  return firstOfEach([...events].sort((a, b) => (a.date === b.date ? 0 : a.date < b.date ? -1 : 1)));
}

/** Removes entries with the same id. Entries without an id all stay. */
function firstOfEach<Entry extends { readonly id: string }>(entries: readonly Entry[]): readonly Entry[] {
  const taken = new Set<string>();
  return entries.filter(({ id: text }) => {
    // Spaces around an id don't matter: `a` and ` a ` are the same entry.
    const id = text.trim();
    if (taken.has(id)) return false;
    // Empty ids are never remembered, so they can't match each other.
    if (id) taken.add(id);
    return true;
  });
}

/**
 * Fills in the sides that an event leaves out with 0 and rounds the others, so that the sums need
 * no checks of their own.
 */
function movementOf(event: OwnerStatementEvent): Movement {
  return {
    creditTzs: cents(event.creditTzs),
    debitTzs: cents(event.debitTzs),
    creditUsd: cents(event.creditUsd),
    debitUsd: cents(event.debitUsd),
  };
}

/** What an owner can still request. Without a known balance, we can't tell. */
export function availableToRequest(
  ledgerCash: number | null | undefined,
  reserved: number | null | undefined,
): { readonly unavailable: boolean; readonly available: number | null } {
  // A balance of 0 is known and passes. Null, undefined, NaN and infinity don't.
  if (typeof ledgerCash !== 'number' || !Number.isFinite(ledgerCash)) return { unavailable: true, available: null };
  // A missing reservation counts as 0. With more reserved than there is, the result is 0, not a
  // negative amount.
  return { unavailable: false, available: Math.max(0, cents(cents(ledgerCash) - cents(reserved))) };
}

/**
 * Adds up each reservation once, with the first amount given for its id. Those without an id are
 * filtered out first, because `firstOfEach` would keep them all. Each amount is rounded before
 * it's added.
 */
export function reserveOnce(reservations: readonly { readonly id: string; readonly amount: number }[]): number {
  const named = reservations.filter(({ id }) => id.trim() !== '');
  return cents(firstOfEach(named).reduce((total, { amount }) => total + cents(amount), 0));
}

export function paymentEvidenceLabel(payment: {
  readonly hasReceipt?: boolean;
  readonly hasLinkedPayment?: boolean;
  readonly unpaidAmount?: number | null;
}): string {
  const { hasReceipt, hasLinkedPayment, unpaidAmount } = payment;
  // An unpaid amount of 0 is known, so it has to be told apart from a missing one. A receipt or a
  // linked payment alone isn't enough.
  const isKnown = (hasReceipt || hasLinkedPayment) && typeof unpaidAmount === 'number' && Number.isFinite(unpaidAmount);
  if (!isKnown) return PAYMENT_EVIDENCE_UNAVAILABLE;
  // An amount below 0 counts as paid, too.
  return unpaidAmount > 0 ? 'Partial' : 'Paid';
}

/** Explains how an owner's position is calculated. */
export function calculationLines(figures: {
  readonly income: number;
  readonly directExpenses: number;
  readonly indirectExpenses: number;
  readonly personalRevenue: number;
  readonly personalExpenses: number;
  readonly outstandingInvoices: number;
  readonly reserved: number;
  readonly confirmedPayments: number;
}): readonly string[] {
  const { income, directExpenses, indirectExpenses, personalRevenue, personalExpenses } = figures;
  // Puts the figures into sentences but doesn't calculate the results. Each figure is only rounded
  // to cents, with no currency: 1500.004 appears as 1500.
  return [
    `Truck operating result = income ${cents(income)} − direct ${cents(directExpenses)} − indirect ${cents(indirectExpenses)}`,
    `Personal = revenue ${cents(personalRevenue)} − expenses ${cents(personalExpenses)} (expenses are not payments)`,
    "The period result (operating + personal, before unpaid invoices) isn't cash in the account",
    `Current owner position subtracts outstanding invoices ${cents(figures.outstandingInvoices)} from that period result; negative = owner owes HARBO`,
    `${PROJECTED_POSITION_LABEL} is that period result before subtracting unpaid invoices; those invoices are not cash`,
    `Reserved for pending/approved-unpaid requests ${cents(figures.reserved)} counted once`,
    `Confirmed payments to the owner in the period ${cents(figures.confirmedPayments)}`,
  ];
}
