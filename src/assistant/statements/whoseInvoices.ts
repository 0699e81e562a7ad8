import type { CustomerStatementLine } from '@/records/invoices/customerStatementLines';
import { findInvoicesByNumberQueryStrict } from '@/records/invoices/invoiceNumberMatch';
import { readInvoiceParty } from '@/records/invoices/invoiceParties';

import { lookupInvoicesForStatementNumbers } from './invoiceSearch';

/** So many tell whose list it is. */
const TRIED = 5;

/** The customer of the invoices on a list, where all that the books have of them are of one. */
export async function customerOfInvoices(token: string, lines: readonly CustomerStatementLine[]): Promise<string> {
  const numbers = lines.slice(0, TRIED).map(({ invoiceNumber }) => invoiceNumber);
  const { rows } = await lookupInvoicesForStatementNumbers(token, numbers);
  const parties = numbers.flatMap((number) => {
    const found = findInvoicesByNumberQueryStrict(rows, number).map(({ row }) => readInvoiceParty(row));
    return new Set(found).size === 1 ? found.slice(0, 1) : [];
  });
  const [only = '', another] = new Set(parties);
  return another ? '' : only;
}
