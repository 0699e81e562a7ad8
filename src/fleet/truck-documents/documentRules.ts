import { fieldText, isJsonRecord, type JsonRecord, parseJsonRecord, readRecords } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import type { TruckDocumentFilter } from '@/navigation/workspace/moduleTab';
import {
  documentRowMatchesSearch,
  keepCurrentDocumentsOnly,
  type TruckDocument,
  textMatchesPlateSearch,
  trailerPlateNeedsReview,
} from '@/records/trucks/truckDocument';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { type DocumentTruckEntry, truckDisplayLabel } from './documentVehicles';

export interface DocumentMasterEntry {
  readonly id: string;
  readonly label: string;
}

/** The documents that every truck and its trailer must have. */
export const REQUIRED_TRUCK_DOCUMENT_TYPES: readonly string[] = [
  'INSURANCE TRUCK',
  'INSURANCE TRAILER',
  'LATRA TRUCK',
  'LATRA TRAILER',
  'COMESA TRUCK',
  'COMESA TRAILER',
];

/** The document types for the picker. Types that are named for the other kind of vehicle come last. */
export function documentTypeOptions(
  types: readonly DocumentMasterEntry[],
  isTrailer: boolean,
): readonly TypeaheadOption[] {
  const other = isTrailer ? /truck/i : /trailer/i;
  return types.map((type) => ({ ...type, comesLater: other.test(type.label) }));
}

const SOON_DAYS = 30;

const FILTER_LABELS: Readonly<Record<TruckDocumentFilter, string>> = {
  all: 'All',
  expiring: 'Expiring 30d',
  expired: 'Expired',
  missing: 'Missing documents',
};

export function filterLabel(filter: TruckDocumentFilter): string {
  return FILTER_LABELS[filter];
}

export type ExpiryBadge = 'Needs review' | 'Starts later' | 'Expired' | 'No expiry date' | 'Expiring' | 'Active';

export function expiryBadge(document: TruckDocument, today = businessDay()): ExpiryBadge {
  const { status, daysLeft, expiryDate, issuedDate } = document;
  if (trailerPlateNeedsReview(document)) return 'Needs review';
  if (status === 'scheduled' || (issuedDate > today && status !== 'expired')) return 'Starts later';
  return expiryWord(status, daysLeft, expiryDate);
}

/** The status in exported files. Unlike the badge on the screen, it never says "Needs review". */
export function formatDocumentExportStatus({ status, daysLeft, expiryDate }: TruckDocument): ExpiryBadge {
  return status === 'scheduled' ? 'Starts later' : expiryWord(status, daysLeft, expiryDate);
}

function expiryWord(status: string, daysLeft: number, expiryDate: string): ExpiryBadge {
  if (status === 'expired' || (expiryDate && daysLeft < 0)) return 'Expired';
  if (status === 'no_expiry' || !expiryDate) return 'No expiry date';
  return status === 'expiring' || daysLeft <= SOON_DAYS ? 'Expiring' : 'Active';
}

export function canRenewDocument({ status, daysLeft, expiryDate }: TruckDocument): boolean {
  return expiryDate !== '' && ['Expired', 'Expiring'].includes(expiryWord(status, daysLeft, expiryDate));
}

/** A document without an expiry date is valid, and so is one that starts later. */
export function isDocumentValid({ status, daysLeft, expiryDate }: TruckDocument, today = businessDay()): boolean {
  return status.toLowerCase() !== 'expired' && !(daysLeft < 0) && (expiryDate === '' || expiryDate >= today);
}

export interface DocumentListFilters {
  readonly filter: TruckDocumentFilter;
  readonly search: string;
  readonly trucks: ReadonlyMap<string, DocumentTruckEntry>;
}

/** The documents that match the filter and the search, in the server's order. */
export function filterDocuments(
  documents: readonly TruckDocument[],
  { filter, search, trucks }: DocumentListFilters,
): readonly TruckDocument[] {
  if (filter === 'missing') return [];
  const rows = filter === 'all' ? documents : keepCurrentDocumentsOnly(documents);
  return rows.filter((document) => {
    const truck = trucks.get(document.truckId);
    return isInFilter(document, filter, truck) && documentRowMatchesSearch(document, search, truck);
  });
}

function isInFilter(document: TruckDocument, filter: TruckDocumentFilter, truck?: DocumentTruckEntry): boolean {
  if (filter === 'all') return true;
  const { daysLeft, expiryDate, truckIsActive } = document;
  const status = document.status.toLowerCase();
  if (!(truckIsActive ?? truck?.active)) return false;
  if (filter === 'expired') return status === 'expired' || daysLeft < 0;
  return expiryDate !== '' && !['no_expiry', 'expired'].includes(status) && daysLeft >= 0 && daysLeft <= SOON_DAYS;
}

function normalizeDocTypeName(name: string): string {
  return name.trim().replace(/\s+/g, ' ').toUpperCase();
}

/** The document types that are required, in a fixed order. */
export function requiredMissingDocTypes(types: readonly DocumentMasterEntry[]): readonly DocumentMasterEntry[] {
  const rank = ({ label }: DocumentMasterEntry) => REQUIRED_TRUCK_DOCUMENT_TYPES.indexOf(normalizeDocTypeName(label));
  return types.filter((type) => rank(type) >= 0).sort((a, b) => rank(a) - rank(b));
}

/** Identifies one document type of one truck. */
export function missingIgnoreKey(truckId: string, documentTypeId: string): string {
  return `${truckId}\u0000${documentTypeId}`;
}

export interface MissingDocumentsRow {
  readonly truck: DocumentTruckEntry;
  readonly label: string;
  readonly missing: readonly DocumentMasterEntry[];
}

interface FleetPapers {
  readonly trucks: readonly DocumentTruckEntry[];
  readonly documents: readonly TruckDocument[];
  readonly types: readonly DocumentMasterEntry[];
  readonly ignored: ReadonlySet<string>;
  readonly search: string;
}

/** Finds the missing documents of all active trucks, without the server's summary. */
export function computeMissingDocuments(papers: FleetPapers): readonly MissingDocumentsRow[] {
  const { trucks, documents, types, ignored, search } = papers;
  const present = new Set(
    keepCurrentDocumentsOnly(documents)
      .filter((document) => isDocumentValid(document))
      .map(({ truckId, typeId }) => missingIgnoreKey(truckId, typeId)),
  );
  const required = requiredMissingDocTypes(types);
  return trucks
    .filter(({ active }) => active)
    .filter(({ plate, trailerLabel, registrationName, ownerName }) =>
      textMatchesPlateSearch([plate, trailerLabel, registrationName, ownerName].join(' '), search),
    )
    .map((truck) => ({
      truck,
      label: truckDisplayLabel(truck),
      missing: required.filter(({ id }) => {
        const key = missingIgnoreKey(truck.id, id);
        return !ignored.has(key) && !present.has(key);
      }),
    }))
    .filter(({ missing }) => missing.length > 0);
}

/** A document that a truck or trailer lacks, according to the server. */
export interface ComplianceLine {
  readonly key: string;
  readonly label: string;
  readonly ofTrailer: boolean;
  readonly typeId: string;
  readonly trailerId: string;
  readonly trailerLabel: string;
}

export interface ComplianceTruck {
  readonly truckId: string;
  readonly plate: string;
  /** Null if the truck has no trailer. */
  readonly trailerPlate: string | null;
  readonly missing: readonly ComplianceLine[];
}

/** The server's summary of the documents of all active trucks. */
export interface TruckDocumentCompliance {
  count(name: string): number;
  readonly trucks: readonly ComplianceTruck[];
}

export function readDocumentCompliance(reply: JsonRecord): TruckDocumentCompliance {
  return {
    count: (name) => Number(fieldText(reply[name])) || 0,
    trucks: readRecords(reply.trucks).map((row) => {
      const trailerPlate = isJsonRecord(row.trailer) ? fieldText(row.trailer.plate) : null;
      const missing = readRecords(row.lines).filter(({ state }) => state === 'missing');
      return {
        truckId: fieldText(row.truckId),
        plate: fieldText(row.plate) || 'Truck',
        trailerPlate,
        missing: missing.map((line) => ({
          key: fieldText(line.key),
          label: fieldText(line.label),
          ofTrailer: line.scope === 'trailer',
          typeId: fieldText(line.typeId),
          trailerId: fieldText(line.trailerId),
          trailerLabel: fieldText(line.trailerLabel ?? trailerPlate),
        })),
      };
    }),
  };
}

/** The trucks that lack documents. `key` limits them to one requirement, `onlyTruckId` to one truck. */
export function missingComplianceRows(
  trucks: readonly ComplianceTruck[],
  key: string,
  onlyTruckId = '',
): readonly ComplianceTruck[] {
  return trucks
    .filter(({ truckId }) => !onlyTruckId || truckId === onlyTruckId)
    .map((truck) => ({ ...truck, missing: truck.missing.filter((line) => !key || line.key === key) }))
    .filter(({ missing }) => missing.length > 0);
}

export interface TruckDocumentHistoryEntry {
  readonly id: string;
  readonly line: string;
  readonly fileLink: string;
  readonly isPrevious: boolean;
}

export function readDocumentHistoryEntry(row: JsonRecord): TruckDocumentHistoryEntry {
  const text = typeof row.snapshot === 'string' ? parseJsonRecord(row.snapshot) : null;
  const snapshot = text ?? (isJsonRecord(row.snapshot) ? row.snapshot : {});
  const own = fieldText(row.document_number);
  const kept = fieldText(snapshot.document_number);
  const number = typeof row.snapshot === 'string' ? kept || own : own || kept;
  const who = fieldText(row.changed_by_name) || fieldText(row.changed_by).slice(0, 8);
  const change = [fieldText(row.created_at).slice(0, 16), fieldText(row.change_type), who].join(' · ');
  return {
    id: fieldText(row.id),
    line: number ? `${change} · No. ${number}` : change,
    fileLink: fieldText(row.document_url) || fieldText(snapshot.document_url),
    isPrevious: row.change_type === 'previous_version',
  };
}
