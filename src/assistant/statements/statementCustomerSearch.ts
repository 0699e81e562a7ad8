import { fieldText } from '@/core/json/jsonRecord';
import type { CustomerStatementLine } from '@/records/invoices/customer-statements/customerStatementLines';
import type { OwnNumberCheck } from '@/records/invoices/customer-statements/customerStatementSheet';
import { readInvoiceNumber, readInvoiceParty } from '@/records/invoices/invoiceParties';
import { findInvoicesByNumberQueryStrict } from '@/records/invoices/numbers/invoiceNumberMatch';
import { customerDisplayName } from '@/records/matching/customers';

import { loadUnpaidInvoices } from '../answers/reading/companyLists';
import { loadList } from '../lists/listCache';
import { createCustomerIdFinder } from '../reconciliation/depositCustomer';
import { lookupInvoicesForStatementNumbers } from './invoiceSearch';

/** How many invoices are looked up, to find out whose list it is. */
const TRIED = 5;

/**
 * Finds the customer by the invoices on the list. Empty if they belong to several customers, or if the books have none.
 */
export async function findCustomerByInvoices(token: string, lines: readonly CustomerStatementLine[]): Promise<string> {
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

/** Recognises the company's own invoice numbers by their letters. Lists may also have the customer's numbers. */
export async function createOwnNumberCheck(token: string): Promise<OwnNumberCheck> {
  const invoices = await loadUnpaidInvoices(token).catch(() => []);
  const lettersOf = (number: string) => LETTERS.exec(number)?.[1]?.toUpperCase();
  const own = new Set(invoices.flatMap((invoice) => lettersOf(readInvoiceNumber(invoice)) ?? []));
  return (number) => own.has(lettersOf(number) ?? '');
}

/** "Benki ya Pwani" (Bank of Pwani) is where the money went, not a customer. */
const BANK = /\b(?:benki?|bank)\s+(?:ya\s+|of\s+)?\p{L}+/giu;

/**
 * If a text names two customers, its first part decides: "baobab wamelipa hizi, zimeingia pwani dollars" (Baobab have
 * paid these, into Pwani dollars) means Baobab.
 */
export async function findMentionedCustomers(token: string, texts: readonly string[]): Promise<readonly string[]> {
  const customers = await loadList(token, '/customers')().catch(() => []);
  const payerIn = createCustomerIdFinder(customers);
  const ids = texts
    .map((text) => text.replace(BANK, ' '))
    .flatMap((text) => [text, ...text.split(/[,.;·]+\s+/)].map(payerIn).find(Boolean) ?? []);
  return ids.flatMap((id) => customers.filter((each) => fieldText(each.id) === id).map(customerDisplayName));
}
