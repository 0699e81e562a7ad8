import * as Print from 'expo-print';

/** Page size in points, 72 per inch. Without a size, the printer uses its default. */
export interface PrintPageLayout {
  readonly width?: number;
  readonly height?: number;
  /** For iOS. Other printers use the margins in the document's styles. */
  readonly margins: { readonly top: number; readonly right: number; readonly bottom: number; readonly left: number };
}

/** Prints HTML with the phone's own printing. Browsers use `reports/writers/browser-pdf`. */
export const htmlPrinter = {
  /** Writes a PDF file and returns its location. */
  async print(html: string, page: PrintPageLayout): Promise<string> {
    const { uri } = await Print.printToFileAsync({ html, ...page });
    return uri;
  },
};
