import type { JsonRecord } from '@/core/json/jsonRecord';
import { loadInvoiceRows } from '@/records/invoices/createInvoice';
import type { CustomerStatementLine, StatementPart } from '@/records/invoices/customerStatementLines';
import { readTruckFromInvoiceRow } from '@/records/invoices/invoiceNumbers';
import {
  readInvoiceCustomerId,
  readInvoiceDate,
  readInvoiceNumber,
  readInvoiceParty,
} from '@/records/invoices/invoiceParties';
import { truckPlatesMatch } from '@/records/trucks/plates';

import { neededList } from '../lists/neededList';
import { isWrittenFor } from './checkedInvoice';
import { isOfCustomer, type StatementCustomer } from './statementCustomer';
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

/**
 * A list may know the trips by its customer's own numbers, such as those of goods received. Ours are found by truck, amount
 * and day, or stand with the trips; one that has no invoice yet waits for its number.
 */
export async function withOurNumbers(lines: Lines, customer: StatementCustomer, token: string): Promise<Lines> {
  const theirs = lines.filter(({ isTheirs }) => isTheirs);
  if (theirs.length === 0) return lines;
  const [{ routes }, invoices] = await Promise.all([
    readCompany(token),
    neededList('invoices', loadInvoiceRows(token)),
  ]);
  const own = invoices.filter((row) => isOfCustomer(customer, readInvoiceCustomerId(row), readInvoiceParty(row)));
  const alike = invoicesAlike(theirs, own);
  const named = lines.map((line) => {
    const { isTheirs, ...ours } = line;
    const number = isTheirs ? (alike.get(line) ?? invoiceOfTrip(ours, customer, routes)) : line.invoiceNumber;
    return { ...ours, invoiceNumber: number };
  });
  const [first, ...others] = named.filter(({ invoiceNumber }) => invoiceNumber);
  if (!first) return lines;
  const waiting = named.flatMap(({ invoiceNumber, ...trip }) => (invoiceNumber ? [] : trip));
  const unnumbered = [...(first.unnumbered ?? []), ...waiting];
  const cancelled = lines.flatMap((line) => line.cancelled ?? []);
  const totalBelow = lines.findLast((line) => line.totalBelow)?.totalBelow;
  const besideFirst = {
    ...(unnumbered.length > 0 && { unnumbered }),
    ...(cancelled.length > 0 && { cancelled }),
    ...(totalBelow && { totalBelow }),
  };
  return [{ ...first, ...besideFirst }, ...others];
}
