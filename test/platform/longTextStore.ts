import { createTextStore } from './keyValueStore';

/** Long texts are stored separately from short ones, as on a phone. */
export const longTexts = new Map<string, string>();

export const longTextStore = createTextStore(longTexts);
