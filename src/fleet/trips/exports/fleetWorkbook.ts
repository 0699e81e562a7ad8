import { runInSlices } from '@/core/actions/runInSlices';
import { compareTexts } from '@/core/text/compareTexts';
import { HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME } from '@/reports/sharing/companyName';
import { bytesToBase64 } from '@/reports/writers/base64';
import { createWorkbookWriter } from '@/reports/writers/workbookWriter';
import type { Worksheet } from '@/reports/writers/worksheetXml';

import {
  excelSerial,
  FLEET_EXPORT_COLUMNS,
  FLEET_EXPORT_HEADERS,
  type FleetExportPayload,
  financeLines,
  formatFleetExportDate,
  formatFleetExportText,
  NOT_RECORDED_LABEL,
} from './fleetPayload';

/** Has real dates, which can be sorted and filtered, and a summary on a second sheet. */
export async function tripFleetWorkbookBase64(payload: FleetExportPayload): Promise<string> {
  return bytesToBase64(await runInSlices(writeWorkbook(payload)));
}

function* writeWorkbook(payload: FleetExportPayload): Generator<void, Uint8Array<ArrayBuffer>> {
  const workbook = createWorkbookWriter();
  yield* workbook.add(tripsSheet(payload));
  yield* workbook.add(summarySheet(payload));
  return yield* workbook.finish();
}

function tripsSheet({ rows }: FleetExportPayload): Worksheet {
  const lines = rows.map((row) =>
    FLEET_EXPORT_COLUMNS.map(({ field, kind }) =>
      kind === 'text'
        ? formatFleetExportText(row[field])
        : (excelSerial(row[field], kind === 'moment') ?? NOT_RECORDED_LABEL),
    ),
  );
  return {
    name: 'Trips',
    // Excel's filter needs at least one row below the headings.
    rows: [FLEET_EXPORT_HEADERS, ...(lines.length > 0 ? lines : [[]])],
    columnWidths: FLEET_EXPORT_COLUMNS.map(({ width }) => width),
    numberStyle: (column) => (FLEET_EXPORT_COLUMNS[column]?.kind === 'moment' ? 'moment' : 'day'),
    frozenRows: 1,
    hasFilter: true,
  };
}

function summarySheet(payload: FleetExportPayload): Worksheet {
  const counts = new Map<string, number>();
  for (const { tripStatus } of payload.rows) {
    const status = formatFleetExportText(tripStatus);
    counts.set(status, (counts.get(status) ?? 0) + 1);
  }
  return {
    name: 'Summary',
    rows: [
      [HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME],
      ['Fleet trip export summary'],
      ['Export timestamp (Africa/Dar_es_Salaam)', formatFleetExportDate(payload.generatedAt, true)],
      ['Filters', payload.filters || 'All trips'],
      ['Total trips', payload.total],
      ['Truncated', payload.truncated ? 'Yes' : 'No'],
      [],
      ...financeLines(payload).map((line) => [line]),
      [],
      ['Trip status', 'Count'],
      ...[...counts].sort(([a], [b]) => compareTexts(a, b)),
    ],
    columnWidths: [42, 36],
    frozenRows: 1,
  };
}
