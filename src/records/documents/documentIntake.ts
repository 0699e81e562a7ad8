import { accountCurrencyOf } from '../treasury/accountCurrency';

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

/** The vehicle that a read plate points to, as its reviewer left it. */
interface VehicleMatch {
  /** The plate as it was first read. */
  readonly ocrReading?: string;
  readonly suggestedPlate?: string;
  readonly suggestedVehicleId?: string;
  /** Known and read plate are one; any other suggestion counts once it is confirmed. */
  readonly suggestionExact?: boolean;
  readonly suggestionConfirmed?: boolean;
  readonly matchedTruckId?: string;
  readonly matchedTrailerId?: string;
}

/** What an insurance card says beside its number and its days. Amounts are plain digits. */
export interface CardCover {
  readonly category?: string;
  readonly premium?: string;
  readonly levy?: string;
  /** Where premium and levy are known, only a total that agrees with them. */
  readonly totalAmount?: string;
  /** A printed total that doesn't agree with premium and levy, and what these give. */
  readonly ocrTotal?: string;
  readonly calculatedTotal?: string;
  /** What the user should know of the amount or the total. */
  readonly amountNote?: string;
  readonly issuer?: string;
  readonly currency?: string;
}

/** What a paper is taken to be, and what was read in it. Texts and days are as they were printed. */
export interface DocumentIntake extends CardCover, VehicleMatch {
  readonly kind: DocumentKind;
  readonly confident: boolean;
  readonly label: string;
  /** In plain digits. */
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
  /** In capitals, letters and digits only. */
  readonly truckPlate?: string;
  readonly trailerPlate?: string;
  readonly documentNumber?: string;
  readonly issueDate?: string;
  readonly expiryDate?: string;
  /** The user took premium and levy added up for the total: it was not printed. */
  readonly totalCalculated?: boolean;
  /** The papers of a file that holds several. */
  readonly parts?: readonly DocumentIntake[];
}

export function intakeOf(kind: DocumentKind): DocumentIntake {
  return { kind, confident: kind !== 'uncertain', label: LABELS[kind] };
}

/** In the digits that papers and forms share, with its cents if it has any. */
export function plainAmount(amount: number): string {
  return Number.isInteger(amount) ? String(amount) : amount.toFixed(2);
}

/** Whether a paper is a trailer's; otherwise it is a truck's. */
export function isTrailerPaper({ kind, truckPlate, trailerPlate }: DocumentIntake): boolean {
  return kind === 'trailer_document' || (Boolean(trailerPlate) && !truckPlate);
}

/** The currency of a paper that names another one than shillings; else empty. Its amounts fit no field in shillings. */
export function foreignCurrencyOf({ currency = '' }: DocumentIntake): string {
  const known = accountCurrencyOf(currency);
  return known === 'TZS' ? '' : (known ?? currency.trim().toUpperCase());
}

export const BLANK_INTAKE = intakeOf('uncertain');

export function severalDocumentsLabel(count: number): string {
  return `${count} documents detected`;
}
