import { tellOfSame } from '@/assistant/reconciliation/matching/tellingWords';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { costKindIn } from '@/records/expenses/costKind';
import { formatSystemTruckPlate } from '@/records/trucks/plates';

/** Money that left an account: as a list tells it, as somebody orders it, or as the books have it. */
export type Payment = {
  /** Empty where nobody knows it yet. */
  readonly accountId: string;
  readonly day: string;
  /** In the money of the account. */
  readonly amount: number;
  /** What it was for, and who got it, in whichever words. */
  readonly words?: string;
  /** Whose cost it was: a truck's, in normal form, or the office's. */
  readonly owner?: string;
};

export type BookedPayment = Payment & {
  /** Of its account; shillings when absent. */
  readonly currency?: string;
  /** The account or the supplier that it went to: whoever speaks of it names them. */
  readonly to?: string;
  /** It stands among the costs of trucks. */
  readonly isCost?: true;
};

export const OFFICE = 'office';

/** People book late, or early: so many days may lie between a payment and its entry. */
export const MOST_DAYS_APART = 3;
const CENT = 0.01;
/** Less is paid for this and that on any day: only more than this tells by itself which payment it is. */
const LEAST_TELLING = 50_000;

export function dayNumber(date: string): number {
  return Math.round(Date.parse(date.slice(0, 10)) / 86_400_000);
}

export const areOfTwo = (one = '', other = '') => one !== '' && other !== '' && one !== other;

const isOfTruck = ({ owner }: Payment) => owner !== undefined && owner !== OFFICE;

export type Likeness = 'same' | 'maybe';

/** "Posho" is the "Driver allowance" of the books. */
function areForSame(one: string, other: string): boolean {
  const kind = costKindIn(one);
  return tellOfSame(one, other) || (kind !== null && kind === costKindIn(other));
}

/**
 * Is it the same payment? What can't be worded differently decides: account, amount, truck and day. Words only tell whether somebody
 * has to be asked.
 */
export function likenessOf(told: Payment, booked: BookedPayment): Likeness | null {
  // A list may have hundreds, each held against all entries of its days: what is cheap to tell is asked first.
  if (Math.abs(told.amount - booked.amount) >= CENT) return null;
  const isOther = areOfTwo(told.accountId, booked.accountId) || areOfTwo(told.owner, booked.owner);
  const apart = Math.abs(dayNumber(told.day) - dayNumber(booked.day));
  if (isOther || apart > MOST_DAYS_APART) return null;
  const [said = '', written = ''] = [told.words, booked.to ?? booked.words];
  const isSure = apart === 0 && told.accountId === booked.accountId;
  if (!written) return isSure && told.owner === OFFICE ? 'same' : null;
  const isOfSame = told.owner === booked.owner;
  const isTelling = told.amount >= LEAST_TELLING;
  if (areForSame(said, written)) {
    if (isSure && (isOfSame || told.owner === OFFICE)) return 'same';
    return apart === 0 || isTelling ? 'maybe' : null;
  }
  if (isOfSame && booked.owner) return 'maybe';
  // Tea is no truck's parking fee, though it may cost as much.
  const isOfOther = booked.to !== undefined || (booked.owner !== undefined && said !== '') || isOfTruck(told);
  return isSure && isTelling && !isOfOther ? 'maybe' : null;
}

export interface InBooks {
  readonly booked: BookedPayment;
  readonly likeness: Likeness;
}

/** What the books have of each payment. An entry stands for one of them: first for what is surely it. */
export function heldAgainstBooks(
  payments: readonly (Payment | null)[],
  booked: readonly BookedPayment[],
): readonly (InBooks | undefined)[] {
  const left = new Set(booked);
  const found: (InBooks | undefined)[] = payments.map(() => undefined);
  for (const likeness of ['same', 'maybe'] as const) {
    for (const [at, told] of payments.entries()) {
      const entry = told && !found[at] ? [...left].find((each) => likenessOf(told, each) === likeness) : undefined;
      if (!entry) continue;
      left.delete(entry);
      found[at] = { booked: entry, likeness };
    }
  }
  return found;
}

/** As its user reads it, to know it again. */
export const bookedText = ({ day, amount, currency, words, to, owner }: BookedPayment) =>
  [...new Set([day, formatMoneyWithCents(amount, currency), words, to, formatSystemTruckPlate(owner)])]
    .filter(Boolean)
    .join(' · ');
