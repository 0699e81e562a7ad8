import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { oncePer } from '@/core/json/oncePer';
import { readInvoiceCustomerName, readInvoiceNumber } from '@/records/invoices/invoiceParties';
import { readInvoicePersonLabel } from './invoiceNumbers';

/**
 * Invoices of different registration names may have the same number, told apart by zeros in front of it. People leave
 * these out. "suffix" only resembles: nothing is paid on it.
 */
export type InvoiceNumberMatchKind = 'exact' | 'zero_variant' | 'suffix';

export interface InvoiceNumberMatch {
  readonly row: JsonRecord;
  readonly invoiceNumber: string;
  /** Of the company that issued it; empty when the row doesn't say. */
  readonly registrationName: string;
  readonly matchKind: InvoiceNumberMatchKind;
  readonly score: number;
}

const SCORES: Readonly<Record<InvoiceNumberMatchKind, number>> = { exact: 100, zero_variant: 90, suffix: 75 };

/** The customer tells invoices apart, too, where the company isn't known. */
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

/** The digits at the very end; a single one tells nothing. */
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

/** Numbers that match in any way have it in common. */
function sharedPart(number: unknown): string {
  const key = normalizeInvoiceNumberKey(number);
  return trailingNumber(key) || key;
}

/** A pasted list asks for thousands of numbers. */
const byNumber = oncePer((invoices: readonly JsonRecord[]) => {
  const alike = new Map<string, JsonRecord[]>();
  for (const row of invoices) {
    const part = sharedPart(readInvoiceNumber(row));
    const rows = alike.get(part);
    if (rows) rows.push(row);
    else alike.set(part, [row]);
  }
  return alike;
});

/** Whatever a typed number may mean, the best first; equal ones in the order of the list. */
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

/** Only those with the same number, zeros in front aside. */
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

/** Why another number than the typed one was taken; empty when it is the same. */
export function explainZeroVariantMatch(asked: string, found: string): string {
  const [typed, number] = [asked.trim(), found.trim()];
  if (typed.toLowerCase() === number.toLowerCase()) return '';
  return `Umeuliza ${typed} — mfumo una ${number} (0/00/000 mbele = registration name tofauti).`;
}
