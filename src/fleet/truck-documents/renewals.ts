import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';
import { businessDay } from '@/core/time/businessTime';
import { documentSubjectLabels, type TruckDocument, trailerPlateNeedsReview } from '@/records/trucks/truckDocument';

import type { DocumentTruckEntry } from './documentVehicles';

/** One of several documents that are renewed together. */
export interface BatchRenewalRow {
  readonly document: TruckDocument;
  readonly plate: string;
  readonly typeName: string;
  readonly isInsurance: boolean;
  readonly documentNumber: string;
  readonly insurerName: string;
  readonly issuedDate: string;
  /** Start of the insurance cover. For other documents, this is the issue date. */
  readonly coverStartDate: string;
  readonly expiryDate: string;
  /** Why the office should check this document. Empty if there is no need. */
  readonly reviewReason: string;
  /** The row was sent and not changed since. */
  readonly isSent: boolean;
  /** The user has changed the row since it was opened or sent. */
  readonly isTyped: boolean;
}

/** The server's result for one document. */
export interface DocumentBatchResult {
  readonly id: string;
  readonly line: string;
}

export function isInsurance(typeName: string): boolean {
  return /insurance/i.test(typeName);
}

export function draftFromDocumentRow(document: TruckDocument, truck?: DocumentTruckEntry): BatchRenewalRow {
  const insured = isInsurance(document.typeName);
  return {
    document,
    plate: documentSubjectLabels(document, truck?.plate).titlePlate,
    typeName: document.typeName || 'Document',
    isInsurance: insured,
    documentNumber: '',
    insurerName: insured ? document.supplierName || document.providerName : '',
    issuedDate: businessDay(),
    coverStartDate: businessDay(),
    expiryDate: '',
    reviewReason: trailerPlateNeedsReview(document) ? 'Confirm trailer plate' : '',
    isSent: false,
    isTyped: false,
  };
}

export function buildRenewalItem({ document, reviewReason, ...row }: BatchRenewalRow): JsonRecord {
  const insurer = row.insurerName.trim();
  const amount = amountOrZero(document.amount);
  return {
    renewed_from_document_id: document.id,
    truck_id: document.truckId,
    trailer_id: document.trailerId || null,
    supplier_id: document.supplierId,
    document_type_id: document.typeId,
    provider_id: document.providerId,
    provider_brand_id: document.brandId,
    issued_date: row.coverStartDate.trim() || row.issuedDate.trim(),
    expired_date: row.expiryDate.trim(),
    amount,
    document_number: row.documentNumber.trim() || null,
    notes: insurer ? `Insurer: ${insurer}` : null,
    skip_expense_link: true,
    force_needs_review: reviewReason !== '',
    ...(reviewReason && { review_reason: reviewReason }),
  };
}

/** True if the document list already contains the renewal. */
export function isRenewalSaved({ document, ...row }: BatchRenewalRow, documents: readonly TruckDocument[]): boolean {
  return documents.some(
    (other) =>
      other.id !== document.id &&
      other.truckId === document.truckId &&
      other.typeId === document.typeId &&
      other.trailerId === document.trailerId &&
      other.issuedDate === (row.coverStartDate || row.issuedDate) &&
      other.expiryDate === row.expiryDate &&
      other.documentNumber === row.documentNumber.trim(),
  );
}

export function readDocumentBatchResults(reply: unknown): readonly DocumentBatchResult[] {
  return readRecords(isJsonRecord(reply) ? reply.results : null).map((row) => {
    const text = (name: string) => fieldText(row[name]);
    const reason = text('reason');
    return {
      id: text('source_document_id') || text('document_id'),
      line: `${text('plate')} · ${text('document_type_name')}: ${text('outcome') || 'Failed'}${reason && ` — ${reason}`}`,
    };
  });
}
