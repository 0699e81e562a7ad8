import * as Print from 'expo-print';

/** In points, 72 to the inch. Without a size the printer takes its own. */
export interface PrintedPage {
  readonly width?: number;
  readonly height?: number;
  /** For iOS; other printers read them from the document's styles. */
  readonly margins: { readonly top: number; readonly right: number; readonly bottom: number; readonly left: number };
}

/** The phone's own printing of HTML. The browser's stands in reports/writers/browser-pdf. */
export const htmlPrinter = {
  /** Writes a PDF file and tells its location. */
  async print(html: string, page: PrintedPage): Promise<string> {
    const { uri } = await Print.printToFileAsync({ html, ...page });
    return uri;
  },
};
