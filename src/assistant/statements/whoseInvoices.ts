import { fieldText } from '@/core/json/jsonRecord';
import type { CustomerStatementLine } from '@/records/invoices/customer-statements/customerStatementLines';
import type { IsOwnNumber } from '@/records/invoices/customer-statements/customerStatementSheet';
import { readInvoiceNumber, readInvoiceParty } from '@/records/invoices/invoiceParties';
import { findInvoicesByNumberQueryStrict } from '@/records/invoices/numbers/invoiceNumberMatch';
import { customerDisplayName } from '@/records/matching/customers';

import { loadUnpaidInvoices } from '../answers/reading/companyLists';
import { loadList } from '../lists/listCache';
import { payerReader } from '../reconciliation/depositCustomer';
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

const LETTERS = /^([a-z]{1,6})\W*\d+$/i;

/** The company's own invoices begin with letters of their own: a customer's numbers may stand beside them. */
export async function ownNumbers(token: string): Promise<IsOwnNumber> {
  const invoices = await loadUnpaidInvoices(token).catch(() => []);
  const lettersOf = (number: string) => LETTERS.exec(number)?.[1]?.toUpperCase();
  const own = new Set(invoices.flatMap((invoice) => lettersOf(readInvoiceNumber(invoice)) ?? []));
  return (number) => own.has(lettersOf(number) ?? '');
}

/** "Benki ya Pwani" is where money came, not who sent it. */
const BANK = /\b(?:benki?|bank)\s+(?:ya\s+|of\s+)?\p{L}+/giu;

/** Who stands in a text: "baobab wamelipa hizi, zimeingia pwani dollars" names one of them in each part. */
export async function customersNamed(token: string, texts: readonly string[]): Promise<readonly string[]> {
  const customers = await loadList(token, '/customers')().catch(() => []);
  const payerIn = payerReader(customers);
  const ids = texts
    .map((text) => text.replace(BANK, ' '))
    .flatMap((text) => [text, ...text.split(/[,.;·]+\s+/)].map(payerIn).find(Boolean) ?? []);
  return ids.flatMap((id) => customers.filter((each) => fieldText(each.id) === id).map(customerDisplayName));
}
