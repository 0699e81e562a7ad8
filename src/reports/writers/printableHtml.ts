import { htmlPrinter, type PrintPageLayout } from '@/platform/htmlPrinter';
import type { ShareTitleOptions } from '@/reports/sharing/shareTarget';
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
  await sharePrintedPdfWithFilename(await printDocument(document), name, titleOptions);
}

async function printDocument({ html, landscape, size, layout, withoutPictures }: PrintableHtml): Promise<string> {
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
