import { runInSlices } from '@/core/actions/runInSlices';
import { hapticSuccess } from '@/platform/vibration';
import { previewCellValue } from '@/records/owners/reportPayload';
import { csvLines } from '@/reports/writers/csv';
import { formatExportGeneratedDate } from '@/reports/writers/exportDates';
import { safeExportFileBase } from '@/reports/writers/exportNames';
import { amountCell, type ReportRow } from '@/reports/writers/reportModel';
import { reportWriters } from '@/ui/lazy/reportWriters';

import { previewColumns } from './previewColumns';
import { reportPeriodKey } from './reportPeriod';
import type { ShownReport } from './reportRows';

export type ReportFormat = 'excel' | 'pdf';

export const PRINTED_ROWS = 300;
/** More columns than these don't fit on an upright page. */
const MOST_UPRIGHT = 7;

export async function exportReport(format: ReportFormat, report: ShownReport): Promise<void> {
  const { title } = report.entry;
  const period = reportPeriodKey(report.period.from, report.period.to);
  const write = await reportWriters.load();
  if (format === 'excel') {
    const text = await runInSlices(writeReportCsv(report));
    await write.shareReportCsv(text, safeExportFileBase(`${title}-${period}`), `${title} (CSV)`);
  } else {
    const section = printedSection(report);
    const landscape = exportColumns(report).length > MOST_UPRIGHT;
    await write.shareReportPdf(title, [section], `${title}_${period}`, { landscape });
  }
  hapticSuccess();
}

/** Yields wherever the work may pause. */
export function* writeReportCsv(report: ShownReport): Generator<void, string> {
  const { entry, period, rows } = report;
  const columns = exportColumns(report);
  const lines = [
    csvLines([
      ['Report', entry.title],
      ['From', period.from],
      ['To', period.to],
      ['Generated', formatExportGeneratedDate()],
      columns,
    ]),
  ];
  for (const row of rows) {
    lines.push(csvLines([columns.map((column) => previewCellValue(column, row))]));
    yield;
  }
  return lines.join('\n');
}

function printedSection(report: ShownReport) {
  const { period, rows } = report;
  const columns = exportColumns(report);
  const printed = rows.slice(0, PRINTED_ROWS).map(
    (row): ReportRow =>
      columns.map((column) => {
        const text = previewCellValue(column, row);
        return typeof row[column] === 'number' ? amountCell(text, row[column]) : text;
      }),
  );
  return {
    heading: `From: ${period.from || '-'} | To: ${period.to || '-'} | Records: ${rows.length}`,
    rows: [columns, ...printed],
  };
}

/** Records that hold nothing but ids show these. */
function exportColumns({ rows }: ShownReport): readonly string[] {
  const columns = previewColumns(rows);
  return columns.length > 0 ? columns : Object.keys(rows[0] ?? {});
}
