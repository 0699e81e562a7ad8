import * as Print from 'expo-print';

/** Page size in points, 72 per inch. Without a size, the printer uses its default. */
export interface PrintPageLayout {
  readonly width?: number;
  readonly height?: number;
  /** For iOS. Other printers use the margins in the document's styles. */
  readonly margins: { readonly top: number; readonly right: number; readonly bottom: number; readonly left: number };
}

/** iPhones report a print dialog that the user has closed as a failure with this code. */
const CLOSED_WITHOUT_PRINTING = 'ERR_PRINT_INCOMPLETE';

/** Prints HTML with the phone's own printing. Browsers use `reports/writers/browser-pdf`. */
export const htmlPrinter = {
  /** Writes a PDF file and returns its location. */
  async print(html: string, page: PrintPageLayout): Promise<string> {
    // Without `textZoom`, Android enlarges the text as on its screen, and wide tables are cut off.
    const { uri } = await Print.printToFileAsync({ html, ...page, textZoom: 100 });
    return uri;
  },
  /** Opens the print dialog for a PDF file. Also returns if the user closes the dialog without printing. */
  async openPrintDialog(location: string): Promise<void> {
    try {
      await Print.printAsync({ uri: location });
    } catch (error) {
      if (!(error instanceof Error && 'code' in error && error.code === CLOSED_WITHOUT_PRINTING)) throw error;
    }
  },
};
