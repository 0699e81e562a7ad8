import type { DriverText } from '@/core/language/driverTexts';

export const DOCUMENT_KINDS = ['delivery_note_pod', 'fuel', 'toll', 'parking', 'repairs', 'other_receipt'] as const;

export type DocumentKind = (typeof DOCUMENT_KINDS)[number];

const IN_SWAHILI: Readonly<Record<DocumentKind, string>> = {
  delivery_note_pod: 'Delivery note',
  fuel: 'Mafuta',
  toll: 'Ushuru wa barabara',
  parking: 'Parking',
  repairs: 'Matengenezo',
  other_receipt: 'Risiti nyingine',
};

export function kindLabel(kind: DocumentKind, t: DriverText): string {
  return t(IN_SWAHILI[kind], kind.replaceAll('_', ' '));
}

/** Only receipts can be linked to an expense. */
export function isReceipt(kind: DocumentKind): boolean {
  return kind !== 'delivery_note_pod';
}
