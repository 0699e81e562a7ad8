import type { DocumentPicker, PickedDocument } from '../../src/platform/documentPicker';

export type { PickedDocument };

/** A file dialog in which the user never chooses a file. */
export const documentPicker: DocumentPicker = { choose: async () => null, chooseSeveral: async () => [] };

export function createPickedDocument(facts: Omit<PickedDocument, 'addTo' | 'file'>, file?: File): PickedDocument {
  return { ...facts, file, addTo() {} };
}
