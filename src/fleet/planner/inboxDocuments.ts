import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { amountOrNull } from '@/core/money/amounts';
import { codeToWords } from '@/core/text/codeToWords';

/** An uploaded document, with the details that the server has read from it. */
export interface PlannerInboxDocument {
  readonly id: string;
  readonly filename: string;
  readonly status: string;
  readonly amount: number | null;
  readonly currency: string;
  readonly reference: string;
  /** The server remembers a confirmed classification under this identifier. */
  readonly identifier: string;
  readonly extracted: { readonly date: string; readonly account: string } | null;
  readonly duplicateOfId: string;
  readonly classification: DocumentClassification | null;
}

export interface DocumentClassification {
  readonly fromLabel: string;
  readonly toLabel: string;
}

/** A classification that the server suggests for similar documents. It never books anything. */
export interface DocumentMemoryRule {
  readonly id: string;
  readonly classification: DocumentClassification;
  /** The server masks part of it. */
  readonly identifier: string;
  readonly timesConfirmed: string;
  readonly enabled: boolean;
}

export const MAX_UPLOAD_FILES = 10;

export function readInboxDocument(row: JsonRecord): PlannerInboxDocument {
  const extracted = isJsonRecord(row.extracted) ? row.extracted : null;
  return {
    id: fieldText(row.id),
    filename: fieldText(row.filename),
    status: codeToWords(fieldText(row.status)),
    amount: amountOrNull(row.amount),
    currency: fieldText(row.currency) || 'TZS',
    reference: fieldText(row.reference),
    identifier: fieldText(row.identifier),
    extracted: extracted && {
      date: fieldText(extracted.date),
      account: fieldText(extracted.payer) || fieldText(extracted.payee),
    },
    duplicateOfId: fieldText(row.duplicateOfId),
    classification: isJsonRecord(row.classification) ? readClassification(row.classification) : null,
  };
}

export function readDocumentMemoryRule(row: JsonRecord): DocumentMemoryRule {
  return {
    id: fieldText(row.id),
    classification: readClassification(isJsonRecord(row.classification) ? row.classification : {}),
    identifier: fieldText(row.identifier),
    timesConfirmed: fieldText(row.timesConfirmed),
    enabled: Boolean(row.enabled),
  };
}

function readClassification({ fromLabel, toLabel }: JsonRecord): DocumentClassification {
  return { fromLabel: fieldText(fromLabel), toLabel: fieldText(toLabel) };
}

export function formatInboxDocument(document: PlannerInboxDocument): readonly string[] {
  const { status, amount, currency, reference, extracted, classification } = document;
  const money = amount === null ? '' : `${currency} ${amount}`;
  return [
    [status, money, reference].filter(Boolean).join(' · '),
    extracted ? `Detected ${extracted.date || 'no date'} · ${extracted.account || 'no account'}` : '',
    classification ? `Saved suggestion ${classification.fromLabel} → ${classification.toLabel}` : '',
  ].filter(Boolean);
}

export function formatMemoryRule({ identifier, timesConfirmed, enabled }: DocumentMemoryRule): string {
  return `${identifier} · confirmed ${timesConfirmed} · ${enabled ? 'active' : 'disabled'}`;
}

/** Labels that the user has typed take precedence over the server's suggestion. */
export function buildDocumentConfirmationBody(
  document: PlannerInboxDocument,
  typed: DocumentClassification,
): JsonRecord {
  return {
    identifier: document.identifier || document.reference,
    classification: {
      kind: 'other',
      fromLabel: typed.fromLabel || document.classification?.fromLabel || 'Document',
      toLabel: typed.toLabel || 'Confirmed',
    },
  };
}

export function buildPaymentReminderBody({ id, filename, amount, currency }: PlannerInboxDocument): JsonRecord {
  return {
    title: `Pay ${filename}`,
    task_type: 'payment_reminder',
    visibility: 'private',
    due_date: null,
    amount,
    currency,
    related_document_id: id,
    notes: 'Linked to the original document. This reminder does not post a payment.',
  };
}

export function documentsUploadedMessage(sent: number, duplicates: number, leftOut: number): string {
  const several = (count: number) => (count === 1 ? '' : 's');
  const warning = duplicates > 0 ? ` ${duplicates} possible duplicate${several(duplicates)}.` : '';
  const rest = leftOut > 0 ? ` ${leftOut} more weren't sent: ${MAX_UPLOAD_FILES} go at a time.` : '';
  return `${sent} document${several(sent)} stored separately.${warning} Nothing was posted.${rest}`;
}
