import type { InvoiceFilter } from '@/navigation/workspace/moduleTab';
import { normalizeAssistantText } from '@/records/matching/assistantText';

import type { ReportFormat } from '../requests/assistantAction';
import { createPhraseRegex } from './phrases';

const SPREADSHEET = createPhraseRegex('excel, xlsx, spreadsheet');
const PICTURE = createPhraseRegex('picture, photo, image, png, picha');
const CSV = /\bcsv\b|\bcomma.?separated\b/;
const PDF = /\bpdf\b/;

const KIND = 'pdf|excel|xlsx|spreadsheet|csv|picha|picture|photo|image|png';
/** Matches a format that the user rejects: "sio pdf, excel" (not PDF), "excel badala ya pdf" (instead of PDF). */
const NOT_WANTED = new RegExp(
  `\\b(?:sio|siyo|si|not|no|badala ya|instead of|rather than)\\s+(?:ya\\s+|kwa\\s+)?(?:${KIND})\\b`,
  'gi',
);

export function removeUnwantedFormat(text: string): string {
  const rest = text.replace(NOT_WANTED, ' ');
  return mentionsFileFormat(rest) ? rest : text;
}

export function reportFormatFromText(text: string): ReportFormat {
  const said = normalizeAssistantText(removeUnwantedFormat(text));
  if (CSV.test(said)) return 'csv';
  if (SPREADSHEET.test(said)) return 'xlsx';
  return PICTURE.test(said) && !PDF.test(said) ? 'picture' : 'pdf';
}

/** Reports by email are sent as Excel files or PDFs only. */
export function emailReportFormatFromText(text: string): 'pdf' | 'xlsx' {
  const format = reportFormatFromText(text);
  return format === 'xlsx' || format === 'csv' ? 'xlsx' : 'pdf';
}

export function mentionsFileFormat(text: string): boolean {
  return [CSV, SPREADSHEET, PICTURE, PDF].some((format) => format.test(normalizeAssistantText(text)));
}

/** Users also call a spreadsheet "karatasi" (sheet of paper). Returns null if the text names no format. */
export function exportFormatFromText(text: string): ReportFormat | null {
  if (/\bkaratasi\b/.test(normalizeAssistantText(text)) && reportFormatFromText(text) !== 'csv') return 'xlsx';
  return mentionsFileFormat(text) ? reportFormatFromText(text) : null;
}

const UNPAID = createPhraseRegex(
  'unpaid, haijalipwa, hazijalipwa, zisizolipwa, bado hazijalipwa, bado haijalipwa, zenye deni, isiyolipwa, ' +
    'isizolipwa, due, balance due, not paid, not yet paid, not settled, not yet settled',
);
const PAID = createPhraseRegex('paid, lipwa, zilizolipwa, zimelipwa, settled');

export function invoiceFilterFromText(text: string): InvoiceFilter {
  const said = normalizeAssistantText(text);
  if (UNPAID.test(said)) return 'unpaid';
  return PAID.test(said) ? 'paid' : 'all';
}

export function isUnpaidInvoicePhrase(text: string): boolean {
  return invoiceFilterFromText(text) === 'unpaid';
}
