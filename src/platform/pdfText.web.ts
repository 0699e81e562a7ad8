import type { PDFDocumentProxy, PDFPageProxy } from 'pdfjs-dist';

import { canvasPng, createCanvas } from './canvas';
import type { PdfText } from './pdfText';
import { type PickedFile, readAssetArrayBuffer } from './pickedFile';

/** Small print stays legible. */
const SCALE = 2;

const NOT_OPENED = 'This PDF could not be opened. It may be damaged or locked, or the connection is gone.';

async function openDocument(data: ArrayBuffer): Promise<PDFDocumentProxy> {
  try {
    const { getDocument, GlobalWorkerOptions, version } = await import('pdfjs-dist/legacy/build/pdf.mjs');
    // The app serves it: scripts/readerFiles.js puts it there.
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

async function linesOf(page: PDFPageProxy): Promise<readonly string[]> {
  const lines: string[] = [];
  let line = '';
  for (const item of (await page.getTextContent()).items) {
    if (!('str' in item)) continue;
    line = `${line} ${item.str.trim()}`.trim();
    if (!item.hasEOL) continue;
    if (line) lines.push(line);
    line = '';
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
      return canvasPng(canvas);
    }),
};
