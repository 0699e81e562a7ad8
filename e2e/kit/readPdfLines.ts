import { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs';

import { createTaskQueue } from '@/core/actions/taskQueue';

/** One file at a time, because the PDF library mixes up the pages of open files. */
const inTurn = createTaskQueue();

/** The texts on each page of a PDF file, in the order in which they were drawn. */
export function readPdfLines(bytes: Uint8Array): Promise<string[][]> {
  return inTurn(() => readLines(bytes));
}

async function readLines(bytes: Uint8Array): Promise<string[][]> {
  const document = await getDocument({ data: new Uint8Array(bytes), verbosity: 0 }).promise;
  const pages: string[][] = [];
  for (let number = 1; number <= document.numPages; number += 1) {
    const { items } = await (await document.getPage(number)).getTextContent();
    pages.push(items.flatMap((item) => ('str' in item && item.str.trim() ? [item.str] : [])));
  }
  await document.destroy();
  return pages;
}
