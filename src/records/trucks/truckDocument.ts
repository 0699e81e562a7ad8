import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { fieldList, firstFilledText, firstPresentText, joinFilled } from '@/core/json/recordFields';
import { businessDay } from '@/core/time/businessTime';

/** A document that a truck or trailer must have, such as an insurance or a permit. Missing texts are empty. */
export interface TruckDocument {
  readonly id: string;
  /** For a trailer's document, the truck that pulls the trailer. */
  readonly truckId: string;
  readonly trailerId: string;
  readonly typeId: string;
  readonly typeName: string;
  /** Shown to users, so never an id. */
  readonly truckPlate: string;
  readonly trailerPlate: string;
  readonly chassis: string;
  readonly documentNumber: string;
  /** YYYY-MM-DD */
  readonly issuedDate: string;
  /** Empty if the document doesn't expire. */
  readonly expiryDate: string;
  /** "scheduled" means that the document isn't valid yet. */
  readonly status: string;
  /** Negative if the document has expired, 9999 if the server doesn't say. */
  readonly daysLeft: number;
  /** Null if the record doesn't say. */
  readonly truckIsActive: boolean | null;
  readonly supplierId: string;
  readonly supplierName: string;
  readonly providerId: string;
  readonly providerName: string;
  readonly brandId: string;
  readonly brandName: string;
  readonly amount: string;
  readonly notes: string;
  /** Link to the stored file. `fileName` is its name on the server. */
  readonly fileLink: string;
  readonly fileName: string;
  /** The expense that was recorded together with the document. */
  readonly expenseId: string;
}

export interface DocumentTruck {
  readonly plate: string;
  readonly chassis: string;
  readonly registrationName: string;
  readonly ownerName: string;
}

/** Shown if we know nothing but a truck's id. */
export const TRUCK_RECORD_NOT_FOUND = 'Truck record not found';

const NO_DAYS = 9999;
const PLATE = fieldList('truck_registration_number', 'registration_number');
const TRAILER_PLATE = fieldList('trailer_registration_number', 'trailer_number');
export const CHASSIS_FIELDS = fieldList('chassis_number', 'chassis_no', 'vin');

export function readTruckDocument(row: JsonRecord): TruckDocument {
  const text = (name: string) => fieldText(row[name]);
  const truckId = text('truck_id');
  const days = text('days_until_expiry');
  return {
    id: text('id'),
    truckId,
    trailerId: text('trailer_id'),
    typeId: text('document_type_id'),
    typeName: text('document_type_name'),
    truckPlate: truckPlateDisplay(firstPresentText(row, PLATE), truckId) || firstFilledText(row, PLATE),
    trailerPlate: firstFilledText(row, TRAILER_PLATE),
    chassis: firstFilledText(row, CHASSIS_FIELDS),
    documentNumber: text('document_number'),
    issuedDate: text('issued_date').slice(0, 10),
    expiryDate: text('expired_date').slice(0, 10),
    status: text('status'),
    daysLeft: days ? Number(days) : NO_DAYS,
    truckIsActive: 'truck_is_active' in row ? truckIsOperationallyActive(row.truck_is_active) : null,
    supplierId: text('supplier_id'),
    supplierName: text('supplier_name'),
    providerId: text('provider_id'),
    providerName: text('provider_name'),
    brandId: text('provider_brand_id'),
    brandName: text('provider_brand_name'),
    amount: text('amount'),
    notes: text('notes'),
    fileLink: text('document_url'),
    fileName: text('document'),
    expenseId: text('expense_id'),
  };
}

/** True only for a clear yes: nobody needs reminders for trucks that aren't in use. */
export function truckIsOperationallyActive(value: unknown): boolean {
  return value === true || value === 1 || value === '1';
}

export function truckPlateDisplay(plate: string, truckId: string): string {
  const shown = plate.trim();
  if (shown && !looksLikeUuid(shown)) return shown;
  return looksLikeUuid(shown) || looksLikeUuid(truckId) ? TRUCK_RECORD_NOT_FOUND : '';
}

/** `fallback` is the plate in the truck's own record. */
export function documentTruckPlate({ truckPlate }: TruckDocument, fallback = ''): string {
  if (truckPlate && truckPlate !== TRUCK_RECORD_NOT_FOUND) return truckPlate;
  const known = fallback.trim();
  return known && !looksLikeUuid(known) ? known : truckPlate;
}

/** The truck or trailer that a document belongs to. */
export function documentSubjectLabels(document: TruckDocument, fallback = '') {
  const truck = documentTruckPlate(document, fallback);
  const { trailerPlate } = document;
  if (!trailerPlate) return { titlePlate: truck, lines: truck ? [`Truck: ${truck}`] : [] };
  return { titlePlate: trailerPlate, lines: [`Trailer: ${trailerPlate}`, `Linked truck: ${truck || '—'}`] };
}

/** Plates are compared in this form: "t 100-aaa" becomes "T100AAA". */
export function normalizePlateKey(value: string): string {
  return value
    .trim()
    .toUpperCase()
    .replace(/[\s\-_./]+/g, '');
}

function documentSearchHaystack(document: TruckDocument, truck?: DocumentTruck): string {
  const { trailerPlate, chassis, documentNumber, typeName } = document;
  const plate = documentTruckPlate(document, truck?.plate);
  return joinFilled(
    [
      plate === TRUCK_RECORD_NOT_FOUND ? '' : plate,
      trailerPlate,
      chassis || (truck?.chassis ?? ''),
      documentNumber,
      typeName,
      truck?.registrationName ?? '',
      truck?.ownerName ?? '',
    ],
    ' ',
  );
}

export function documentRowMatchesSearch(document: TruckDocument, query: string, truck?: DocumentTruck): boolean {
  return textMatchesPlateSearch(documentSearchHaystack(document, truck), query);
}

/**
 * True if the text contains all words of the query. Ignoring spaces and dashes, the whole query or one longer word is
 * enough.
 */
export function textMatchesPlateSearch(text: string, query: string): boolean {
  const wanted = query.trim().toLowerCase();
  if (!wanted) return true;
  const words = wanted.split(/\s+/);
  const spoken = text.toLowerCase();
  if (words.every((word) => spoken.includes(word))) return true;
  const key = normalizePlateKey(text);
  return [normalizePlateKey(wanted), ...words.map(normalizePlateKey).filter(({ length }) => length >= 3)].some(
    (part) => part !== '' && key.includes(part),
  );
}

/** Documents with the same truck, type and trailer replace each other. */
function documentSubjectKey({ truckId, typeId, typeName, trailerId }: TruckDocument): string {
  return [truckId, typeId || typeName.toUpperCase(), trailerId].join('\u0000');
}

/** The latest document for each truck, type and trailer, and those that aren't valid yet. */
export function keepCurrentDocumentsOnly(
  documents: readonly TruckDocument[],
  day = businessDay(),
): readonly TruckDocument[] {
  const hasStarted = ({ issuedDate }: TruckDocument) => issuedDate <= day;
  const latest = new Map<string, TruckDocument>();
  for (const document of documents.filter(hasStarted)) {
    const key = documentSubjectKey(document);
    const before = latest.get(key);
    const isLater =
      !before ||
      document.expiryDate > before.expiryDate ||
      (document.expiryDate === before.expiryDate && document.issuedDate > before.issuedDate);
    if (isLater) latest.set(key, document);
  }
  const kept = new Set(latest.values());
  return documents.filter((document) => !hasStarted(document) || kept.has(document));
}

/** True for a trailer's document that doesn't say which trailer it is for. */
export function trailerPlateNeedsReview({ typeName, trailerPlate, trailerId }: TruckDocument): boolean {
  return /\bTRAILER\b/i.test(typeName) && (!trailerPlate || !trailerId);
}
