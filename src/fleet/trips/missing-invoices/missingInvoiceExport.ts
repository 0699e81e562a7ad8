import { parseApiError } from '@/core/http/errorSentences';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { compareIgnoringCase } from '@/core/text/compareTexts';
import { showAlert } from '@/platform/dialogs';
import type { MissingInvoiceDisplayRow } from '@/records/invoices/route-invoices/missingInvoiceRows';
import { readRouteStatus } from '@/records/routes/routeRows';
import { safeExportFileBase } from '@/reports/writers/exportNames';
import type { ReportRow } from '@/reports/writers/reportModel';
import { reportWriters } from '@/ui/lazy/reportWriters';

type Rows = readonly MissingInvoiceDisplayRow[];

const PDF_HEADER = [
  'Route',
  'Trip',
  'Customer',
  'Truck',
  'Route type',
  'Status',
  'Initial location',
  'Final location',
  'Start date',
  'End date',
  'Route ID',
];
const END = fieldList('end_date', 'tracking_date');
const DEEPEST = 8;

/** Exports the routes of one customer, or of all customers if `customer` is null. */
export async function exportMissingInvoices(
  format: 'PDF' | 'Excel',
  rows: Rows,
  customer: string | null,
): Promise<void> {
  if (rows.length === 0) return showAlert('No data', 'Hakuna route za kuhamisha.');
  const file = `missing-invoices-${customer === null ? 'all-customers' : safeExportFileBase(customer || 'customer')}`;
  try {
    const write = await reportWriters.load();
    if (format === 'PDF') {
      const sections = [{ heading: 'Routes without invoice', rows: missingInvoicePdfRows(rows) }];
      await write.shareReportPdf(`Missing GO/RETURN invoices (${rows.length})`, sections, file);
    } else {
      await write.shareReportXlsx([{ name: 'Routes', rows: missingInvoiceSheetRows(rows) }], file);
    }
  } catch (error) {
    await showAlert(format, parseApiError(error, 'Hamisho halijafaulu.'));
  }
}

export function missingInvoicePdfRows(rows: Rows): readonly ReportRow[] {
  return [
    PDF_HEADER,
    ...rows.map(({ route, ...row }) => [
      row.routeName,
      row.tripName,
      row.customerName,
      row.truckNumber,
      fieldText(route.route_type),
      readRouteStatus(route),
      fieldText(route.initial_location),
      fieldText(route.final_location),
      fieldText(route.start_date),
      firstPresentText(route, END),
      row.routeId,
    ]),
  ];
}

/** Has a column for every field of the routes, because the fields depend on the server. */
export function missingInvoiceSheetRows(rows: Rows): readonly ReportRow[] {
  const records = rows.map((row) => ({
    ...flattenRecord(row.route),
    trip_name_export: row.tripName,
    truck_number_export: row.truckNumber,
    route_display_name_export: row.routeName,
    customer_name_export: row.customerName,
    route_id_export: row.routeId,
    start_date_display_export: row.startDate,
  }));
  const names = [...new Set(records.flatMap(Object.keys))].sort(compareIgnoringCase);
  return [names, ...records.map((record: Readonly<Record<string, string>>) => names.map((name) => record[name] ?? ''))];
}

/** Names the fields of nested records by their path, such as "customer.id". */
function flattenRecord(record: JsonRecord, path = '', depth = 0): Readonly<Record<string, string>> {
  const fields = Object.entries(record).map(([name, value]): Readonly<Record<string, string>> => {
    const place = path + name;
    if (!isJsonRecord(value)) return { [place]: cellText(value) };
    if (Object.keys(value).length === 0) return { [place]: '' };
    return depth < DEEPEST ? flattenRecord(value, `${place}.`, depth + 1) : {};
  });
  return Object.assign({}, ...fields);
}

function cellText(value: unknown): string {
  if (Array.isArray(value)) return JSON.stringify(value);
  return value === null || value === undefined ? '' : String(value);
}
