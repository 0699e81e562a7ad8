import { runInSlices } from '@/core/actions/runInSlices';
import { loadLogoForReport } from '@/reports/sharing/companyLogo';
import type { ShareTitleOptions } from '@/reports/sharing/shareTarget';
import { A4_LANDSCAPE_SIZE } from '@/reports/writers/pageLayout';
import { sharePrintableHtml } from '@/reports/writers/printableHtml';
import { shareReportXlsx } from '@/reports/writers/workbookShare';

import type { TruckOwnerReportInput } from './ownerReport';
import { buildTruckOwnerReportPrintHtml, ownerReportLayout } from './ownerReportPage';
import { buildTruckOwnerReportXlsxSheets } from './ownerReportSheets';

export type OwnerReportFormat = 'pdf' | 'excel';

/** Shares one truck owner's report. `fileBase` is the file name without its extension. */
export async function shareOwnerReport(
  format: OwnerReportFormat,
  report: TruckOwnerReportInput,
  fileBase: string,
  options: ShareTitleOptions = {},
): Promise<void> {
  if (format === 'excel') {
    return shareReportXlsx(await runInSlices(buildTruckOwnerReportXlsxSheets(report)), fileBase, options);
  }
  const document = {
    html: buildTruckOwnerReportPrintHtml({ ...report, logoDataUri: await loadLogoForReport() }),
    landscape: true,
    size: A4_LANDSCAPE_SIZE,
    layout: ownerReportLayout(report),
    withoutPictures: async () => buildTruckOwnerReportPrintHtml(report),
  };
  await sharePrintableHtml(document, fileBase, options);
}
