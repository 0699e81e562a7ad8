import { requireOptionalNativeModule } from 'expo';

import type { PickedFile } from './pickedFile';

export interface PdfText {
  /** The lines of its own text; none in a PDF that only holds pictures. Fails where it can't be opened. */
  readLines(file: PickedFile): Promise<readonly string[]>;
  /** The first page as a picture; null on phones, which can't draw one. */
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
      throw new Error('This PDF could not be opened. It may be damaged, or locked with a password.', { cause });
    });
    return text.split(/[\r\n]+/).flatMap((line) => line.trim() || []);
  },
  drawFirstPage: async () => null,
};
