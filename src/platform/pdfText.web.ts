import type { PDFDocumentProxy, PDFPageProxy } from 'pdfjs-dist';

import { canvasToPng, createCanvas } from './canvas';
import type { PdfText } from './pdfText';
import { type PickedFile, readAssetArrayBuffer } from './pickedFile';

/** Large enough for small print to stay legible. */
const SCALE = 2;

const NOT_OPENED = "Couldn't open this PDF. It may be damaged or locked, or the connection dropped.";

async function openDocument(data: ArrayBuffer): Promise<PDFDocumentProxy> {
  try {
    const { getDocument, GlobalWorkerOptions, version } = await import('pdfjs-dist/legacy/build/pdf.mjs');
    // The app's own server has this file: `scripts/readerFiles.js` puts it there.
    GlobalWorkerOptions.workerSrc = `/readers/pdfjs-dist-${version}/legacy/build/pdf.worker.min.js`;
    return await getDocument({ data, verbosity: 0 }).promise;
  } catch (cause) {
    throw new Error(NOT_OPENED, { cause });
  }
}

async function withDocument<Result>(
  file: PickedFile,
  use: (pdf: PDFDocumentProxy) => Promise<Result>,
): Promise<Result> {
  const pdf = await openDocument(await readAssetArrayBuffer(file));
  try {
    return await use(pdf);
  } finally {
    void pdf.destroy();
  }
}

interface PrintedText {
  readonly text: string;
  readonly left: number;
  readonly right: number;
  readonly height: number;
  readonly endsLine: boolean;
}

/** The smallest average letter width on the page, so that every text fits into its column. */
function letterWidth(texts: readonly PrintedText[]): number {
  const widths = texts.flatMap(({ text, left, right }) => (text.length > 3 ? (right - left) / text.length : []));
  return Math.min(...widths.filter((width) => width > 0));
}

/** Fills the gaps between columns with as many spaces as would fit there, so that tables stay readable. */
async function linesOf(page: PDFPageProxy): Promise<readonly string[]> {
  const texts = (await page.getTextContent()).items.flatMap((item): PrintedText | readonly PrintedText[] => {
    if (!('str' in item)) return [];
    const left = Number(item.transform[4]);
    const { str, width, height, hasEOL: endsLine } = item;
    return { text: str.trim(), left, right: left + width, height, endsLine };
  });
  const letter = letterWidth(texts);
  const margin = Math.min(...texts.flatMap(({ text, left }) => (text ? left : [])));
  const lines: string[] = [];
  let line = '';
  let end = 0;
  for (const { text, left, right, height, endsLine } of texts) {
    if (text) {
      const isApart = Number.isFinite(letter) && left - end > height;
      const column = isApart ? Math.round((left - margin) / letter) : 0;
      const gap = line && (isApart ? '  ' : ' ');
      line = `${line}${gap}`.padEnd(column) + text;
      end = right;
    }
    if (!endsLine) continue;
    if (line) lines.push(line);
    line = '';
    end = margin;
  }
  return line ? [...lines, line] : lines;
}

export const pdfText: PdfText = {
  readLines: (file) =>
    withDocument(file, async (pdf) => {
      const lines: string[] = [];
      for (let page = 1; page <= pdf.numPages; page++) lines.push(...(await linesOf(await pdf.getPage(page))));
      return lines;
    }),
  drawFirstPage: (file) =>
    withDocument(file, async (pdf) => {
      const page = await pdf.getPage(1);
      const viewport = page.getViewport({ scale: SCALE });
      const { canvas, context } = createCanvas(Math.floor(viewport.width), Math.floor(viewport.height));
      await page.render({ canvas, canvasContext: context, viewport }).promise;
      return canvasToPng(canvas);
    }),
};
