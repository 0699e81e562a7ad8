import * as Sharing from 'expo-sharing';
import { Platform } from 'react-native';

import { openOnce } from './openOnce';

export interface ShareSheetOptions {
  readonly mimeType?: string;
  readonly dialogTitle?: string;
  /** Apple's name for the file type, such as "com.adobe.pdf". */
  readonly typeIdentifier?: string;
}

/** The phone's panel for sharing a file. Browsers download the file instead. */
export interface ShareSheet {
  isAvailable(): Promise<boolean>;
  /** Resolves when the panel has closed. Some phones report a cancelled panel as a failure. */
  open(location: string, options: ShareSheetOptions): Promise<void>;
}

const openPanel = openOnce(Sharing.shareAsync);

export const shareSheet: ShareSheet = {
  isAvailable: () => Sharing.isAvailableAsync(),
  open: (location, { mimeType, dialogTitle, typeIdentifier }) =>
    openPanel(location, {
      // With a type, iPhones would name a photo "photo.jpg.jpeg". They know the type from the file's ending.
      mimeType: Platform.OS === 'android' ? mimeType : undefined,
      dialogTitle,
      UTI: typeIdentifier,
    }),
};
