import type { DocumentPicker } from '../../src/platform/documentPicker';

export type { ChosenDocument } from '../../src/platform/documentPicker';

/** Nothing is ever chosen. */
export const documentPicker: DocumentPicker = { choose: async () => null, chooseSeveral: async () => [] };
