import { runInSlices } from '@/core/actions/runInSlices';
import { waitWithBudget } from '@/core/actions/waitWithBudget';
import { authSessionWasReplaced, currentAuthSessionEpoch, sessionChangeListeners } from '@/core/http/sessionEpoch';
import { fileStore } from '@/platform/fileStore';
import { shareOrCollectFile } from '@/reports/sharing/shareOrCollectFile';

import { safeExportFileName } from '../exportNames';
import { FileExportError } from '../fileExportError';
import { NARROW_MARGINS, type PageLayout } from '../pageLayout';
import { layOutInParts } from './layOutInParts';
import { createPager } from './pager';
import { measurePaper } from './paper';
import { createPdfDocument } from './pdfDocument';
import { loadPrintFonts } from './printFonts';
import { openPrintFrame } from './printFrame';

interface PdfOptions {
  readonly landscape?: boolean;
  readonly layout?: PageLayout;
}

const MAX_PAGES = 200;
const TIME_OUT_MS = 180_000;
const EXCERPT_LENGTH = 400;

/** A4 in millimetres. */
const PORTRAIT = { width: 210, height: 297 };
const LANDSCAPE = { width: 297, height: 210 };

/** Facts about the last PDF file, stored globally for tests and support staff. */
interface LastExport {
  readonly kind: 'pdf';
  readonly fileName: string;
  readonly bytes: number;
  readonly excerpt: string;
  readonly hasPdfMagic: true;
  readonly ms: number;
}

declare global {
  var __HARBO_LAST_EXPORT: LastExport | undefined;
}

// The next user must not see text from this user's document.
sessionChangeListeners.add(() => {
  globalThis.__HARBO_LAST_EXPORT = undefined;
});

/** Makes an A4 PDF file from a printable document, and downloads it in the browser. */
export function sharePrintableHtmlOnWeb(html: string, name: string, options: PdfOptions = {}): Promise<void> {
  return downloadHtmlAsPdfOnWeb(html, `${safeExportFileName(name)}.pdf`, options);
}

export async function downloadHtmlAsPdfOnWeb(html: string, fileName: string, options: PdfOptions = {}): Promise<void> {
  const start = performance.now();
  const session = currentAuthSessionEpoch();
  const name = fileName.endsWith('.pdf') ? fileName : `${fileName}.pdf`;
  const { value: pdf } = await waitWithBudget(renderHtmlToPdfBlob(html, options), TIME_OUT_MS);
  if (!pdf) throw new FileExportError('PDF generation timed out. Try Export Excel or refresh and retry.');
  const location = await fileStore.write(name, new Uint8Array(await pdf.arrayBuffer()));
  await shareOrCollectFile(location, { mimeType: 'application/pdf' });
  if (authSessionWasReplaced(session)) return;
  globalThis.__HARBO_LAST_EXPORT = {
    kind: 'pdf',
    fileName: name,
    bytes: pdf.size,
    excerpt: excerptOf(html),
    hasPdfMagic: true,
    ms: performance.now() - start,
  };
}

export async function renderHtmlToPdfBlob(html: string, { landscape, layout }: PdfOptions = {}): Promise<Blob> {
  if (typeof document === 'undefined') throw new Error('PDF download is not available in this environment.');
  if (!/(^|>)[^<]*[^<\s]/.test(html)) throw new FileExportError('Report body is empty.');

  const paper = measurePaper(landscape ? LANDSCAPE : PORTRAIT, layout?.margins ?? NARROW_MARGINS);
  const fonts = await loadPrintFonts();
  const frame = await openPrintFrame(html, paper.content.width, paper.content.height, fonts);
  try {
    const pdf = createPdfDocument(fonts, paper, layout?.footer);
    let pageCount = 0;
    let hasText = false;
    const pager = createPager(paper.content.height, (marks) => {
      pageCount += 1;
      hasText ||= marks.some(({ kind }) => kind === 'text');
      if (pageCount <= MAX_PAGES) pdf.addPage(marks);
    });
    await runInSlices(layOutInParts(frame, fonts, pager.add));
    pager.finish();

    if (pageCount > MAX_PAGES) {
      throw new FileExportError(
        `This report is ${pageCount} pages. Export Excel for the full row set, or narrow the dates before creating a PDF.`,
      );
    }
    if (!hasText) throw new FileExportError('PDF page was blank. Refresh and try again, or export Excel.');
    return pdf.finish();
  } finally {
    frame.close();
  }
}

function excerptOf(html: string): string {
  const body = html.slice(Math.max(0, html.indexOf('<body'))).slice(0, 50 * EXCERPT_LENGTH);
  const text = body.replace(/<[^>]*>/g, ' ').replace(/\s+/g, ' ');
  return text.trim().slice(0, EXCERPT_LENGTH);
}
