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
    // Without `textZoom`, Android enlarges the text as on its screen, and wide tables are cut off.
    const { uri } = await Print.printToFileAsync({ html, ...page, textZoom: 100 });
    return uri;
  },
};
