/*
 * Guesses from names and kinds what uploaded files are for, and says whether files suit a chosen
 * intent. The guess asks for bank names first, then for customers' statements, and falls back on
 * the kind and number of files. The check is separate and reads only the acceptedFiles table, so a
 * guessed intent can still be turned down.
 */
import { createPhraseRegex } from '../language/phrases';
import type { UploadedFile, UploadIntent } from './upload';

export type FileInfoList = readonly Pick<UploadedFile, 'name' | 'kind'>[];

/** Finds phrases in a file's name, also without spaces. */
function inName(list: string): RegExp {
  // Only the source is taken over, so the flags are just "i"; without "g", test() keeps no
  // position between calls on these shared patterns.
  return new RegExp(createPhraseRegex(list).source.replaceAll(' ', '\\s*'), 'i');
}

const BANK_NAME = inName(
  'account transaction, transaction history, account history, bank statement, statement of, export, download, history',
);
/**
 * Matches "abc(3)def" or "history (2)". A copy such as "slip(1).pdf" does not match, since a dot
 * follows the bracket.
 */
const NUMBERED = /[a-z\d]\(\d+\)[a-z\d]|\bhistory\s*\(\s*\d+\s*\)/i;
const ENDING = /\.(?:xlsx?|csv|pdf|jpe?g|png|webp|gif)$/i;
const EXPENSES = inName(
  'cost, costs, expense, expenses, diesel, fuel, gharama, payment, payments, transaction, transactions, import, sheet',
);
const SUPPLIERS = inName('qim, selcom, puma, total, oil, trafigura, vitol, supplier, msambazaji');
const CUSTOMER_STATEMENT = inName(
  'invoice statement, statement invoice, customer invoice, invoice list, customer statement',
);

/**
 * The outer trim comes first because ENDING matches only at the very end: " Invoice_List-Jan.PDF "
 * becomes "Invoice List Jan".
 */
function plainName(name: string): string {
  return name.trim().replace(ENDING, '').replace(/[_-]/g, ' ').trim();
}

export function isLikelyBankStatementFileName(name: string): boolean {
  const said = name.trim().replace(/[_-]/g, ' ');
  // The last test has no word boundaries, so it also finds "AccountTransactionHistory2026.xlsx".
  return BANK_NAME.test(said) || NUMBERED.test(said) || /accounttransactionhistory/i.test(said.replace(/\s/g, ''));
}

/** True if a file's name says that it lists a customer's invoices. `isCustomer` recognises customers' names. */
export function isLikelyCustomerInvoiceStatementFileName(
  name: string,
  isCustomer: (name: string) => boolean = () => false,
): boolean {
  const base = plainName(name);
  // These exclusions go before isCustomer, so "Jengo diesel payments" is no invoice statement even
  // if Jengo is a customer.
  if (!base || isLikelyBankStatementFileName(name) || EXPENSES.test(base) || SUPPLIERS.test(base)) return false;
  return CUSTOMER_STATEMENT.test(base) || isCustomer(base);
}

export function isImageOrPdf({ kind }: FileInfoList[number]): boolean {
  return kind === 'image' || kind === 'pdf';
}

/** Guesses from their names and kinds what files are for. */
export function suggestWebUploadIntentFromFiles(
  files: FileInfoList,
  isCustomer?: (name: string) => boolean,
): UploadIntent | null {
  const [only, another] = files;
  if (!only) return null;
  const isStatement = ({ name }: FileInfoList[number]) => isLikelyCustomerInvoiceStatementFileName(name, isCustomer);
  const areRecords = files.every(({ kind }) => kind === 'pdf' || kind === 'excel');
  // One bank name is enough for the whole set, but a single image among the files rules this
  // intent out.
  if (areRecords && files.some(({ name }) => isLikelyBankStatementFileName(name))) return 'bank_statement';
  // Several pictures or PDFs are slips whatever customer their names mention; names decide only
  // for a lone file or for sheets.
  if (another && files.every(isImageOrPdf)) return 'slip';
  if (!another) {
    if (isStatement(only)) return 'customer_invoice_statement';
    if (only.kind === 'excel') return 'expense';
    if (only.kind === 'pdf') return 'customer_expense';
  }
  const sheets = files.filter(({ kind }) => kind === 'excel');
  // A lone image whose name is no statement's gets here, as no branch above takes it.
  if (sheets.length === 0) return 'slip';
  // In a mixed set only the names of the sheets are asked, not those of the pictures or PDFs
  // beside them.
  return sheets.some(isStatement) ? 'customer_invoice_statement' : 'expense';
}

interface Accepted {
  readonly kinds: readonly UploadedFile['kind'][];
  readonly complaint: string;
  /** The complaint if there are several files, but only one is allowed. */
  readonly oneOnly?: string;
}

const SLIPS: Accepted = { kinds: ['image', 'pdf'], complaint: 'Slip/transfer inahitaji picha au PDF.' };

/**
 * The Record type demands an entry for each UploadIntent, so a new intent does not compile until
 * its kinds and complaint are given.
 */
export const acceptedFiles: Readonly<Record<UploadIntent, Accepted>> = {
  balance_transfer: SLIPS,
  personal_expense: SLIPS,
  personal_revenue: SLIPS,
  invoice: SLIPS,
  slip: SLIPS,
  expense: { kinds: ['excel', 'pdf'], complaint: 'Import expense inahitaji Excel au PDF.' },
  customer_expense: {
    kinds: ['image', 'pdf'],
    complaint: 'Customer expense inahitaji PDF au picha ya fomu.',
    oneOnly: 'Customer expense: pakia faili moja tu.',
  },
  customer_invoice_statement: {
    kinds: ['image', 'pdf', 'excel'],
    complaint: 'Customer invoice statement inahitaji Excel, PDF, au picha.',
    oneOnly: 'Customer invoice statement: pakia faili moja tu.',
  },
  supplier_statement: {
    kinds: ['image', 'pdf', 'excel'],
    complaint: 'Supplier statement inahitaji Excel, PDF, au picha.',
    oneOnly: 'Supplier statement: pakia faili moja tu.',
  },
  bank_statement: {
    kinds: ['excel', 'pdf'],
    complaint: 'Bank statement inahitaji Excel au PDF.',
    oneOnly: 'Bank statement: pakia faili moja tu.',
  },
};

/** Why the files don't suit the intent. Null if they do. */
export function validateWebUploadIntent(intent: UploadIntent, files: FileInfoList): string | null {
  const { kinds, complaint, oneOnly } = acceptedFiles[intent];
  // Has to come before the check of kinds, because every() is true for an empty list.
  if (files.length === 0) return 'Hakuna faili iliyochaguliwa.';
  if (!files.every(({ kind }) => kinds.includes(kind))) return complaint;
  // An intent without oneOnly takes any number of files.
  return files.length > 1 ? (oneOnly ?? null) : null;
}
