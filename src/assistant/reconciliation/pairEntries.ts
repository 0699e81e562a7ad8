import { roundedToCents } from '@/core/money/amounts';
import type { AccountCurrency } from '@/records/treasury/accountCurrency';

import { isChargeInBooks } from './bankCharges';
import { bankLineAmount } from './matchStatement';
import type { BankReconFinding, BankReconLine, BankReconSystemLine } from './reconciliationTypes';
import { tellOfOthers } from './tellingWords';

type Line = BankReconLine;
type Entry = BankReconSystemLine;

/** People book late more often than early. */
const NEAREST_FIRST = [0, 1, -1, 2, -2, 3, -3];
export const MOST_DAYS_APART = 3;

export function dayNumber(date: string): number {
  return Math.round(Date.parse(date.slice(0, 10)) / 86_400_000);
}

/** As it is booked: shillings have no cents. */
export function bookedAmount(amount: number, currency: AccountCurrency): number {
  return currency === 'TZS' ? Math.round(amount) : roundedToCents(amount);
}

/** The id of the customer whom a text names; empty for none. */
export type PayerIn = (text: string) => string;
const NOBODY: PayerIn = () => '';

/** One of the two sides of a pair. */
interface Movement<Row> {
  readonly row: Row;
  readonly day: number;
  readonly amount: number;
  readonly isCharge: boolean;
  /** Who has paid it, where its text names a customer. */
  payer(): string;
}

type Kind = (movement: Movement<unknown>) => string;

const BY_AMOUNT: Kind = ({ amount }) => String(amount);
/** Empty for what names nobody: it has no such pair. */
const BY_PAYER: Kind = ({ amount, payer }) => (amount > 0 && payer() ? `${amount} ${payer()}` : '');
/** What speaks of a charge first looks for its like. */
const BY_KIND: Kind = ({ amount, isCharge }) => `${amount} ${isCharge}`;

type Fits = (line: Movement<unknown>, entry: Movement<unknown>) => boolean;
const mayBeSame: Fits = (line, entry) => !arePaidApart(line, entry);
/** From the surest to the least sure. */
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

/** Two customers may pay as much: on one day it may have been booked for the wrong one, on others it is another payment. */
function arePaidApart(line: Paid, entry: Paid): boolean {
  if (line.amount <= 0 || Math.abs(line.day - entry.day) < 2) return false;
  const [one, other] = [line.payer(), entry.payer()];
  return one !== '' && other !== '' && one !== other;
}

/** The same of a line and an entry of whichever amounts. */
export function areOfOthers(line: Line, entry: Entry, payerIn: PayerIn): boolean {
  const [paid, booked] = [line, entry].map(({ date, narration }) => ({
    ...{ amount: line.credit, day: dayNumber(date), payer: () => payerIn(narration) },
  }));
  return paid !== undefined && booked !== undefined && arePaidApart(paid, booked);
}

/** Each line with an entry of the same amount and direction, at most three days apart; none has two. */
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

export interface Paired {
  readonly findings: readonly BankReconFinding[];
  /** What is left on each side. */
  readonly lines: readonly Line[];
  readonly entries: readonly Entry[];
}

/**
 * Takes out what is the same on both sides. The entries may reach beyond the statement's days: what is booked there
 * may belong to a line of it, so such a line is left to a person.
 */
export function pairEqual(
  lines: readonly Line[],
  entries: readonly Entry[],
  currency: AccountCurrency,
  payerIn: PayerIn = NOBODY,
): Paired {
  const movement = <Row extends Line | Entry>(row: Row, amount: number): Movement<Row> => ({
    row,
    day: dayNumber(row.date),
    amount: bookedAmount(amount, currency),
    isCharge: isChargeInBooks(row.narration),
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
  // Another customer's payment leaves no doubt.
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

/** Equal amounts on other days that tell of different things may be two payments: only a person knows. */
function pairFinding(bankLine: Line, systemLine: Entry): BankReconFinding {
  const isLate = Math.abs(dayNumber(bankLine.date) - dayNumber(systemLine.date)) > 1;
  const [said, booked] = [bankLine.narration, systemLine.narration];
  const isOther = isLate && !isChargeInBooks(said) && !isChargeInBooks(booked) && tellOfOthers(said, booked);
  return isOther ? doubtedPair(bankLine, systemLine) : { status: 'matched', bankLine, systemLine, note: '' };
}

export function doubtedPair(bankLine: Line, systemLine: Entry): BankReconFinding {
  const [said, booked] = [bankLine.narration.slice(0, 40), systemLine.narration.slice(0, 30)];
  const note = `"${said}" — ni malipo yale ya "${booked}" (${systemLine.date}), au mengine?`;
  return { status: 'unmatched_bank', bankLine, systemLine, isDoubtful: true, note };
}

/** A fee of every day is booked on the days around the statement, too: only what is more than usual tells something. */
function unusual(outside: readonly Movement<Entry>[], lines: readonly Movement<Line>[], days: number) {
  const usual = groupBy(lines, BY_AMOUNT);
  return [...groupBy(outside, (entry) => `${BY_AMOUNT(entry)} ${entry.day}`).values()].flatMap((sameDay) => {
    const [entry] = sameDay;
    const count = entry ? (usual.get(BY_AMOUNT(entry))?.length ?? 0) : 0;
    // On a statement of a day or two, one cheque doesn't make a habit.
    const isHabit = entry?.isCharge || count > 2;
    return sameDay.slice(isHabit ? Math.round(count / days) : 0);
  });
}

function doubtNote({ narration }: Line, { date, narration: booked }: Entry): string {
  const inBooks = booked && ` Vitabu: "${booked.slice(0, 40)}".`;
  return `Huenda imerekodiwa tarehe ${date}, nje ya siku za statement — angalia mwenyewe: ${narration.slice(0, 50)}.${inBooks}`;
}
