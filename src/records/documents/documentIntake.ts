import { normalizeAccountCurrency } from '../treasury/accountCurrency';

const LABELS = {
  balance_transfer: 'Balance Transfer',
  personal_expense: 'Personal Expense',
  invoice: 'Invoice',
  truck_document: 'Truck Document',
  trailer_document: 'Trailer document',
  truck_insurance: 'Truck Insurance',
  truck_licence: 'Road licence',
  inspection: 'Inspection',
  permit: 'Permit',
  certificate: 'Certificate',
  registration: 'Registration',
  driver_document: 'Driver document',
  transaction_receipt: 'Transaction Receipt / Deposit',
  uncertain: 'Other / Not identified',
} as const;

export type DocumentKind = keyof typeof LABELS;

export function intakeLabel(kind: DocumentKind): string {
  return LABELS[kind];
}

/** The vehicle suggested for a plate, and what the user has decided. */
interface VehicleMatch {
  /** The plate as first read from the document. */
  readonly ocrReading?: string;
  readonly suggestedPlate?: string;
  readonly suggestedVehicleId?: string;
  /** The plate is exactly that of the vehicle. Any other suggestion needs the user's confirmation. */
  readonly suggestionExact?: boolean;
  readonly suggestionConfirmed?: boolean;
  readonly matchedTruckId?: string;
  readonly matchedTrailerId?: string;
}

/** An insurance card. Amounts are plain digits. */
export interface CardCover {
  readonly category?: string;
  readonly premium?: string;
  readonly levy?: string;
  /** If premium and levy are known, only a total that agrees with them. */
  readonly totalAmount?: string;
  /** A printed total that differs from premium plus levy. `calculatedTotal` is their sum. */
  readonly ocrTotal?: string;
  readonly calculatedTotal?: string;
  /** Tells the user what is uncertain about the amounts. */
  readonly amountNote?: string;
  readonly issuer?: string;
  readonly currency?: string;
}

/** What was read from a document. Issue and expiry dates are as printed. */
export interface DocumentIntake extends CardCover, VehicleMatch {
  readonly kind: DocumentKind;
  readonly confident: boolean;
  readonly label: string;
  /** Plain digits without separators. */
  readonly amount?: string;
  readonly date?: string;
  readonly reference?: string;
  readonly description?: string;
  readonly fromLabel?: string;
  readonly toLabel?: string;
  readonly bankLabel?: string;
  readonly transactionId?: string;
  readonly accountNumber?: string;
  readonly status?: string;
  /** Capital letters and digits only, such as "T123ABC". */
  readonly truckPlate?: string;
  readonly trailerPlate?: string;
  readonly documentNumber?: string;
  readonly issueDate?: string;
  readonly expiryDate?: string;
  /** The user has accepted premium plus levy as the total, because none was printed. */
  readonly totalCalculated?: boolean;
  /** The single documents, if the file contains several. */
  readonly parts?: readonly DocumentIntake[];
}

export function buildDocumentIntake(kind: DocumentKind): DocumentIntake {
  return { kind, confident: kind !== 'uncertain', label: LABELS[kind] };
}

/** Plain digits, with cents only if the amount has any. */
export function formatPlainAmount(amount: number): string {
  return Number.isInteger(amount) ? String(amount) : amount.toFixed(2);
}

export function isTrailerDocument({ kind, truckPlate, trailerPlate }: DocumentIntake): boolean {
  return kind === 'trailer_document' || (Boolean(trailerPlate) && !truckPlate);
}

/** Empty for shillings. Other amounts must not go into fields for shillings. */
export function readForeignCurrency({ currency = '' }: DocumentIntake): string {
  const known = normalizeAccountCurrency(currency);
  return known === 'TZS' ? '' : (known ?? currency.trim().toUpperCase());
}

export const BLANK_INTAKE = buildDocumentIntake('uncertain');

export function severalDocumentsLabel(count: number): string {
  return `${count} documents detected`;
}
