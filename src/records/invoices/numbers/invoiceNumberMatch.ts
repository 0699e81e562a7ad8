import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { readInvoiceCustomerName, readInvoiceNumber } from '@/records/invoices/invoiceParties';
import { readInvoicePersonLabel } from './invoiceNumbers';

/**
 * Two registration names may have the same invoice number, with zeros in front of one of them. People often leave these
 * out ("zero_variant"). With "suffix", only the last digits are the same: never record a payment on such a match.
 */
export type InvoiceNumberMatchKind = 'exact' | 'zero_variant' | 'suffix';

export interface InvoiceNumberMatch {
  readonly row: JsonRecord;
  readonly invoiceNumber: string;
  /** The company that issued the invoice, or else the customer. */
  readonly registrationName: string;
  readonly matchKind: InvoiceNumberMatchKind;
  readonly score: number;
}

const SCORES: Readonly<Record<InvoiceNumberMatchKind, number>> = { exact: 100, zero_variant: 90, suffix: 75 };

/** If the company isn't known, the customer also helps to tell invoices apart. */
export function readRegistrationNameFromInvoice(invoice: JsonRecord): string {
  return readInvoicePersonLabel(invoice) || readInvoiceCustomerName(invoice);
}

/** Without the zeros in front. */
export function coreInvoiceNumber(value: unknown): string {
  return fieldText(value).replace(/^0+/, '');
}

export function normalizeInvoiceNumberKey(value: unknown): string {
  return coreInvoiceNumber(value).toLowerCase().replace(/\s+/g, '');
}

/** The digits at the end. A single digit would match too many numbers. */
function trailingNumber(key: string): string {
  return /\d{2,}$/.exec(key)?.[0] ?? '';
}

function endAlike(keyA: string, keyB: string): boolean {
  const end = trailingNumber(keyA);
  return end !== '' && end === trailingNumber(keyB);
}

export function invoiceNumbersEquivalent(a: unknown, b: unknown): boolean {
  const [keyA, keyB] = [normalizeInvoiceNumberKey(a), normalizeInvoiceNumberKey(b)];
  return keyA !== '' && keyB !== '' && (keyA === keyB || endAlike(keyA, keyB));
}

export function classifyInvoiceNumberMatch(query: unknown, candidate: unknown): InvoiceNumberMatchKind | null {
  const [asked, number] = [fieldText(query), fieldText(candidate)];
  if (!asked || !number) return null;
  if (asked.toLowerCase() === number.toLowerCase()) return 'exact';
  const [askedKey, key] = [normalizeInvoiceNumberKey(asked), normalizeInvoiceNumberKey(number)];
  if (askedKey === key) return 'zero_variant';
  return endAlike(askedKey, key) ? 'suffix' : null;
}

/** Numbers that match in any way have this part in common. */
function sharedPart(number: unknown): string {
  const key = normalizeInvoiceNumberKey(number);
  return trailingNumber(key) || key;
}

/** Makes searching fast: a pasted list may ask for thousands of numbers. */
const byNumber = memoizeByObject((invoices: readonly JsonRecord[]) => {
  const alike = new Map<string, JsonRecord[]>();
  for (const row of invoices) {
    const part = sharedPart(readInvoiceNumber(row));
    const rows = alike.get(part);
    if (rows) rows.push(row);
    else alike.set(part, [row]);
  }
  return alike;
});

/** All invoices that a typed number may mean, the best match first. */
export function findInvoicesByNumberQuery(
  invoices: readonly JsonRecord[],
  query: string,
): readonly InvoiceNumberMatch[] {
  const matches = (byNumber(invoices).get(sharedPart(query)) ?? []).flatMap((row) => {
    const invoiceNumber = readInvoiceNumber(row);
    const matchKind = classifyInvoiceNumberMatch(query, invoiceNumber);
    if (!matchKind) return [];
    const registrationName = readRegistrationNameFromInvoice(row);
    return { row, invoiceNumber, registrationName, matchKind, score: SCORES[matchKind] };
  });
  return matches.sort((a, b) => b.score - a.score);
}

/** Only invoices with the same number, apart from zeros in front. */
export function findInvoicesByNumberQueryStrict(
  invoices: readonly JsonRecord[],
  query: string,
): readonly InvoiceNumberMatch[] {
  return findInvoicesByNumberQuery(invoices, query).filter(({ matchKind }) => matchKind !== 'suffix');
}

export function pickBestInvoiceByNumberQuery(
  invoices: readonly JsonRecord[],
  query: string,
): InvoiceNumberMatch | null {
  return findInvoicesByNumberQuery(invoices, query)[0] ?? null;
}

/** Tells the user why the invoice has another number than the typed one. */
export function explainZeroVariantMatch(typedNumber: string, foundNumber: string): string {
  const [typed, number] = [typedNumber.trim(), foundNumber.trim()];
  if (typed.toLowerCase() === number.toLowerCase()) return '';
  return `Umeuliza ${typed} — mfumo una ${number} (0/00/000 mbele = registration name tofauti).`;
}
