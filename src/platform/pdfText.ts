import { requireOptionalNativeModule } from 'expo';

import type { PickedFile } from './pickedFile';

export interface PdfText {
  /** The text of a PDF, line by line. Empty if the PDF contains only pictures. Fails if it can't be opened. */
  readLines(file: PickedFile): Promise<readonly string[]>;
  /** The first page as a picture. Null on phones, which can't draw it. */
  drawFirstPage(file: PickedFile): Promise<Blob | null>;
}

interface NativeReader {
  extractText(location: string, password: string | null): Promise<string>;
}

export const pdfText: PdfText = {
  async readLines({ uri }) {
    const reader = requireOptionalNativeModule<NativeReader>('PdfExtractor');
    if (!reader)
      throw new Error('This PDF can’t be read on a phone. Choose an Excel or CSV file, or open the app in a browser.');
    const text = await reader.extractText(uri, null).catch((cause: unknown) => {
      throw new Error("Couldn't open this PDF. It may be damaged, or locked with a password.", { cause });
    });
    return text.split(/[\r\n]+/).flatMap((line) => line.trim() || []);
  },
  drawFirstPage: async () => null,
};
