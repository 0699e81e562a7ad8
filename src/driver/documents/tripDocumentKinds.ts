import type { DriverText } from '@/core/language/driverTexts';

export const TRIP_DOCUMENT_KINDS = [
  'delivery_note_pod',
  'fuel',
  'toll',
  'parking',
  'repairs',
  'other_receipt',
] as const;

export type TripDocumentKind = (typeof TRIP_DOCUMENT_KINDS)[number];

const IN_SWAHILI: Readonly<Record<TripDocumentKind, string>> = {
  delivery_note_pod: 'Delivery note',
  fuel: 'Mafuta',
  toll: 'Ushuru wa barabara',
  parking: 'Parking',
  repairs: 'Matengenezo',
  other_receipt: 'Risiti nyingine',
};

export function kindLabel(kind: TripDocumentKind, t: DriverText): string {
  return t(IN_SWAHILI[kind], kind.replaceAll('_', ' '));
}

/** Only receipts can be linked to an expense. */
export function isReceiptKind(kind: TripDocumentKind): boolean {
  return kind !== 'delivery_note_pod';
}
