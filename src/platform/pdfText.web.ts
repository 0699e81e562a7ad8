import type { PDFDocumentProxy, PDFPageProxy } from 'pdfjs-dist';

import { canvasPng, createCanvas } from './canvas';
import type { PdfText } from './pdfText';
import { type PickedFile, readAssetArrayBuffer } from './pickedFile';

/** Small print stays legible. */
const SCALE = 2;

async function withDocument<Result>(
  file: PickedFile,
  use: (pdf: PDFDocumentProxy) => Promise<Result>,
): Promise<Result> {
  const data = await readAssetArrayBuffer(file);
  const { getDocument, GlobalWorkerOptions, version } = await import('pdfjs-dist/legacy/build/pdf.mjs');
  // The app serves it: scripts/readerFiles.js puts it there.
  GlobalWorkerOptions.workerSrc = `/readers/pdfjs-dist-${version}/legacy/build/pdf.worker.min.js`;
  const task = getDocument({ data, verbosity: 0 });
  try {
    return await use(await task.promise);
  } finally {
    void task.destroy();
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
