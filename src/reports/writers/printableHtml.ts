import { htmlPrinter, type PrintedPage } from '@/platform/htmlPrinter';
import type { ShareTitleOptions } from '@/reports/sharing/shareTarget';
import { sharePrintedPdfWithFilename } from './printedPdf';

export interface PrintableHtml {
  readonly html: string;
  readonly landscape?: boolean;
  /** Writes the document that is printed when the printer refuses this one, as it may for its pictures. */
  withoutPictures?(): Promise<string>;
}

const LANDSCAPE_PAGE: PrintedPage = { width: 792, height: 612 };

/** Makes a PDF file of a document and shares it under a name; in a browser, saves it. */
export async function sharePrintableHtml(
  document: PrintableHtml,
  name: string,
  titleOptions: ShareTitleOptions = {},
): Promise<void> {
  await sharePrintedPdfWithFilename(await printDocument(document), name, titleOptions);
}

async function printDocument({ html, landscape, withoutPictures }: PrintableHtml): Promise<string> {
  const page = landscape ? LANDSCAPE_PAGE : undefined;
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
