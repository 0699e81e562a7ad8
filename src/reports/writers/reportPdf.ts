/*
 * Turns report sections into printable HTML and shares the result as a PDF. The sections pass
 * through id shortening and the removal of empty columns before the page layout is chosen, and the
 * HTML is then built with the logo. The same builder is handed on for a second attempt without
 * pictures.
 */
import { runInSlices } from '@/core/actions/runInSlices';
import { loadLogoForReport } from '@/reports/sharing/companyLogo';

import { compactUuids } from './compactUuids';
import { safeExportFileName } from './exportNames';
import { sharePrintableHtml } from './printableHtml';
import { brandHeaderHtml, buildReportHtml, reportPageLayout } from './reportHtml';
import type { ReportSection, ShareExportOptions } from './reportModel';
import { removeEmptyColumns } from './reportRows';

/** Reports with more columns than this are printed in landscape. */
const MOST_UPRIGHT = 7;

/** Ends when the share sheet has closed. */
export async function shareReportPdf(
  title: string,
  sections: readonly ReportSection[],
  fileBase: string,
  options: ShareExportOptions = {},
): Promise<void> {
  const { readablePrint, reportTitle, shareTarget } = options;
  // Ids are shortened before columns are removed, because the skipped indexes refer to the columns
  // as the caller passed them.
  const shortened = options.compactUuids ? compactUuids(sections, options.compactUuidSkipColumnIndexes) : sections;
  const printed = shortened.map((section) => ({ ...section, rows: removeEmptyColumns(section.rows) }));
  // Counts the columns that are left: nine with two empty ones stay upright.
  const landscape = options.landscape || printed.some(({ rows: [header = []] }) => header.length > MOST_UPRIGHT);
  const layout = { landscape, readablePrint };
  const write = (logo: string | null) => runInSlices(buildReportHtml(title, printed, brandHeaderHtml(logo), layout));
  const html = await write(await loadLogoForReport());
  const document = { html, landscape, layout: reportPageLayout(title, layout), withoutPictures: () => write(null) };
  await sharePrintableHtml(document, safeExportFileName(fileBase), {
    reportTitle: reportTitle || title,
    shareTarget,
  });
}
