import type { JsonRecord } from '@/core/json/jsonRecord';
import { fetchCompleteList } from '@/core/server-calls/pagedLists';
import { explainZeroVariantMatch, findInvoicesByNumberQuery } from '@/records/invoices/numbers/invoiceNumberMatch';
import { findInvoiceNumbers, isInvoiceBatchCheckRequest } from '@/records/invoices/numbers/invoiceReferences';

import type { AssistantSession } from '../turn/session';
import { type CheckedInvoice, formatInvoiceChoice, formatPostedInvoice, toMatchRow } from './checkedInvoice';

export type InvoiceBatchCheckRow = {
  readonly query: string;
  readonly status: 'posted' | 'multiple' | 'not_posted';
  /** The best match comes first. */
  readonly matches: readonly CheckedInvoice[];
};

export type InvoiceBatchCheckResult = {
  readonly rows: readonly InvoiceBatchCheckRow[];
  /** Includes numbers with several matches. */
  readonly posted: number;
  readonly notPosted: number;
  readonly multiple: number;
};

/** Invoice numbers that the user wants to find in the books. */
export type InvoiceBatchCheckDraft = {
  readonly queries: readonly string[];
  readonly result: InvoiceBatchCheckResult;
  /** Position of the missing number that comes next. */
  readonly missingVuzazo: number;
};

const MOST_CHOICES = 4;
const MOST_SUGGESTIONS = 8;
/** Numbers without letters, as in "kagua invoice 3017" (check invoice 3017). Years don't count. */
const BARE_NUMBER = /(?<![\w/.,-])(?!20\d\d\b)\d{3,}(?![\w/.-]|,\d)/g;

export function invoiceBatchCheckQueriesFromText(text: string): readonly string[] {
  const numbers = findInvoiceNumbers(text);
  if (!isInvoiceBatchCheckRequest(text)) return numbers.length >= 2 ? numbers : [];
  return numbers.length > 0 ? numbers : (text.match(BARE_NUMBER) ?? []);
}

export function checkInvoiceNumbersAgainstSystem(
  queries: readonly string[],
  invoices: readonly JsonRecord[],
): InvoiceBatchCheckResult {
  const rows = queries
    .map((query) => query.trim())
    .filter(Boolean)
    .map((query): InvoiceBatchCheckRow => {
      const found = findInvoicesByNumberQuery(invoices, query).map(toMatchRow);
      const same = found.filter(({ matchKind }) => matchKind !== 'suffix');
      // Many numbers have the same end. Such matches only count if no whole number matches.
      const matches = same.length > 0 ? same : found;
      return {
        query,
        matches,
        status: matches.length > 1 ? 'multiple' : matches.length === 1 ? 'posted' : 'not_posted',
      };
    });
  return countCheckedNumbers(rows);
}

export function countCheckedNumbers(rows: readonly InvoiceBatchCheckRow[]): InvoiceBatchCheckResult {
  const notPosted = rows.filter(({ status }) => status === 'not_posted').length;
  const multiple = rows.filter(({ status }) => status === 'multiple').length;
  return { rows, posted: rows.length - notPosted, notPosted, multiple };
}

export function missingInvoiceQueries({ rows }: InvoiceBatchCheckResult): readonly string[] {
  return rows.flatMap(({ query, status }) => (status === 'not_posted' ? query : []));
}

export function postMissingSuggestions(queries: readonly string[]): readonly string[] {
  return queries.slice(0, MOST_SUGGESTIONS).map((query) => `Unda invoice ${query}`);
}

function isOnlyAlike({ matches: [best] }: InvoiceBatchCheckRow): boolean {
  return best?.matchKind === 'suffix';
}

/** Missing numbers, and those of which only the end was found. */
export function creatableInvoiceNumbers({ rows }: InvoiceBatchCheckResult): readonly string[] {
  const missing = rows.filter(({ status }) => status === 'not_posted');
  return [...missing, ...rows.filter(isOnlyAlike)].map(({ query }) => query);
}

/** Why the invoice that was found has a slightly different number. */
function noteOn(row: InvoiceBatchCheckRow, { invoiceNumber }: CheckedInvoice): string {
  const { query } = row;
  if (!isOnlyAlike(row)) return explainZeroVariantMatch(query, invoiceNumber);
  return `mwisho tu wa namba unafanana: hakikisha ni hiyo, au sema "Unda invoice ${query}"`;
}

export function formatInvoiceBatchCheckReport({ rows, posted, notPosted, multiple }: InvoiceBatchCheckResult): string {
  const found = rows.flatMap((row) => {
    const [invoice] = row.matches;
    if (row.status !== 'posted' || !invoice) return [];
    const note = noteOn(row, invoice);
    return formatPostedInvoice(row.query, invoice) + (note && ` — ${note}`);
  });
  const several = rows.flatMap((row) => {
    const { status, query, matches } = row;
    const [best] = matches;
    if (status !== 'multiple' || !best) return [];
    const note = isOnlyAlike(row) ? ` ${noteOn(row, best)}` : '';
    return [`• ${query}:${note}`, ...matches.slice(0, MOST_CHOICES).map(formatInvoiceChoice)];
  });
  const missing = rows.flatMap(({ status, query }) => (status === 'not_posted' ? `• ${query}` : []));
  const section = (title: string, lines: readonly string[]) => (lines.length > 0 ? ['', title, ...lines] : []);
  return [
    `📋 Ukaguzi wa invoice (${rows.length})`,
    '',
    `• Zimepost kwenye mfumo: ${posted - multiple}${multiple > 0 ? ` (+ ${multiple} zenye zaidi ya moja)` : ''}`,
    `• Hazijapost: ${notPosted}`,
    '',
    'Namba zinaweza kutofautiana kwa 0 mbele (0INV, 00INV…) — registration name tofauti.',
    ...section('✓ Zimepost:', found),
    ...section('ℹ️ Zaidi ya moja (registration tofauti — chagua):', several),
    ...section('❌ Hazijapost — tunaweza kuweka pamoja:', missing),
    ...(notPosted > 0
      ? ['', 'Sema "Post zisizokuwa" au "Unda invoice INV-xxx" kwa kila moja. Unaweza pia pakia picha ya invoice.']
      : []),
  ].join('\n');
}

/** Throws if the invoices can't be loaded. */
export async function runInvoiceBatchCheck(
  token: string,
  asked: readonly string[],
): Promise<{ readonly message: string; readonly draft: InvoiceBatchCheckDraft }> {
  const queries = [...new Set(asked.map((query) => query.trim()).filter(Boolean))];
  const invoices = await fetchCompleteList(token, '/invoices');
  const result = checkInvoiceNumbersAgainstSystem(queries, invoices);
  return { message: formatInvoiceBatchCheckReport(result), draft: { queries, result, missingVuzazo: 0 } };
}

/** Checks only a few fields, because this app has stored the draft. */
function isCheck(stored: unknown): stored is InvoiceBatchCheckDraft {
  return typeof stored === 'object' && stored !== null && 'result' in stored && 'missingVuzazo' in stored;
}

export function readInvoiceCheckDraft({
  invoiceBatchCheckDraft: stored,
}: AssistantSession): InvoiceBatchCheckDraft | null {
  return isCheck(stored) ? stored : null;
}
