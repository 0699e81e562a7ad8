import * as Sharing from 'expo-sharing';

export interface ShareSheetOptions {
  readonly mimeType?: string;
  readonly dialogTitle?: string;
  /** Apple's name for the kind of file, such as "com.adobe.pdf". */
  readonly typeIdentifier?: string;
}

/** The system's own panel for sending a file on; in a browser, a download. */
export interface ShareSheet {
  isAvailable(): Promise<boolean>;
  /** Ends when the sheet has closed; some phones report a cancelled sheet as a failure. */
  open(location: string, options: ShareSheetOptions): Promise<void>;
}

export const shareSheet: ShareSheet = {
  isAvailable: () => Sharing.isAvailableAsync(),
  open: (location, { mimeType, dialogTitle, typeIdentifier }) =>
    Sharing.shareAsync(location, { mimeType, dialogTitle, UTI: typeIdentifier }),
};
