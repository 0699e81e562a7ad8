import type { CustomerStatementLine } from '@/records/invoices/customerStatementLines';

import type { StatementCustomer } from './statementCustomer';
import { invoiceOfTrip, readCompany } from './statementInvoice';

type Lines = readonly CustomerStatementLine[];

/**
 * A list may know the trips by its customer's own numbers, such as those of goods received. Ours stand with the trips; one
 * that has no invoice yet waits for its number.
 */
export async function withOurNumbers(lines: Lines, customer: StatementCustomer, token: string): Promise<Lines> {
  if (!lines.some(({ isTheirs }) => isTheirs)) return lines;
  const { routes } = await readCompany(token);
  const named = lines.map(({ isTheirs, ...line }) => {
    const number = isTheirs ? invoiceOfTrip(line, customer, routes) : line.invoiceNumber;
    return { ...line, invoiceNumber: number };
  });
  const [first, ...others] = named.filter(({ invoiceNumber }) => invoiceNumber);
  if (!first) return lines;
  const waiting = named.flatMap(({ invoiceNumber, ...trip }) => (invoiceNumber ? [] : trip));
  const unnumbered = [...(first.unnumbered ?? []), ...waiting];
  const totalBelow = lines.findLast((line) => line.totalBelow)?.totalBelow;
  return [{ ...first, ...(unnumbered.length > 0 && { unnumbered }), ...(totalBelow && { totalBelow }) }, ...others];
}
