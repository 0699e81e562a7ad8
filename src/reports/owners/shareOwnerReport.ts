import { runInSlices } from '@/core/actions/runInSlices';
import type { ShareTitleOptions } from '@/reports/sharing/shareTarget';
import { A4_LANDSCAPE_SIZE, sharePrintableHtml } from '@/reports/writers/printableHtml';
import { shareReportXlsx } from '@/reports/writers/workbookShare';

import type { TruckOwnerReportInput } from './ownerReport';
import { buildTruckOwnerReportPrintHtml, OWNER_REPORT_LAYOUT } from './ownerReportPage';
import { buildTruckOwnerReportXlsxSheets } from './ownerReportSheets';

export type OwnerReportFormat = 'pdf' | 'excel';

/** Shares one truck owner's report under a name without its ending. */
export async function shareOwnerReport(
  format: OwnerReportFormat,
  report: TruckOwnerReportInput,
  fileBase: string,
  options: ShareTitleOptions = {},
): Promise<void> {
  if (format === 'excel') {
    return shareReportXlsx(await runInSlices(buildTruckOwnerReportXlsxSheets(report)), fileBase, options);
  }
  const html = buildTruckOwnerReportPrintHtml(report);
  const document = { html, landscape: true, size: A4_LANDSCAPE_SIZE, layout: OWNER_REPORT_LAYOUT };
  await sharePrintableHtml(document, fileBase, options);
}
