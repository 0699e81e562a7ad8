import type { PrintPageLayout } from '../../src/platform/htmlPrinter';
import { fileStore } from './fileStore';

export interface PrintedDocument {
  readonly html: string;
  readonly page: PrintPageLayout;
}

/** All printed documents, oldest first. */
export const printedDocuments: PrintedDocument[] = [];

let failure: (html: string) => unknown;

/** Clears `printedDocuments` and sets which documents fail: those for which `failureOf` returns an error. */
export function setHtmlPrinter(failureOf: (html: string) => unknown = () => undefined): void {
  failure = failureOf;
  printedDocuments.length = 0;
}
setHtmlPrinter();

export const htmlPrinter = {
  async print(html: string, page: PrintPageLayout): Promise<string> {
    printedDocuments.push({ html, page });
    const reason = failure(html);
    if (reason !== undefined) throw reason;
    return fileStore.write('printed.pdf', html);
  },
  async openPrintDialog(): Promise<void> {},
};
