import type { Currency } from '@/core/money/namedCurrency';
import { isCalendarDay } from '@/core/time/calendarDays';
import type { Cell } from '@/records/documents/sheets/sheetCells';
import { DAY_AMONG_WORDS, DAY_IN_LINE, type DateOptions, dayReader } from '@/records/documents/sheets/sheetDays';
import { truckPlatesMatch } from '@/records/trucks/plates';

/** An invoice on the list that a customer keeps of what it has received. */
export type CustomerStatementLine = {
  /** Where it stands, counting from 1. */
  readonly rowIndex: number;
  /** The number that the list itself has given to the line. */
  readonly place?: number;
  /** What was said of it, and nobody has understood: until that is cleared up, no invoice is made of it. */
  readonly unheard?: string;
  readonly invoiceNumber: string;
  /** The customer has given it that number: our invoice has another one. */
  readonly isTheirs?: true;
  /** In shillings. */
  readonly amount?: number;
  readonly amountUsd?: number;
  readonly date?: string;
  /** The day that our invoice shall have, where somebody has said so: its trip is still found by `date`. */
  readonly writtenOn?: string;
  readonly truckHint?: string;
  /** The list names the trailer that this truck pulls. */
  readonly trailerHint?: string;
  readonly routeTypeHint?: string;
  /** All that stands in its line: it may tell the trip, and people name the line by it. */
  readonly words?: string;
  /** The company that issued it. */
  readonly registrationNameHint?: string;
  /** Several numbers stand on one line: its amounts are those of all of them together. */
  readonly sharesAmount?: true;
  /** Its amount is no money in which invoices are written here. */
  readonly otherCurrency?: Currency;
  /** Neither its line nor the file names a currency. */
  readonly lacksCurrency?: true;
  /** What its customer says that it has paid on it, in the currency of its amount. */
  readonly paid?: number;
  /** Only its customer says so: it is booked once a user says that the money came. */
  readonly isClaimed?: true;
  /** What its customer says that it had paid on it before that. */
  readonly paidBefore?: number;
  /** All payments that the books have of its invoice came long before this one. */
  readonly isLaterPayment?: true;
  /** What was paid on it, where the books have that payment. */
  readonly paidInBooks?: number;
  /** "Half paid": its amount may be the whole invoice, or the half that is left. */
  readonly paidShare?: number;
  /** What is left of its amount by this list, whatever the books have. */
  readonly owedOnList?: number;
  /** All of it was paid, by a list that has only what is left: the books tell how much that was. */
  readonly isPaidOff?: true;
  readonly paidOn?: string;
  /** All that stands in the line of that payment, where the list has one: people name it by its number. */
  readonly paidAs?: string;
  /** By how much the payments of the list around this one are more than what it says was paid in all; below 0 for less. */
  readonly paidTooMuch?: number;
  /** What stands above such a list, with the number of the account that was paid into; later, that account's name. */
  readonly paidInto?: string;
  /** The figures of the list's own totals below this line, row by row: there may be one for each currency, or for each age. */
  readonly totalBelow?: readonly (readonly number[])[];
  /** The row of those totals. */
  readonly totalAt?: number;
  /**
   * The list itself says that lines are missing, or were misread: no invoice is made of this one before somebody says that it
   * is right, which makes it false.
   */
  readonly isUnproven?: boolean;
  /** The lines of its own table come to their total. */
  readonly isInTotal?: true;
  /** What was paid on no invoice in particular, on the lines around this one. */
  readonly onAccount?: readonly PaidOnAccount[];
  /** Of the list around this one: trips for which their customer has no invoice yet. */
  readonly unnumbered?: readonly UnnumberedTrip[];
  /** Of the list around this one: trips that came to nothing, and need no invoice. */
  readonly cancelled?: readonly StatementPart[];
  /** What the list around this one takes off what is owed. */
  readonly credits?: readonly CreditNote[];
  /** What was paid on an invoice that has no line of its own on the list. */
  readonly payments?: readonly PaidOnAccount[];
  /** All lines of a number that stands over several trucks or amounts: which of them is its invoice, a person tells. */
  readonly parts?: readonly StatementPart[];
};

export type PaidOnAccount = {
  readonly paid: number;
  /** Else that of the list. */
  readonly currency?: Currency;
  readonly paidOn?: string;
  readonly paidInto?: string;
};

export type StatementPart = Pick<
  CustomerStatementLine,
  'amount' | 'amountUsd' | 'date' | 'writtenOn' | 'truckHint' | 'trailerHint' | 'place' | 'words' | 'unheard'
>;

export type UnnumberedTrip = StatementPart &
  Partial<Pick<CustomerStatementLine, 'rowIndex' | 'lacksCurrency'>> & {
    /** How often the list has it, where that is more than once. */
    readonly times?: number;
  };

export type CreditNote = Pick<StatementPart, 'date' | 'truckHint'> & {
  readonly number: string;
  readonly size: number;
  readonly rowIndex?: number;
  /** Else that of the list. */
  readonly currency: Currency | null;
};

/** Stands below the numbers. */
export const TOTAL = /^(?:(?:grand |sub ?-?)?(?:total|jumla|sum)|(?:we |amount )?to (?:pay|be paid)|we owe)\b/i;
/** They stand on the list, too, and may name the invoice that they are for. */
export const NO_INVOICE = /\b(?:payments? (?:received|for|of|from|against)|receipt|credit note|malipo ya)\b/i;
export const PAYMENTS = /\b(?:payments?|receipts?|malipo|remittances?)\b/i;
export const CREDIT_NOTE = /\b(?:credit ?notes?|cn|discount|punguzo|short(?:age)?|reversal)\b/i;
export const NO_INVOICE_NUMBER = /^(?:rct|rcpt|pmt|cn|crn)[\s/-]*\d/i;

/** "3 QT-0384 12 Oct T 575 DRU": without its year only with the name of its month, else it may be any figures. */
function dayIn(text: string): string | undefined {
  const short = DAY_AMONG_WORDS.exec(text)?.[0];
  return text.match(DAY_IN_LINE)?.[0] ?? (short && /[a-z]/i.test(short) ? short : undefined);
}

/** The days of a column, or those within lines of text. */
export function daysOf(cells: readonly Cell[], known?: DateOptions): readonly (string | undefined)[] {
  const written = cells.map((cell) => (typeof cell === 'string' && dayIn(cell)) || cell);
  const read = dayReader(written, known);
  return written.map((cell) => {
    const day = read(cell) ?? '';
    return isCalendarDay(day) ? day : undefined;
  });
}

function isSameLine(one: StatementPart, other: StatementPart): boolean {
  const fits = <Value>(a: Value | undefined, b: Value | undefined) => a === undefined || b === undefined || a === b;
  const isSameTruck = !one.truckHint || !other.truckHint || truckPlatesMatch(one.truckHint, other.truckHint);
  return isSameTruck && fits(one.amount, other.amount) && fits(one.amountUsd, other.amountUsd);
}

/** One line for each number, in any letter case. The same line on two pages is one; others of its number are its parts. */
export function uniqueStatementLines(lines: readonly CustomerStatementLine[]): readonly CustomerStatementLine[] {
  const numbers = new Map<string, CustomerStatementLine>();
  for (const line of lines) {
    const number = line.invoiceNumber.toLowerCase();
    const first = numbers.get(number);
    const parts = first?.parts ?? (first ? [partOf(first)] : []);
    if (!first) numbers.set(number, line);
    else if (!parts.some((part) => isSameLine(part, line))) {
      numbers.set(number, { ...first, parts: [...parts, partOf(line)] });
    }
  }
  return [...numbers.values()];
}

/** Below a list, or in it, trips without an invoice may be named once more. */
export function uniqueTrips(trips: readonly UnnumberedTrip[]): readonly UnnumberedTrip[] {
  const isAgain = (trip: UnnumberedTrip, first: UnnumberedTrip) =>
    trip.date !== undefined && trip.date === first.date && trip.truckHint !== undefined && isSameLine(trip, first);
  return trips.flatMap((trip, at) => {
    if (trips.slice(0, at).some((first) => isAgain(trip, first))) return [];
    const times = 1 + trips.slice(at + 1).filter((other) => isAgain(other, trip)).length;
    return times > 1 ? { ...trip, times } : trip;
  });
}

/** What the list takes off, in the currency of its lines where it names none. */
export function creditsOf(
  lines: readonly CustomerStatementLine[],
): readonly (StatementPart & Pick<CreditNote, 'number' | 'rowIndex'>)[] {
  const ofList = lines.some(({ amountUsd }) => amountUsd) ? 'USD' : 'TZS';
  return lines.flatMap(({ credits = [] }) =>
    credits.map(({ size, currency, ...credit }) => ({
      ...credit,
      ...((currency ?? ofList) === 'USD' ? { amountUsd: size } : { amount: size }),
    })),
  );
}

/** The lines above each total, since the one before it; what stands below the last one has none. */
function linesByTotal(lines: readonly CustomerStatementLine[]): readonly (readonly CustomerStatementLine[])[] {
  const trips = lines.flatMap(({ unnumbered = [] }) => unnumbered);
  const ends = [...lines.flatMap(({ totalAt }) => totalAt ?? []), Number.POSITIVE_INFINITY];
  return ends.flatMap((end, at) => {
    const isAbove = ({ rowIndex = 0 }: UnnumberedTrip) => rowIndex > (ends[at - 1] ?? 0) && rowIndex < end;
    const [first, ...others] = lines.filter(isAbove);
    return first ? [[{ ...first, unnumbered: trips.filter(isAbove) }, ...others]] : [];
  });
}

interface ListTotal {
  readonly currency: Currency;
  readonly stated: number;
  readonly read: number;
  readonly isProven: boolean;
  /** What the lines come to in another currency, where the list states that, too. */
  readonly inOther?: { readonly currency: Currency; readonly read: number };
  /** There are several, as one for each month, and the lines come to each of them. */
  readonly isOfEach?: true;
}

/** What the list states as its total, and what its lines come to. */
export function totalOfStatement(lines: readonly CustomerStatementLine[]): ListTotal | null {
  const total = totalOfAll(lines);
  if (!total || total.isProven) return total;
  const totals = linesByTotal(lines).map(totalOfAll);
  const areProven = totals.length > 1 && totals.every((each) => each?.isProven !== false);
  return areProven ? { ...total, isProven: true, isOfEach: true } : total;
}

type Line = CustomerStatementLine;

function totalOfAll(lines: readonly CustomerStatementLine[]): ListTotal | null {
  const totals = lines.findLast(({ totalBelow }) => totalBelow)?.totalBelow;
  if (!totals) return null;
  const stated = totals.flat();
  // Numbers that share a line share its amount.
  const parts = [...new Map(lines.map((line) => [line.rowIndex, line.parts ?? [line]])).values()].flat();
  const trips = lines.flatMap(({ unnumbered = [] }) => unnumbered);
  const sumsOf = (counted: readonly StatementPart[]) =>
    [
      { currency: 'USD' as const, read: counted.reduce((sum, { amountUsd = 0 }) => sum + amountUsd, 0) },
      { currency: 'TZS' as const, read: counted.reduce((sum, { amount = 0 }) => sum + amount, 0) },
    ].filter(({ read }) => read > 0);
  // "0-30 days, 31-60 days": a total below each column of ages
  const inRows = totals.map((row) => row.reduce((sum, figure) => sum + figure, 0));
  const isStated = ({ read }: { readonly read: number }) =>
    [...stated, ...inRows].some((figure) => Math.abs(figure - read) < 1);
  // In their books, what they have paid may already be taken off.
  const left = lines.map(({ amount, amountUsd, paid = 0 }) => ({
    amount: amount && amount - paid,
    amountUsd: amountUsd && amountUsd - paid,
  }));
  // A total may stand only below what was paid, or below what is left.
  const [sent, owed] = [({ paid }: Line) => paid, ({ owedOnList }: Line) => owedOnList].map((sizeOf) =>
    lines.map((line) => ({ amount: line.amount && sizeOf(line), amountUsd: line.amountUsd && sizeOf(line) })),
  );
  const takenOff = creditsOf(lines).map(({ amount = 0, amountUsd = 0 }) => ({
    amount: -amount,
    amountUsd: -amountUsd,
  }));
  const all = trips.flatMap((trip) => Array.from({ length: trip.times ?? 1 }, () => trip));
  const counted = [parts, [...parts, ...trips], [...parts, ...all], left, sent ?? [], owed ?? []];
  const ways = [...counted, ...counted.map((each) => [...each, ...takenOff])].map(sumsOf);
  // Each currency has a total of its own, in a row or a column.
  const areEach = (sums: readonly unknown[]) => [totals.length, new Set(stated).size].includes(sums.length);
  const found = ways.find((sums) => (areEach(sums) ? sums.every(isStated) : sums.some(isStated)));
  const [proven, inOther] = found?.filter(isStated) ?? [];
  if (proven) return { ...proven, stated: proven.read, isProven: true, ...(inOther && { inOther }) };
  const sums = ways.flat();
  const open = sums.find((sum) => !isStated(sum)) ?? { currency: 'TZS' as const, read: 0 };
  const others = stated.filter((figure) => !sums.some(({ read }) => Math.abs(figure - read) < 1));
  const apart = (figure: number) => Math.abs(Math.log(figure / (open.read || 1)));
  const [nearest = Math.max(...stated)] = others.toSorted((a, b) => apart(a) - apart(b));
  return { ...open, stated: nearest, isProven: false };
}

/** Each of several tables or sheets is held against its own total. */
export function provenAlone(lines: readonly CustomerStatementLine[]): readonly CustomerStatementLine[] {
  const total = totalOfStatement(lines);
  const proof = total && (total.isProven ? { isInTotal: true as const } : { isUnproven: true });
  return lines.map(({ totalBelow: _, ...line }) => ({ ...line, ...proof }));
}

export function partOf({ amount, amountUsd, date, truckHint }: CustomerStatementLine): StatementPart {
  return { amount, amountUsd, date, truckHint };
}
