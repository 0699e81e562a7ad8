import { parseApiError } from '@/core/http/errorSentences';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { localTodayYmd } from '@/core/time/deviceDay';
import type { TruckDocumentFilter } from '@/navigation/workspace/moduleTab';
import { showAlert } from '@/platform/dialogs';
import { documentTruckPlate, TRUCK_RECORD_NOT_FOUND, type TruckDocument } from '@/records/trucks/truckDocument';
import { printedFieldCell } from '@/reports/writers/recordSheet';
import type { ReportRow } from '@/reports/writers/reportModel';
import { reportWriters } from '@/ui/lazy/reportWriters';

import {
  type ComplianceTruck,
  filterLabel,
  formatDocumentExportStatus,
  type MissingDocumentsRow,
} from './documentRules';
import type { DocumentTruckEntry } from './documentVehicles';

/** The rows on the screen: documents, or trucks that lack some. */
export type DocumentListContent =
  | { readonly kind: 'documents'; readonly rows: readonly TruckDocument[] }
  | { readonly kind: 'summary'; readonly rows: readonly ComplianceTruck[] }
  | { readonly kind: 'missing'; readonly rows: readonly MissingDocumentsRow[] };

export interface DocumentExportData {
  readonly filter: TruckDocumentFilter;
  readonly shown: DocumentListContent;
  readonly trucks: ReadonlyMap<string, DocumentTruckEntry>;
  /** The truck's plate, if this is a truck's own page. Null for the whole fleet. */
  readonly truckPlate: string | null;
}

export function exportIntroRows({ filter, shown, truckPlate }: DocumentExportData): readonly ReportRow[] {
  const isPlate = truckPlate && !looksLikeUuid(truckPlate);
  return [
    ['Field', 'Value'],
    ['Generated', localTodayYmd()],
    ['Filter', filterLabel(filter)],
    ['Rows', String(shown.rows.length)],
    ...(truckPlate === null ? [] : [['Truck', isPlate ? truckPlate : TRUCK_RECORD_NOT_FOUND]]),
  ];
}

export function exportDataSheet({ shown, trucks }: DocumentExportData): readonly ReportRow[] {
  if (shown.kind === 'summary') return complianceSheet(shown.rows);
  if (shown.kind === 'missing') return missingSheet(shown.rows);
  return documentsSheet(shown.rows, (document) => documentTruckPlate(document, trucks.get(document.truckId)?.plate));
}

function documentsSheet(
  documents: readonly TruckDocument[],
  plateOf: (document: TruckDocument) => string,
): readonly ReportRow[] {
  return [
    [
      'Document type',
      'Document number',
      'Truck',
      'Trailer',
      'Status',
      'Issued date',
      'Expiry date',
      'Provider',
      'Provider brand',
      'Supplier',
      'Amount (TZS)',
      'Notes',
      'Has file',
      'Expense linked',
    ],
    ...documents.map((document) => [
      document.typeName,
      document.documentNumber,
      plateOf(document),
      document.trailerPlate,
      formatDocumentExportStatus(document),
      document.issuedDate,
      document.expiryDate,
      document.providerName,
      document.brandName,
      document.supplierName,
      printedFieldCell('amount', document.amount, document.amount),
      document.notes,
      document.fileLink || document.fileName ? 'Yes' : 'No',
      document.expenseId ? 'Yes' : 'No (document only)',
    ]),
  ];
}

function missingSheet(rows: readonly MissingDocumentsRow[]): readonly ReportRow[] {
  return [
    ['Truck plate', 'Registration name', 'Owner', 'Trailer', 'Missing document types'],
    ...rows.map(({ truck, label, missing }) => [
      truck.plate || label,
      truck.registrationName || '—',
      truck.ownerName || '—',
      truck.trailerLabel || '—',
      missing.map((type) => type.label).join(', '),
    ]),
  ];
}

function complianceSheet(trucks: readonly ComplianceTruck[]): readonly ReportRow[] {
  return [
    ['Truck', 'Current trailer', 'Requirement', 'Status'],
    ...trucks.flatMap(({ plate, missing }) =>
      missing.map(({ ofTrailer, trailerLabel, label }) => [
        plate,
        ofTrailer ? trailerLabel || 'No current trailer assigned' : '—',
        label,
        'Not recorded',
      ]),
    ),
  ];
}

/** Shares the list as a file. If that fails, a dialog says why. */
export async function exportDocuments(format: 'pdf' | 'xlsx', papers: DocumentExportData): Promise<void> {
  const { filter, shown } = papers;
  if (shown.rows.length === 0) return showAlert('Export', 'No documents in this filter to export.');
  const name = shown.kind === 'documents' ? 'Documents' : 'Missing documents';
  const fileBase = `truck_documents_${filter}`;
  try {
    const { shareReportPdf, shareReportXlsx, withTotals } = await reportWriters.load();
    const [intro, table] = [exportIntroRows(papers), withTotals(exportDataSheet(papers))];
    if (format === 'xlsx') {
      const sheets = [
        { name: 'Info', rows: intro },
        { name, rows: table.rows },
      ];
      await shareReportXlsx(sheets, fileBase);
      return;
    }
    const sections = [
      { heading: 'Report information', rows: intro },
      { heading: name, ...table },
    ];
    await shareReportPdf(`Truck documents — ${filterLabel(filter)} (${shown.rows.length})`, sections, fileBase);
  } catch (error) {
    const [title, fallback] =
      format === 'pdf' ? ['Export PDF', 'Could not create PDF.'] : ['Export Excel', 'Could not create Excel file.'];
    await showAlert(title, parseApiError(error, fallback));
  }
}
