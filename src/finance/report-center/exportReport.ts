import { runInSlices } from '@/core/actions/runInSlices';
import { businessDay } from '@/core/time/businessTime';
import { hapticSuccess } from '@/platform/vibration';
import { reportPeriodPresentation } from '@/records/owners/ownerReportDates';
import { previewCellValue } from '@/records/owners/reportPayload';
import { previewColumns } from '@/records/previewColumns';
import { reportPeriodKey } from '@/reports/reportPeriod';
import { csvLines } from '@/reports/writers/csv';
import { formatExportGeneratedDate } from '@/reports/writers/exportDates';
import { safeExportFileBase } from '@/reports/writers/exportNames';
import { printedRecords } from '@/reports/writers/printedRecords';
import type { ReportSection } from '@/reports/writers/reportModel';
import { withTotals } from '@/reports/writers/tableTotals';
import { reportWriters } from '@/ui/lazy/reportWriters';

import type { ShownReport } from './reportRows';

export type ReportFormat = 'excel' | 'pdf';

export async function exportReport(format: ReportFormat, report: ShownReport): Promise<void> {
  const { title } = report.entry;
  const period = reportPeriodKey(report.period.from, report.period.to);
  const write = await reportWriters.load();
  if (format === 'excel') {
    const text = await runInSlices(writeReportCsv(report));
    await write.shareReportCsv(text, safeExportFileBase(`${title}-${period}`), `${title} (CSV)`);
  } else {
    const section = await runInSlices(printedSection(report));
    await write.shareReportPdf(title, [section], `${title}_${period}`);
  }
  hapticSuccess();
}

/** Yields after each row, so that the app doesn't freeze. */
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

/** Cached rows are complete only up to the day they were saved, so "All time" ends on that day. */
function* printedSection(report: ShownReport): Generator<void, ReportSection> {
  const { period, rows, savedAt } = report;
  const columns = exportColumns(report);
  const { value: days } = reportPeriodPresentation(period.from, period.to, businessDay(savedAt));
  return {
    heading: `${days} | Records: ${rows.length}`,
    ...withTotals(yield* printedRecords(rows, columns)),
  };
}

/** The preview hides ids. If there is nothing else, the export shows them. */
function exportColumns({ rows }: ShownReport): readonly string[] {
  const columns = previewColumns(rows);
  return columns.length > 0 ? columns : Object.keys(rows[0] ?? {});
}
