import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { joinFilled } from '@/core/json/recordFields';
import { changedFields } from '@/core/json/sentFields';
import { formatDecimalAmountTyping, parseAmountInput } from '@/core/money/amountTyping';
import { businessDay } from '@/core/time/businessTime';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { documentTruckPlate, TRUCK_RECORD_NOT_FOUND, type TruckDocument } from '@/records/trucks/truckDocument';

import type { DocumentTrailerEntry, DocumentTruckEntry } from './documentVehicles';

/** A choice without an id is only typed text, and counts as empty. */
export interface TruckDocumentForm {
  readonly isTrailer: boolean;
  /** For a trailer's document, this is the truck that pulls the trailer. */
  readonly truck: ListChoice;
  readonly trailer: ListChoice;
  readonly supplier: ListChoice;
  readonly type: ListChoice;
  readonly provider: ListChoice;
  readonly brand: ListChoice;
  /** YYYY-MM-DD */
  readonly issuedDate: string;
  /** Empty if the document doesn't expire. */
  readonly expiryDate: string;
  readonly documentNumber: string;
  readonly amount: string;
  readonly notes: string;
  /** The server's name for the file that is already saved. */
  readonly file: string;
  /** Saves the document without posting a new expense. */
  readonly skipsExpense: boolean;
}

const NONE: ListChoice = { id: '', label: '' };

export function emptyForm(truck: ListChoice = NONE): TruckDocumentForm {
  return {
    isTrailer: false,
    truck,
    trailer: NONE,
    supplier: NONE,
    type: NONE,
    provider: NONE,
    brand: NONE,
    issuedDate: businessDay(),
    expiryDate: '',
    documentNumber: '',
    amount: '',
    notes: '',
    file: '',
    skipsExpense: false,
  };
}

/** The form for a document that a truck or its trailer lacks. */
export function buildMissingDocumentForm(truck: ListChoice, type: ListChoice, trailer: ListChoice): TruckDocumentForm {
  return { ...emptyForm(truck), isTrailer: trailer.id !== '', trailer, type, skipsExpense: true };
}

export function buildDocumentForm(document: TruckDocument, truck?: DocumentTruckEntry): TruckDocumentForm {
  const plate = documentTruckPlate(document, truck?.plate);
  return {
    isTrailer: document.trailerId !== '',
    truck: { id: document.truckId, label: plate === TRUCK_RECORD_NOT_FOUND ? '' : plate },
    trailer: { id: document.trailerId, label: document.trailerPlate },
    supplier: { id: document.supplierId, label: document.supplierName },
    type: { id: document.typeId, label: document.typeName },
    provider: { id: document.providerId, label: document.providerName },
    brand: { id: document.brandId, label: document.brandName },
    issuedDate: document.issuedDate,
    expiryDate: document.expiryDate,
    documentNumber: document.documentNumber,
    amount: formatDecimalAmountTyping(document.amount),
    notes: document.notes,
    file: document.fileName,
    skipsExpense: document.expenseId === '',
  };
}

/** The form for the next document of the same kind. Its number, expiry date, notes and file start empty. */
export function buildRenewalForm(document: TruckDocument, truck?: DocumentTruckEntry): TruckDocumentForm {
  const before = buildDocumentForm(document, truck);
  return {
    ...before,
    type: { ...before.type, label: before.type.label || 'Document' },
    issuedDate: businessDay(),
    expiryDate: '',
    documentNumber: '',
    notes: '',
    file: '',
    skipsExpense: true,
  };
}

/** On a truck's own page, `own` is that truck. Then only this truck and its trailer can be chosen. */
export function withDocumentSubject(
  form: TruckDocumentForm,
  isTrailer: boolean,
  own?: Pick<DocumentTruckEntry, 'id' | 'plate' | 'trailerId' | 'trailerLabel'>,
): TruckDocumentForm {
  const ownTruck = own && { id: own.id, label: own.plate };
  if (!isTrailer) return { ...form, isTrailer, trailer: NONE, truck: ownTruck ?? form.truck };
  if (!ownTruck || !own?.trailerId) return { ...form, isTrailer, truck: NONE };
  return { ...form, isTrailer, truck: ownTruck, trailer: { id: own.trailerId, label: own.trailerLabel } };
}

/** Choosing a trailer also chooses the truck that pulls it. Typed text alone chooses neither. */
export function withSelectedTrailer(
  form: TruckDocumentForm,
  typed: ListChoice,
  trailers: readonly DocumentTrailerEntry[],
): TruckDocumentForm {
  const found = typed.id ? trailers.find(({ id }) => id === typed.id) : undefined;
  if (!found) return { ...form, trailer: { id: '', label: typed.label }, truck: NONE };
  return {
    ...form,
    trailer: { id: found.id, label: found.label },
    truck: { id: found.truckId, label: found.truckLabel },
  };
}

export type DocumentFormError = readonly [field: keyof TruckDocumentForm, sentence: string];

/** The first field that is missing or wrong, with a message. Null if the form can be saved. */
export function validateDocumentForm(form: TruckDocumentForm): DocumentFormError | null {
  if (form.isTrailer && !form.trailer.id) return ['trailer', 'Select a trailer.'];
  if (form.isTrailer && !form.truck.id) {
    return ['trailer', 'This trailer is not assigned to a truck. Assign the trailer on the truck first.'];
  }
  if (!form.truck.id) return ['truck', 'Select a truck.'];
  if (!form.supplier.id) return ['supplier', 'Select a supplier.'];
  if (!form.type.id) return ['type', 'Select document type (Insurance, LATRA, or COMESA).'];
  if (!form.provider.id) return ['provider', 'Select permit provider.'];
  if (!form.brand.id) return ['brand', 'Select provider brand.'];
  if (!form.issuedDate.trim()) return ['issuedDate', 'Issued date is required.'];
  return form.amount.trim() && parseAmountInput(form.amount) >= 0 ? null : ['amount', 'Amount is required.'];
}

/** The document's fields in a request, without its file. */
export function buildDocumentFields(form: TruckDocumentForm, renewedId = ''): JsonRecord {
  return {
    truck_id: form.truck.id,
    supplier_id: form.supplier.id,
    document_type_id: form.type.id,
    provider_id: form.provider.id,
    provider_brand_id: form.brand.id,
    issued_date: form.issuedDate.trim(),
    expired_date: form.expiryDate.trim(),
    amount: parseAmountInput(form.amount),
    notes: form.notes.trim() || null,
    document_number: form.documentNumber.trim(),
    skip_expense_link: form.skipsExpense,
    ...(form.isTrailer && form.trailer.id && { trailer_id: form.trailer.id }),
    ...(renewedId && { renewed_from_document_id: renewedId }),
  };
}

/** The fields that an edit has changed. `skip_expense_link` is always included, because the server needs it. */
export function buildDocumentChanges(document: TruckDocument, form: TruckDocumentForm): JsonRecord {
  // Unlike a new document, an edit sends null to remove the trailer.
  const buildFields = (values: TruckDocumentForm): JsonRecord => ({ trailer_id: null, ...buildDocumentFields(values) });
  const { skip_expense_link, ...fields } = buildFields(form);
  return { ...changedFields(buildFields(buildDocumentForm(document)), fields), skip_expense_link };
}

/** Adds the fields to a `FormData`, which can also contain a file. */
export function appendFormDataFields(body: FormData, fields: JsonRecord): void {
  for (const [name, value] of Object.entries(fields)) {
    body.append(name, typeof value === 'boolean' ? String(Number(value)) : String(value ?? ''));
  }
}

/** True if `document` was created from this form. It may have been saved although the answer was lost. */
export function isDocumentFromForm(
  { truck, trailer, type, ...form }: TruckDocumentForm,
  document: TruckDocument,
): boolean {
  return (
    document.truckId === truck.id &&
    document.typeId === type.id &&
    document.trailerId === (form.isTrailer ? trailer.id : '') &&
    document.documentNumber === form.documentNumber.trim() &&
    document.issuedDate === form.issuedDate &&
    document.expiryDate === form.expiryDate
  );
}

/** Label of the truck, for a form that can't change it. */
export function lockedTruckLabel(truck: ListChoice, known?: DocumentTruckEntry): string {
  const typed = looksLikeUuid(truck.label) ? '' : truck.label;
  const plate = typed || known?.plate || TRUCK_RECORD_NOT_FOUND;
  return joinFilled([plate, known?.registrationName ?? ''], ' · ');
}

/** The document type or permit provider that was just created. Null if the answer has no id. */
export function createdMasterFromApi(answer: unknown, fallbackName: string): ListChoice | null {
  const outer = isJsonRecord(answer) ? answer : {};
  const record = isJsonRecord(outer.data) ? outer.data : outer;
  const id = fieldText(record.id);
  return id ? { id, label: fieldText(record.name) || fallbackName } : null;
}
