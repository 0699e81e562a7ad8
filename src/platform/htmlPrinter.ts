import * as Print from 'expo-print';

export interface PrintedPage {
  /** In points, 72 to the inch. */
  readonly width: number;
  readonly height: number;
}

/** The phone's own printing of HTML. The browser's stands in reports/writers/browser-pdf. */
export const htmlPrinter = {
  /** Writes a PDF file and tells its location; without a page the printer takes its own. */
  async print(html: string, page?: PrintedPage): Promise<string> {
    const { uri } = await Print.printToFileAsync({ html, ...page });
    return uri;
  },
};
