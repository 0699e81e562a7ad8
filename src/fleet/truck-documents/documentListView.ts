import type { TruckDocument } from '@/records/trucks/truckDocument';
import { textMatchesPlateSearch } from '@/records/trucks/truckDocument';
import {
  type ComplianceTruck,
  canRenewDocument,
  computeMissingDocuments,
  filterDocuments,
  type MissingDocumentsRow,
  missingComplianceRows,
  REQUIRED_TRUCK_DOCUMENT_TYPES,
  type TruckDocumentCompliance,
} from './documentRules';
import type { DocumentListContent } from './documentSheets';
import type { DocumentsState } from './documentsState';
import type { DocumentTruckEntry } from './documentVehicles';
import { useDocumentsState, useDocumentViewModels } from './documentViewModels';

export type DocumentListRow = TruckDocument | ComplianceTruck | MissingDocumentsRow;

export function documentListRowId(row: DocumentListRow): string {
  if ('truck' in row) return row.truck.id;
  return 'missing' in row ? row.truckId : row.id;
}

export interface DocumentListView {
  readonly papers: DocumentListContent;
  readonly trucks: ReadonlyMap<string, DocumentTruckEntry>;
  /** Everything has loaded. Only then does an empty list mean that there is nothing to show. */
  readonly isKnown: boolean;
  /** Why the list couldn't be loaded. Empty if nothing failed. */
  readonly failure: string;
  readonly hasSearch: boolean;
  /** The list shows expiring or expired documents, which can be renewed. */
  readonly isRenewalList: boolean;
  readonly renewable: readonly TruckDocument[];
}

const FAILURE = 'Could not load truck documents.';

interface Facts
  extends Pick<DocumentsState, 'documents' | 'trucks' | 'types' | 'ignored' | 'filter' | 'requirementKey' | 'search'> {
  readonly compliance: TruckDocumentCompliance | null;
  readonly isComplianceAsked: boolean;
}

export function useDocumentListView(): DocumentListView {
  const { truckId } = useDocumentViewModels().list;
  const facts = useDocumentsState((state) => ({
    documents: state.documents,
    trucks: state.trucks,
    types: state.types,
    ignored: state.ignored,
    compliance: state.compliance.value ?? null,
    isComplianceAsked: state.compliance.status !== 'loading',
    filter: state.filter,
    requirementKey: state.requirementKey,
    search: state.search,
  }));
  return buildDocumentListView(facts, truckId);
}

export function buildDocumentListView(facts: Facts, truckId: string): DocumentListView {
  const { documents, filter } = facts;
  const trucks = new Map(facts.trucks.value?.map((truck) => [truck.id, truck]));
  const search = truckId ? '' : facts.search;
  const hasSearch = search.trim() !== '';
  if (filter === 'missing') {
    return { ...missingPapers(facts, truckId, search), trucks, hasSearch, isRenewalList: false, renewable: [] };
  }
  const rows = filterDocuments(documents.value ?? [], { filter, search, trucks });
  const isRenewalList = filter !== 'all';
  return {
    papers: { kind: 'documents', rows },
    trucks,
    isKnown: documents.value !== undefined,
    failure: documents.message ?? '',
    hasSearch,
    isRenewalList,
    renewable: isRenewalList ? rows.filter(canRenewDocument) : [],
  };
}

function missingPapers(
  { documents, trucks, types, ignored, compliance, isComplianceAsked, requirementKey }: Facts,
  truckId: string,
  search: string,
): Pick<DocumentListView, 'papers' | 'isKnown' | 'failure'> {
  if (compliance) {
    const rows = missingComplianceRows(compliance.trucks, requirementKey, truckId).filter(({ plate, trailerPlate }) =>
      textMatchesPlateSearch(`${plate} ${trailerPlate ?? ''}`, search),
    );
    return { papers: { kind: 'summary', rows }, isKnown: true, failure: '' };
  }
  const isKnown = isComplianceAsked && Boolean(documents.value && trucks.value && types.value);
  const hasFailed = [documents, trucks, types].some(({ status, value }) => status === 'failed' && !value);
  const fleet = (trucks.value ?? []).filter(({ id }) => !truckId || id === truckId);
  const rows = isKnown
    ? computeMissingDocuments({
        trucks: fleet,
        documents: documents.value ?? [],
        types: types.value ?? [],
        ignored,
        search,
      })
    : [];
  return { papers: { kind: 'missing', rows }, isKnown, failure: hasFailed ? FAILURE : '' };
}

/** The text above the list, and the text for an empty list. No text while the data is loading. */
export function documentListMessages(
  shown: DocumentListView,
  truckId: string,
): { readonly lines: readonly string[]; readonly empty: string } {
  const { papers, isKnown, hasSearch } = shown;
  if (!isKnown) return { lines: [], empty: '' };
  const count = papers.rows.length;
  const trucks = count === 1 ? 'truck' : 'trucks';
  if (papers.kind === 'documents') {
    return { lines: [], empty: hasSearch ? 'No documents match this truck search.' : 'No documents in this filter.' };
  }
  const none = 'No missing required documents for this truck';
  if (papers.kind === 'summary') {
    const all = 'No active trucks are missing Truck Insurance, Trailer Insurance, LATRA, or COMESA';
    const verdict = count
      ? `${count} active ${trucks} with Insurance, LATRA, or COMESA not recorded`
      : truckId || hasSearch
        ? none
        : all;
    const tracked =
      'Tracked: Truck Insurance, Trailer Insurance, LATRA Truck, LATRA Trailer, COMESA Truck, COMESA Trailer';
    return { lines: [verdict, tracked], empty: '' };
  }
  const all = 'All trucks have Insurance, LATRA, and COMESA (truck + trailer) on file';
  const verdict = count
    ? `${count} ${trucks} missing at least one required document`
    : truckId || hasSearch
      ? none
      : all;
  return {
    lines: [verdict, `Tracked: ${REQUIRED_TRUCK_DOCUMENT_TYPES.join(', ')}`],
    empty:
      truckId || hasSearch ? '' : 'All trucks have valid Insurance, LATRA, and COMESA documents (truck and trailer).',
  };
}
