import { fieldText } from '@/core/json/jsonRecord';
import { codeToWords } from '@/core/text/codeToWords';

const LABELS = new Map([
  ['deposit', 'Cash deposit'],
  ['withdraw', 'Cash withdrawal'],
  ['invoice_payment', 'Invoice payment'],
  ['transfer_in', 'Transfer in'],
  ['transfer_out', 'Transfer out'],
  ['supplier_topup', 'Supplier top-up'],
  ['bank_charge', 'Bank charge'],
]);

/** "Transfer In" and "transfer_in" are the same category. */
export function normalizeStatementCategory(category: unknown): string {
  return fieldText(category).toLowerCase().replace(/\s+/g, '_');
}

export function formatBankStatementCategoryLabel(category: unknown): string {
  const known = LABELS.get(normalizeStatementCategory(category));
  if (known) return known;
  const words = codeToWords(fieldText(category));
  return words.replace(/(^|\s)\S/g, (start) => start.toUpperCase()) || 'Transaction';
}

/** Some servers name a customer's payment in the category, others in the type. */
export function isInvoicePaymentCategory(category: unknown, type: unknown): boolean {
  const words = `${fieldText(category)} ${fieldText(type)}`.toLowerCase();
  return words.includes('invoice') && words.includes('payment');
}
