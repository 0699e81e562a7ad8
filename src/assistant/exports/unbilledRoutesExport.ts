/*
 * Exports the going and return routes that have no invoice, through a preview that counts them and
 * a run that writes the file. Both load the list afresh, so the count announced and the count
 * exported can differ when routes change in between. An empty list ends either step with the same
 * message.
 */
import { fetchRoutesGoingReturnWithoutInvoice } from '@/records/invoices/route-invoices/routesWithoutInvoice';
import { buildRoutesNeedingInvoiceSheet } from '@/reports/routes/routesNeedingInvoiceSheet';
import { formatExportGeneratedDate } from '@/reports/writers/exportDates';
import { type ReportRow, reportCellText } from '@/reports/writers/reportModel';
import { reportWriters } from '@/ui/lazy/reportWriters';

import {
  buildActionPreview,
  buildRefusedPreview,
  createExportHandler,
  createModuleAccessRefusal,
  REPORT_FORMAT_LABELS,
} from './createExportHandler';

const TITLE = 'Going/return bila invoice';
const NONE = 'Hakuna route za going/return bila invoice ku-export.';

const load = (token: string) => fetchRoutesGoingReturnWithoutInvoice(token, { includeAllStatuses: true });

/** Columns that repeat other columns or contain only ids. */
const CODES = ['Caption', 'Route ID'];

function withoutCodes([header = [], ...lines]: readonly ReportRow[]): readonly ReportRow[] {
  // Columns are picked by header text, not by position: a header of Date, Caption, Route ID gives
  // true, false, false, and the lines keep their first cell. Renaming one of these headers in the
  // sheet would bring its column back.
  const isRead = header.map((cell) => !CODES.includes(reportCellText(cell)));
  return [header, ...lines].map((cells) => cells.filter((_, at) => isRead[at]));
}

export const unbilledRoutesExportHandler = createExportHandler<'export_routes_without_invoice'>({
  refusal: createModuleAccessRefusal('routes-needing-invoice', 'Your role cannot access Going/return bila invoice.'),
  async preview({ format }, token) {
    const { length: count } = await load(token);
    if (count === 0) return buildRefusedPreview(NONE);
    return buildActionPreview(
      `Nita-export going/return bila invoice — ${count} route(s) as ${REPORT_FORMAT_LABELS[format]}.`,
    );
  },
  async run({ format }, token) {
    const routes = await load(token);
    const count = routes.length;
    if (count === 0) return { message: NONE };
    const information = [
      ['Field', 'Value'],
      ['Generated', formatExportGeneratedDate()],
      ['Report', TITLE],
      ['Rows', count],
    ];
    const rows = buildRoutesNeedingInvoiceSheet(routes);
    // PDF and picture lose the code columns; other formats keep the route ids, so their rows can
    // still be matched to records.
    const isForPeople = format === 'pdf' || format === 'picture';
    const tables = [
      { heading: 'Report information', sheet: 'Report info', rows: information },
      { heading: 'Routes', rows: isForPeople ? withoutCodes(rows) : rows },
    ];
    // Loaded only behind the empty check, so an order that finds no routes never fetches the
    // writers.
    const { shareTables } = await reportWriters.load();
    const options = { landscape: true, compactUuids: true };
    const shared = await shareTables(`${TITLE} (${count})`, tables, 'routes-needing-invoice', format, options);
    // Names the format that shareTables reports back, not the one asked for.
    const kind = shared === 'XLSX' ? 'Excel' : shared;
    return { message: `Exported ${count} route(s) bila invoice as ${kind}.`, exported: true };
  },
});
