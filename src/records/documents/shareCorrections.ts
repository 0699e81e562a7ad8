import { buildDocumentIntake, type DocumentIntake } from './documentIntake';

export const SHARED_DOCUMENT_KINDS = [
  'balance_transfer',
  'personal_expense',
  'invoice',
  'truck_document',
  'trailer_document',
] as const;

/** What the user has corrected while sharing a document, as typed. */
export interface ShareReview {
  readonly kind?: (typeof SHARED_DOCUMENT_KINDS)[number];
  readonly amount?: string;
  readonly currency?: string;
  readonly date?: string;
  readonly reference?: string;
  readonly plate?: string;
  readonly documentNumber?: string;
  readonly issueDate?: string;
  readonly expiryDate?: string;
}

/** Corrections for a single document don't apply to a file with several. */
export function applyShareReview(intake: DocumentIntake, review: ShareReview | undefined): DocumentIntake {
  if (!review) return intake;
  const { kind, plate } = review;
  const money = {
    amount: review.amount || intake.amount,
    currency: review.currency || intake.currency,
    date: review.date || intake.date,
    reference: review.reference || intake.reference,
  };
  if (kind === 'balance_transfer' || kind === 'personal_expense' || kind === 'invoice') {
    const { description, fromLabel, toLabel, bankLabel, transactionId, accountNumber, status } = intake;
    const names = { description, fromLabel, toLabel, bankLabel, transactionId, accountNumber, status };
    return { ...buildDocumentIntake(kind), ...money, ...names };
  }
  if ((intake.parts?.length ?? 0) > 1) return intake;
  const { truckPlate, trailerPlate } = intake;
  const isTrailer = (kind ?? intake.kind) === 'trailer_document' || (!kind && !truckPlate && Boolean(trailerPlate));
  const anyPlate = isTrailer ? trailerPlate || truckPlate : truckPlate || trailerPlate;
  const plates = isTrailer
    ? { trailerPlate: plate || (kind ? anyPlate : trailerPlate), truckPlate: kind ? undefined : truckPlate }
    : { truckPlate: plate || (kind ? anyPlate : truckPlate), trailerPlate: kind ? undefined : trailerPlate };
  return {
    ...intake,
    ...(kind && { ...buildDocumentIntake(kind), parts: undefined }),
    ...money,
    ...plates,
    documentNumber: review.documentNumber || intake.documentNumber,
    issueDate: review.issueDate || intake.issueDate,
    expiryDate: review.expiryDate || intake.expiryDate,
  };
}
