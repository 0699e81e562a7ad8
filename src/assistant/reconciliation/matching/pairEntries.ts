import { areOfTwo, dayNumber, OFFICE } from '@/assistant/money/booking/paymentsInBooks';
import type {
  BankReconFinding,
  BankReconLine,
  BankReconSystemLine,
} from '@/assistant/reconciliation/reconciliationTypes';
import { roundedToCents } from '@/core/money/amounts';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import type { AccountCurrency } from '@/records/treasury/accountCurrency';
import { formatSystemTruckPlate } from '@/records/trucks/plates';
import { isChargeInBooks } from './bankCharges';
import { bankLineAmount } from './matchStatement';
import { buysForOffice, tellOfOthers } from './tellingWords';

type Line = BankReconLine;
type Entry = BankReconSystemLine;

/** People book late more often than early. */
const NEAREST_FIRST = [0, 1, -1, 2, -2, 3, -3];

/** As it is booked: shillings have no cents. */
export function bookedAmount(amount: number, currency: AccountCurrency): number {
  return currency === 'TZS' ? Math.round(amount) : roundedToCents(amount);
}

/** The id of the customer whom a text names, or of the supplier who was paid; empty for none. */
export type PayerIn = (text: string, isPaidOut?: boolean) => string;
const NOBODY: PayerIn = () => '';

/** One of the two sides of a pair. */
interface Movement<Row> {
  readonly row: Row;
  readonly day: number;
  readonly amount: number;
  readonly isCharge: boolean;
  readonly text: string;
  /** Whose cost it was, where that is told. */
  readonly owner: string;
  /** Who has paid it or got it, where its text names one. */
  payer(): string;
}

type Kind = (movement: Movement<unknown>) => string;

/** What was booked off a statement has the words of its line. */
const BY_TEXT: Kind = ({ amount, text }) => (text ? `${amount} ${text}` : '');
const BY_AMOUNT: Kind = ({ amount }) => String(amount);
/** Empty for what names none: it has no such pair. */
const BY_OWNER: Kind = ({ amount, owner }) => (owner ? `${amount} ${owner}` : '');
const BY_PAYER: Kind = ({ amount, payer }) => (payer() ? `${amount} ${payer()}` : '');
/** What speaks of a charge first looks for its like. */
const BY_KIND: Kind = ({ amount, isCharge }) => `${amount} ${isCharge}`;

/** From the surest to the least sure. */
const WAYS: readonly Kind[] = [BY_TEXT, BY_OWNER, BY_PAYER, BY_KIND, BY_AMOUNT];

export function groupBy<Row>(rows: readonly Row[], keyOf: (row: Row) => string): Map<string, Row[]> {
  const groups = new Map<string, Row[]>();
  for (const row of rows) {
    const group = groups.get(keyOf(row));
    if (group) group.push(row);
    else groups.set(keyOf(row), [row]);
  }
  return groups;
}

type Paid = Pick<Movement<unknown>, 'day' | 'owner' | 'payer'>;

/** Whose cost it was: a truck's, also where only its driver is named, or the office's. */
const ownerOf = ({ truck, narration, ...row }: Line | Entry) =>
  truck ?? ('driven' in row ? row.driven : undefined) ?? (buysForOffice(narration) ? OFFICE : '');

/** Of two trucks, or of a truck and the office */
export const areOfTwoOwners = (line: Line, entry: Entry) => areOfTwo(ownerOf(line), ownerOf(entry));

/** Two trucks cost as much, on one day too. Two parties may get as much: on days beside each other, one may be called otherwise. */
function arePaidApart(line: Paid, entry: Paid): boolean {
  const days = Math.abs(line.day - entry.day);
  return areOfTwo(line.owner, entry.owner) || (days > 1 && areOfTwo(line.payer(), entry.payer()));
}

/** The same of a line and an entry of whichever amounts. */
export function areOfOthers(line: Line, entry: Entry, payerIn: PayerIn): boolean {
  const paid = (row: Line | Entry): Paid => ({
    day: dayNumber(row.date),
    owner: ownerOf(row),
    payer: () => payerIn(row.narration, line.debit > 0),
  });
  // What went to another account of the company has reached no supplier.
  const isWithinCompany = /^transfer/.test(entry.category) && paid(line).payer() !== '';
  return isWithinCompany || arePaidApart(paid(line), paid(entry));
}

/** "EFT Gurudumu Tyres / order SO-0116" is the payment of "Order SO-0116", a day earlier. */
function nameSamePaper([line, entry]: readonly [Line, Entry]): boolean {
  const booked = invoiceNumbersIn(entry.narration);
  return invoiceNumbersIn(line.narration).some((number) => booked.includes(number));
}

/** Each line with an entry of the same amount and direction, at most three days apart; none has two. */
function pairNearest<A, B>(lines: readonly Movement<A>[], entries: readonly Movement<B>[]): ReadonlyMap<A, B> {
  const pairs = new Map<A, B>();
  const taken = new Set<Movement<B>>();
  for (const kindOf of WAYS) {
    const free = groupBy(
      entries.filter((entry) => !taken.has(entry) && kindOf(entry) !== ''),
      (entry) => `${kindOf(entry)} ${entry.day}`,
    );
    for (const apart of NEAREST_FIRST) {
      for (const line of lines) {
        const fitting = pairs.has(line.row) ? undefined : free.get(`${kindOf(line)} ${line.day + apart}`);
        const at = fitting?.findIndex((entry) => !arePaidApart(line, entry)) ?? -1;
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
  const movement = <Row extends Line | Entry>(row: Row, amount: number): Movement<Row> => {
    let party: string | undefined;
    return {
      row,
      day: dayNumber(row.date),
      amount: bookedAmount(amount, currency),
      isCharge: isChargeInBooks(row.narration),
      text: row.narration.trim().toLowerCase(),
      owner: ownerOf(row),
      payer() {
        party ??= payerIn(('told' in row && row.told) || row.narration, amount < 0);
        return party;
      },
    };
  };
  const own = lines.map((line) => movement(line, bankLineAmount(line))).filter(({ amount }) => amount !== 0);
  const days = own.map(({ day }) => day);
  const [first, last] = days.reduce(
    ([from, to], day) => [Math.min(from, day), Math.max(to, day)],
    [Infinity, -Infinity],
  );
  const booked = entries.map((entry) => movement(entry, entry.amount));
  const isOutside = ({ day }: Movement<Entry>) => day < first || day > last;

  const inside = pairNearest(
    own,
    booked.filter((entry) => !isOutside(entry)),
  );
  const open = own.filter(({ row }) => !inside.has(row));
  // Another party's payment leaves no doubt.
  const isOfOther = ([line, entry]: readonly [Line, Entry]) =>
    areOfTwo(payerIn(line.narration, line.debit > 0), payerIn(entry.narration, line.debit > 0));
  const outside = pairNearest(open, unusual(booked.filter(isOutside), own, last - first + 1));
  const pairs = new Map([...inside, ...[...outside].filter(nameSamePaper)]);
  const doubts = new Map([...outside].filter((pair) => !isOfOther(pair) && !nameSamePaper(pair)));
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
  const truck = systemLine.truck ? `${formatSystemTruckPlate(systemLine.truck)}, ` : '';
  const note = `"${said}" — ni malipo yale ya "${booked}" (${truck}${systemLine.date}), au mengine?`;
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
  const inBooks = booked && ` "${booked.slice(0, 30)}"`;
  return `${narration.slice(0, 50)} — ni malipo yale ya ${date} kwenye vitabu${inBooks}, au mengine?`;
}
