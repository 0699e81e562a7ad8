import { normalizeAssistantText } from '@/records/matching/assistantText';
import { customerDisplayName } from '@/records/matching/customers';

import { loadRows } from '../books';
import { findSupplierInDocumentText, findSupplierInTitle } from '../importSession';

const HEAD_LINES = 6;
const NAME_WORDS = 2;

/** The customer whose name, or its beginning, is in the text. Undefined if several match. */
export async function findDocumentCustomer(token: string, text: string): Promise<string | undefined> {
  const said = ` ${normalizeAssistantText(text).replace(/[^\p{L}\d]+/gu, ' ')} `;
  const names = (await loadRows(token, '/customers')).map(customerDisplayName).filter(Boolean);
  const begins = (name: string, words: number) =>
    said.includes(
      ` ${normalizeAssistantText(name)
        .split(/[^\p{L}\d]+/u)
        .slice(0, words)
        .join(' ')} `,
    );
  const [only, another] =
    [NAME_WORDS, 1].map((words) => names.filter((name) => begins(name, words))).find((found) => found.length > 0) ?? [];
  return another ? undefined : only;
}

/**
 * Finds the supplier in a letterhead. A bill from a supplier that names no customer is the company's own cost: it is
 * never deducted from a customer's invoice.
 */
export async function findLetterheadSupplier(token: string, text: string): Promise<string | undefined> {
  const [suppliers, customers] = await Promise.all([loadRows(token, '/suppliers'), loadRows(token, '/customers')]);
  const head = text.split('\n').slice(0, HEAD_LINES).join(' · ');
  const words = normalizeAssistantText(text);
  const isNamed = (name: string) => name !== '' && words.includes(name.split(' ').slice(0, NAME_WORDS).join(' '));
  if (customers.some((customer) => isNamed(normalizeAssistantText(customerDisplayName(customer))))) return undefined;
  return (
    findSupplierInTitle(suppliers, head).supplierLabel ?? findSupplierInDocumentText(suppliers, head).supplierLabel
  );
}
