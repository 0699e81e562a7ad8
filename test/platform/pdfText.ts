import type { PdfText } from '../../src/platform/pdfText';

/** The text of each PDF, by its location. PDFs without an entry can't be opened. */
export const pdfs = new Map<string, string>();

export const pdfText: PdfText = {
  async readLines({ uri }) {
    const text = pdfs.get(uri);
    if (text === undefined) throw new Error("Couldn't open this PDF.");
    return text.split('\n');
  },
  drawFirstPage: async () => null,
};
