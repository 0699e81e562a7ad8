import { runInSlices } from '@/core/actions/runInSlices';
import { loadLogoForReport } from '@/reports/sharing/companyLogo';

import { compactUuids } from './compactUuids';
import { safeExportFileName } from './exportNames';
import { sharePrintableHtml } from './printableHtml';
import { brandHeaderHtml, buildReportHtml, reportPage } from './reportHtml';
import type { ReportSection, ShareExportOptions } from './reportModel';

/** Prints a report to a PDF file and shares it. Ends when the share sheet has closed. */
export async function shareReportPdf(
  title: string,
  sections: readonly ReportSection[],
  fileBase: string,
  options: ShareExportOptions = {},
): Promise<void> {
  const { landscape, reportTitle, shareTarget } = options;
  const printed = options.compactUuids ? compactUuids(sections, options.compactUuidSkipColumnIndexes) : sections;
  const write = (logo: string | null) => runInSlices(buildReportHtml(title, printed, brandHeaderHtml(logo), options));
  const html = await write(await loadLogoForReport());
  const document = { html, landscape, layout: reportPage(title, options), withoutPictures: () => write(null) };
  await sharePrintableHtml(document, safeExportFileName(fileBase), {
    reportTitle: reportTitle || title,
    shareTarget,
  });
}
