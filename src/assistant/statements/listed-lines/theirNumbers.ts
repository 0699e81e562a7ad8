import { neededList } from '@/assistant/lists/neededList';
import { isWrittenFor } from '@/assistant/statements/invoice-search/checkedInvoice';
import { haveSameDigits } from '@/assistant/statements/invoice-search/invoiceSpelling';
import { isOfCustomer, type StatementCustomer } from '@/assistant/statements/invoice-search/statementCustomer';
import { ownNumbers } from '@/assistant/statements/invoice-search/whoseInvoices';
import type { JsonRecord } from '@/core/json/jsonRecord';
import type {
  CustomerStatementLine,
  StatementPart,
  UnnumberedTrip,
} from '@/records/invoices/customer-statements/customerStatementLines';
import {
  readInvoiceCustomerId,
  readInvoiceDate,
  readInvoiceNumber,
  readInvoiceParty,
} from '@/records/invoices/invoiceParties';
import { loadInvoiceRows } from '@/records/invoices/new-invoices/createInvoice';
import { findInvoicesByNumberQueryStrict } from '@/records/invoices/numbers/invoiceNumberMatch';
import { readTruckFromInvoiceRow } from '@/records/invoices/numbers/invoiceNumbers';
import { truckPlatesMatch } from '@/records/trucks/plates';
import { invoiceOfTrip, readCompany } from './statementInvoice';

type Lines = readonly CustomerStatementLine[];

/** In days: a customer may write down a trip when it is loaded, and we when it leaves. */
const MOST_APART = 2;

const daysApart = (one: string, other: string) => Math.abs(Date.parse(one) - Date.parse(other)) / 86_400_000;

/** Our invoices for the same truck, amount and day, by their lines: each is that of the line nearest to its day. */
function invoicesAlike<Line extends StatementPart>(
  lines: readonly Line[],
  invoices: readonly JsonRecord[],
): ReadonlyMap<Line, string> {
  const pairs = lines.flatMap((line) =>
    invoices.flatMap((row) => {
      const [number, apart] = [readInvoiceNumber(row), daysApart(line.date ?? '', readInvoiceDate(row).slice(0, 10))];
      const isAlike =
        apart <= MOST_APART &&
        truckPlatesMatch(readTruckFromInvoiceRow(row), line.truckHint ?? '') &&
        isWrittenFor(row, line);
      return isAlike ? { line, number, apart } : [];
    }),
  );
  const found = new Map<Line, string>();
  for (const { line, number } of pairs.toSorted((a, b) => a.apart - b.apart)) {
    if (!found.has(line) && ![...found.values()].includes(number)) found.set(line, number);
  }
  return found;
}

/** The lines that are invoices of ours by truck, amount and day, with our numbers, where most of them are: then they tell whose list it is. */
export async function linesInBooks(lines: Lines, token: string): Promise<Lines> {
  const ours = invoicesAlike(lines, await loadInvoiceRows(token).catch(() => []));
  const found = [...ours].map(([line, invoiceNumber]) => ({ ...line, invoiceNumber }));
  return found.length * 2 > lines.length ? found : [];
}

/**
 * Among our numbers, a few that look like none of ours may be the customer's, whatever heads them: the books tell. Where most
 * look like that, they are what their heading calls them.
 */
async function unlikeOurs(lines: Lines, token: string): Promise<Lines> {
  const isOwnNumber = await ownNumbers(token);
  // "HC-0328A" is named after one of ours.
  const unlike = lines.filter(({ invoiceNumber }) => !isOwnNumber(invoiceNumber.replace(/(?<=\d)[a-z]$/i, '')));
  return unlike.length * 2 < lines.length ? unlike : [];
}

const isInBooks = (number: string, invoices: readonly JsonRecord[], own: readonly JsonRecord[]) =>
  findInvoicesByNumberQueryStrict(invoices, number).length > 0 ||
  own.some((row) => haveSameDigits(number, readInvoiceNumber(row)));

/** One order of theirs may stand over several trips. */
function tripsOf({ isTheirs: _, parts, ...line }: CustomerStatementLine): Lines {
  return parts?.map((part) => ({ ...line, ...part })) ?? [line];
}

/** What stands beside the lines of a list lies with its first invoice, and the total of all with the last one. */
function withTrips(numbered: Lines, lines: Lines, waiting: readonly UnnumberedTrip[]): Lines {
  const beside = {
    onAccount: lines.flatMap((line) => line.onAccount ?? []),
    unnumbered: [...lines.flatMap((line) => line.unnumbered ?? []), ...waiting],
    credits: lines.flatMap((line) => line.credits ?? []),
    cancelled: lines.flatMap((line) => line.cancelled ?? []),
  };
  const ofOthers = { onAccount: undefined, unnumbered: undefined, credits: undefined, cancelled: undefined };
  const { totalBelow, totalAt } = lines.findLast((line) => line.totalBelow) ?? {};
  return numbered.map((line, at) => ({
    ...line,
    ...(at === 0 ? beside : ofOthers),
    ...(at === numbered.length - 1 && totalBelow && { totalBelow, totalAt }),
  }));
}

/**
 * A list may know the trips by its customer's own numbers, such as those of goods received. Ours are found by truck, amount
 * and day, or stand with the trips; one that has no invoice yet waits for its number.
 */
export async function withOurNumbers(lines: Lines, customer: StatementCustomer, token: string): Promise<Lines> {
  const unlike = await unlikeOurs(lines, token);
  if (unlike.length === 0 && !lines.some(({ isTheirs }) => isTheirs)) return lines;
  const [{ routes }, invoices] = await Promise.all([
    readCompany(token),
    neededList('invoices', loadInvoiceRows(token)),
  ]);
  const own = invoices.filter((row) => isOfCustomer(customer, readInvoiceCustomerId(row), readInvoiceParty(row)));
  const isOfTheirs = (line: CustomerStatementLine) =>
    line.isTheirs || (unlike.includes(line) && !isInBooks(line.invoiceNumber, invoices, own));
  const trips = new Map(lines.filter(isOfTheirs).map((line) => [line, tripsOf(line)]));
  const alike = invoicesAlike([...trips.values()].flat(), own);
  const ourNumber = (trip: CustomerStatementLine) => alike.get(trip) ?? invoiceOfTrip(trip, customer, routes);
  const named = lines.flatMap(
    (line) => trips.get(line)?.map((trip) => ({ ...trip, invoiceNumber: ourNumber(trip) })) ?? line,
  );
  const numbered = named.flatMap(({ invoiceNumber, ...line }) => (invoiceNumber ? { ...line, invoiceNumber } : []));
  const waiting = named.flatMap(({ invoiceNumber, ...trip }) => (invoiceNumber ? [] : trip));
  return numbered.length > 0 ? withTrips(numbered, lines, waiting) : lines;
}
