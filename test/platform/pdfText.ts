import type { PdfText } from '../../src/platform/pdfText';

/** The text of each PDF by its location. Others can't be opened. */
export const pdfs = new Map<string, string>();

export const pdfText: PdfText = {
  async readLines({ uri }) {
    const text = pdfs.get(uri);
    if (text === undefined) throw new Error('This PDF could not be opened.');
    return text.split('\n');
  },
  drawFirstPage: async () => null,
};
