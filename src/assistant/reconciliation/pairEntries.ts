import { roundToCents } from '@/core/money/amounts';
import { parseTime } from '@/core/time/parseTime';
import type { AccountCurrency } from '@/records/treasury/accountCurrency';
import { areDifferentPayments } from './areDifferentPayments';
import { isBookedBankCharge } from './bankCharges';
import { bankLineAmount } from './matchStatement';
import type { BankReconFinding, BankReconLine, BankReconSystemLine } from './reconciliationTypes';

type Line = BankReconLine;
type Entry = BankReconSystemLine;

/** Days between a line and its entry. People book late more often than early. */
const NEAREST_FIRST = [0, 1, -1, 2, -2, 3, -3];
export const MOST_DAYS_APART = 3;

export function daysSinceEpoch(date: string): number {
  return Math.round(parseTime(date.slice(0, 10)) / 86_400_000);
}

/** Shillings have no cents. */
export function roundForCurrency(amount: number, currency: AccountCurrency): number {
  return currency === 'TZS' ? Math.round(amount) : roundToCents(amount);
}

/** Returns the id of the customer that a text names, or an empty text. */
export type CustomerIdFinder = (text: string) => string;
const NOBODY: CustomerIdFinder = () => '';

/** A line of the bank or an entry of the books. */
interface Movement<Row> {
  readonly row: Row;
  readonly day: number;
  readonly amount: number;
  readonly isCharge: boolean;
  payer(): string;
}

type Kind = (movement: Movement<unknown>) => string;

const BY_AMOUNT: Kind = ({ amount }) => String(amount);
/** Empty if the text names no customer. Such rows aren't paired this way. */
const BY_PAYER: Kind = ({ amount, payer }) => (amount > 0 && payer() ? `${amount} ${payer()}` : '');
/** Charges are paired with charges first. */
const BY_KIND: Kind = ({ amount, isCharge }) => `${amount} ${isCharge}`;

type Fits = (line: Movement<unknown>, entry: Movement<unknown>) => boolean;
const mayBeSame: Fits = (line, entry) => !arePaidApart(line, entry);
/** Ways to pair lines with entries, from the surest to the least sure. */
const WAYS: readonly (readonly [Kind, Fits])[] = [
  [BY_PAYER, () => true],
  [BY_KIND, mayBeSame],
  [BY_AMOUNT, mayBeSame],
];

export function groupBy<Row>(rows: readonly Row[], keyOf: (row: Row) => string): Map<string, Row[]> {
  const groups = new Map<string, Row[]>();
  for (const row of rows) {
    const group = groups.get(keyOf(row));
    if (group) group.push(row);
    else groups.set(keyOf(row), [row]);
  }
  return groups;
}

type Paid = Pick<Movement<unknown>, 'amount' | 'day' | 'payer'>;

/**
 * Different customers may pay the same amount. Within a day, it may be one payment that was booked for the wrong
 * customer.
 */
function arePaidApart(line: Paid, entry: Paid): boolean {
  if (line.amount <= 0 || Math.abs(line.day - entry.day) < 2) return false;
  const [one, other] = [line.payer(), entry.payer()];
  return one !== '' && other !== '' && one !== other;
}

/** The same check for a line and an entry with different amounts. */
export function arePaidByDifferentCustomers(line: Line, entry: Entry, payerIn: CustomerIdFinder): boolean {
  const [paid, booked] = [line, entry].map(({ date, narration }) => ({
    ...{ amount: line.credit, day: daysSinceEpoch(date), payer: () => payerIn(narration) },
  }));
  return paid !== undefined && booked !== undefined && arePaidApart(paid, booked);
}

/**
 * Pairs lines and entries with the same amount and direction, at most three days apart. Each entry is used only once.
 */
function pairNearest<A, B>(lines: readonly Movement<A>[], entries: readonly Movement<B>[]): ReadonlyMap<A, B> {
  const pairs = new Map<A, B>();
  const taken = new Set<Movement<B>>();
  for (const [kindOf, fits] of WAYS) {
    const free = groupBy(
      entries.filter((entry) => !taken.has(entry) && kindOf(entry) !== ''),
      (entry) => `${kindOf(entry)} ${entry.day}`,
    );
    for (const apart of NEAREST_FIRST) {
      for (const line of lines) {
        const fitting = pairs.has(line.row) ? undefined : free.get(`${kindOf(line)} ${line.day + apart}`);
        const at = fitting?.findIndex((entry) => fits(line, entry)) ?? -1;
        const [entry] = at < 0 ? [] : (fitting?.splice(at, 1) ?? []);
        if (!entry) continue;
        pairs.set(line.row, entry.row);
        taken.add(entry);
      }
    }
  }
  return pairs;
}

export interface PairingResult {
  readonly findings: readonly BankReconFinding[];
  /** Lines without an entry, and entries without a line. */
  readonly lines: readonly Line[];
  readonly entries: readonly Entry[];
}

/**
 * Pairs lines with entries of the same amount. If a line only matches an entry from just outside the statement's days,
 * the user has to check it.
 */
export function pairEqualAmounts(
  lines: readonly Line[],
  entries: readonly Entry[],
  currency: AccountCurrency,
  payerIn: CustomerIdFinder = NOBODY,
): PairingResult {
  const movement = <Row extends Line | Entry>(row: Row, amount: number): Movement<Row> => ({
    row,
    day: daysSinceEpoch(row.date),
    amount: roundForCurrency(amount, currency),
    isCharge: isBookedBankCharge(row.narration),
    payer: () => payerIn(row.narration),
  });
  const own = lines.map((line) => movement(line, bankLineAmount(line))).filter(({ amount }) => amount !== 0);
  const days = own.map(({ day }) => day);
  const [first, last] = days.reduce(
    ([from, to], day) => [Math.min(from, day), Math.max(to, day)],
    [Infinity, -Infinity],
  );
  const booked = entries.map((entry) => movement(entry, entry.amount));
  const isOutside = ({ day }: Movement<Entry>) => day < first || day > last;

  const pairs = pairNearest(
    own,
    booked.filter((entry) => !isOutside(entry)),
  );
  const open = own.filter(({ row }) => !pairs.has(row));
  const isOfOther = ([line, entry]: readonly [Line, Entry]) => {
    const [paid, known] = [line, entry].map(({ narration }) => payerIn(narration));
    return line.credit > 0 && paid && known && paid !== known;
  };
  const outside = pairNearest(open, unusual(booked.filter(isOutside), own, last - first + 1));
  const doubts = new Map([...outside].filter((pair) => !isOfOther(pair)));
  const used = new Set(pairs.values());
  return {
    findings: lines.flatMap((bankLine): readonly BankReconFinding[] => {
      const [systemLine, near] = [pairs.get(bankLine), doubts.get(bankLine)];
      if (systemLine) return [pairFinding(bankLine, systemLine)];
      return near
        ? [
            {
              status: 'unmatched_bank',
              bankLine,
              isDoubtful: true,
              near: near.narration,
              note: doubtNote(bankLine, near),
            },
          ]
        : [];
    }),
    lines: lines.filter((line) => !pairs.has(line) && !doubts.has(line)),
    entries: booked.filter((entry) => !used.has(entry.row) && !isOutside(entry)).map(({ row }) => row),
  };
}

/** Equal amounts on different days with different texts may be two payments. The user has to decide. */
function pairFinding(bankLine: Line, systemLine: Entry): BankReconFinding {
  const isLate = Math.abs(daysSinceEpoch(bankLine.date) - daysSinceEpoch(systemLine.date)) > 1;
  const [said, booked] = [bankLine.narration, systemLine.narration];
  const isOther =
    isLate && !isBookedBankCharge(said) && !isBookedBankCharge(booked) && areDifferentPayments(said, booked);
  return isOther
    ? buildDoubtfulPairFinding(bankLine, systemLine)
    : { status: 'matched', bankLine, systemLine, note: '' };
}

export function buildDoubtfulPairFinding(bankLine: Line, systemLine: Entry): BankReconFinding {
  const [said, booked] = [bankLine.narration.slice(0, 40), systemLine.narration.slice(0, 30)];
  const note = `"${said}" — ni malipo yale ya "${booked}" (${systemLine.date}), au mengine?`;
  return { status: 'unmatched_bank', bankLine, systemLine, isDoubtful: true, note };
}

/**
 * Some fees are booked every day, also outside the statement. Only entries beyond their usual number may belong to a
 * line.
 */
function unusual(outside: readonly Movement<Entry>[], lines: readonly Movement<Line>[], days: number) {
  const usual = groupBy(lines, BY_AMOUNT);
  return [...groupBy(outside, (entry) => `${BY_AMOUNT(entry)} ${entry.day}`).values()].flatMap((sameDay) => {
    const [entry] = sameDay;
    const count = entry ? (usual.get(BY_AMOUNT(entry))?.length ?? 0) : 0;
    // If a statement covers only a day or two, a single cheque isn't a habit.
    const isHabit = entry?.isCharge || count > 2;
    return sameDay.slice(isHabit ? Math.round(count / days) : 0);
  });
}

function doubtNote({ narration }: Line, { date, narration: booked }: Entry): string {
  const inBooks = booked && ` Vitabu: "${booked.slice(0, 40)}".`;
  return `Huenda imerekodiwa tarehe ${date}, ambayo haipo kwenye statement. Iangalie mwenyewe: ${narration.slice(0, 50)}.${inBooks}`;
}
