import { safeExportFileBase } from '@/reports/writers/exportNames';
import type { ReportSection, ShareExportOptions } from '@/reports/writers/reportModel';
import { shareReportPdf } from '@/reports/writers/reportPdf';
import { flattenSectionForPictureUncut, flattenSectionsForPicture, type ReportPictureRow } from './pictureLines';
import { getReportPictureCapturer } from './reportPictureCapturer';
import { resolveExportShareTarget } from './shareTarget';

/** Shares the first lines of a report as one picture. */
export function shareReportPicture(
  title: string,
  sections: readonly ReportSection[],
  fileBase: string,
  options: ShareExportOptions = {},
): Promise<void> {
  return sharePicture(title, flattenSectionsForPicture(sections), sections, safeExportFileBase(fileBase), options);
}

export async function shareNumberedReportPictures(
  heading: string,
  sections: readonly ReportSection[],
  fileBase: string,
  options: ShareExportOptions = {},
): Promise<void> {
  const pictured = sections.length > 0 ? sections : [nothingYet(heading)];
  const base = safeExportFileBase(fileBase);
  for (const [index, section] of pictured.entries()) {
    const number = index + 1;
    await sharePicture(
      `${heading} · ${number} of ${pictured.length}`,
      flattenSectionForPictureUncut(section),
      [section],
      `${base}-${number}-of-${pictured.length}`,
      options,
    );
  }
}

/** Shares a PDF instead if `GlobalReportPictureCapture` isn't mounted. */
function sharePicture(
  title: string,
  rows: readonly ReportPictureRow[],
  sections: readonly ReportSection[],
  fileBase: string,
  options: ShareExportOptions,
): Promise<void> {
  const capture = getReportPictureCapturer();
  if (!capture) return shareReportPdf(title, sections, fileBase, options);
  return capture({ title, rows, fileBase, shareTarget: resolveExportShareTarget(options.shareTarget) });
}

function nothingYet(heading: string): ReportSection {
  return {
    heading,
    rows: [
      ['Field', 'Value'],
      ['Items', 'None yet'],
    ],
  };
}
