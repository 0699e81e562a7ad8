import { runInSlices } from '@/core/actions/runInSlices';
import { businessDay } from '@/core/time/businessTime';
import { hapticSuccess } from '@/platform/vibration';
import { reportPeriodPresentation } from '@/records/owners/ownerReportDates';
import { previewCellValue } from '@/records/owners/reportPayload';
import { previewColumns } from '@/records/previewColumns';
import { reportPeriodKey } from '@/reports/reportPeriod';
import { buildPrintedRecordTable } from '@/reports/writers/buildPrintedRecordTable';
import { formatReadableCsv } from '@/reports/writers/csv';
import { formatExportGeneratedDate } from '@/reports/writers/exportDates';
import { safeExportFileBase } from '@/reports/writers/exportNames';
import type { ReportSection } from '@/reports/writers/reportModel';
import { withTotals } from '@/reports/writers/tableTotals';
import { reportWriters } from '@/ui/lazy/reportWriters';

import type { LoadedReport } from './reportRows';

export type ReportFormat = 'excel' | 'pdf';

export async function exportReport(format: ReportFormat, report: LoadedReport): Promise<void> {
  const { title } = report.entry;
  const period = reportPeriodKey(report.period.from, report.period.to);
  const write = await reportWriters.load();
  if (format === 'excel') {
    const text = await runInSlices(generateReportCsv(report));
    await write.shareReportCsv(text, safeExportFileBase(`${title}-${period}`), `${title} (CSV)`);
  } else {
    const section = await runInSlices(printedSection(report));
    await write.shareReportPdf(title, [section], `${title}_${period}`);
  }
  hapticSuccess();
}

/** Yields after each row, so that the app doesn't freeze. */
export function* generateReportCsv(report: LoadedReport): Generator<void, string> {
  const { entry, period, rows } = report;
  const columns = exportColumns(report);
  const lines = [
    formatReadableCsv([
      ['Report', entry.title],
      ['From', period.from],
      ['To', period.to],
      ['Generated', formatExportGeneratedDate()],
      columns,
    ]),
  ];
  for (const row of rows) {
    lines.push(formatReadableCsv([columns.map((column) => previewCellValue(column, row))]));
    yield;
  }
  return lines.join('\n');
}

/** Cached rows are complete only up to the day they were saved, so "All time" ends on that day. */
function* printedSection(report: LoadedReport): Generator<void, ReportSection> {
  const { period, rows, savedAt } = report;
  const columns = exportColumns(report);
  const { value: days } = reportPeriodPresentation(period.from, period.to, businessDay(savedAt));
  return {
    heading: `${days} | Records: ${rows.length}`,
    ...withTotals(yield* buildPrintedRecordTable(rows, columns)),
  };
}

/** The preview hides ids. If there is nothing else, the export shows them. */
function exportColumns({ rows }: LoadedReport): readonly string[] {
  const columns = previewColumns(rows);
  return columns.length > 0 ? columns : Object.keys(rows[0] ?? {});
}
