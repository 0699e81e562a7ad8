import type { DocumentPicker } from '../../src/platform/documentPicker';

export type { PickedDocument } from '../../src/platform/documentPicker';

/** A file dialog in which the user never chooses a file. */
export const documentPicker: DocumentPicker = { choose: async () => null, chooseSeveral: async () => [] };
