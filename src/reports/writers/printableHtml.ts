import { fileStore } from '@/platform/fileStore';
import { htmlPrinter, type PrintPageLayout } from '@/platform/htmlPrinter';
import type { ShareTitleOptions } from '@/reports/sharing/shareTarget';
import { safeExportFileName } from './exportNames';
import { NARROW_MARGINS, type PageLayout } from './pageLayout';
import { sharePrintedPdfWithFilename } from './printedPdf';

type PageSize = Required<Pick<PrintPageLayout, 'width' | 'height'>>;

export interface PrintableHtml {
  readonly html: string;
  readonly landscape?: boolean;
  /** Page size in points. Browsers ignore it and always use A4. */
  readonly size?: PageSize;
  readonly layout?: PageLayout;
  /** The document without pictures, printed if the original fails. */
  withoutPictures?(): Promise<string>;
}

const LANDSCAPE_SIZE: PageSize = { width: 792, height: 612 };
const POINTS_PER_MILLIMETRE = 72 / 25.4;

/** Makes a PDF file from a document and shares it. The browser's version downloads the file. */
export async function sharePrintableHtml(
  document: PrintableHtml,
  name: string,
  titleOptions: ShareTitleOptions = {},
): Promise<void> {
  await sharePrintedPdfWithFilename(await writePdf(document), name, titleOptions);
}

/**
 * Prints the same PDF that `sharePrintableHtml` shares. If phones printed the HTML itself, Android would enlarge its
 * text as on the screen, and iPhones would print it without margins.
 */
export async function openPrintDialog(document: PrintableHtml, name: string): Promise<void> {
  const location = await fileStore.copy(await writePdf(document), `${safeExportFileName(name)}.pdf`);
  await htmlPrinter.openPrintDialog(location);
}

async function writePdf({ html, landscape, size, layout, withoutPictures }: PrintableHtml): Promise<string> {
  const page = { ...(size ?? (landscape && LANDSCAPE_SIZE)), margins: marginsInPoints(layout) };
  try {
    return await htmlPrinter.print(html, page);
  } catch (failure) {
    if (!withoutPictures) throw failure;
    const plainHtml = await withoutPictures();
    return htmlPrinter.print(plainHtml, page).catch(() => {
      throw failure;
    });
  }
}

function marginsInPoints({ margins }: PageLayout = { margins: NARROW_MARGINS }): PrintPageLayout['margins'] {
  const { top, right, bottom, left } = margins;
  return {
    top: top * POINTS_PER_MILLIMETRE,
    right: right * POINTS_PER_MILLIMETRE,
    bottom: bottom * POINTS_PER_MILLIMETRE,
    left: left * POINTS_PER_MILLIMETRE,
  };
}
