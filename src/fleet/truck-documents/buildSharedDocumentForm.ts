import { joinFilled } from '@/core/json/recordFields';
import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { isTrailerDocument, readForeignCurrency } from '@/records/documents/documentIntake';
import type { PendingDocument } from '@/records/documents/pendingDocuments';
import { readPrintedDate } from '@/records/documents/readPrintedDate';

import { emptyForm, type TruckDocumentForm } from './documentFields';

/**
 * Document type and provider are filled in as text, so the user still has to choose them. Amounts in a foreign currency
 * only go into the notes.
 */
export function buildSharedDocumentForm({ name, intake }: PendingDocument): TruckDocumentForm {
  const { truckPlate = '', trailerPlate = '', issuer = '', totalAmount = '', documentNumber = '' } = intake;
  const isTrailer = isTrailerDocument(intake);
  const isMatched = Boolean(intake.suggestionExact || intake.suggestionConfirmed);
  const plate = (isMatched && intake.suggestedPlate) || (isTrailer ? trailerPlate : truckPlate);
  const matchedId = isTrailer ? intake.matchedTrailerId : intake.matchedTruckId;
  const vehicle = { id: (isMatched && matchedId) || '', label: plate };
  const foreign = readForeignCurrency(intake);
  const money = (amount: string) => joinFilled([foreign, amount], ' ');
  const said = (text: string | undefined, sentence: (text: string) => string) => (text ? sentence(text) : '');
  const notes = [
    intake.category ?? '',
    said(isTrailer ? '' : trailerPlate, (trailer) => `Trailer ${trailer}`),
    said(documentNumber, (number) => `Policy ${number}`),
    issuer,
    said(intake.premium, (premium) => `Premium ${money(premium)}`),
    said(intake.levy, (levy) => `Tax & Levy ${money(levy)}`),
    said(intake.totalCalculated ? '' : totalAmount, (total) => `Total ${money(total)}`),
    said(intake.ocrTotal, (total) => `Unverified OCR total ${money(total)}`),
    said(intake.calculatedTotal, (total) => `Calculated total ${money(total)} (not read from the card)`),
    said(intake.ocrReading === plate ? '' : intake.ocrReading, (reading) => `OCR read: ${reading}`),
    name,
  ];
  const form = emptyForm();
  return {
    ...form,
    isTrailer,
    ...(isTrailer ? { trailer: vehicle } : { truck: vehicle }),
    type: { id: '', label: intake.kind === 'uncertain' ? '' : intake.label },
    provider: { id: '', label: issuer },
    issuedDate: readPrintedDate(intake.issueDate ?? ''),
    expiryDate: readPrintedDate(intake.expiryDate ?? ''),
    documentNumber,
    amount: foreign ? '' : formatDecimalAmountTyping(totalAmount),
    notes: joinFilled(notes, ' · '),
    skipsExpense: true,
  };
}
