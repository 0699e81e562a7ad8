import { createTextStore } from './keyValueStore';

/** As on a phone, the long texts lie apart from the short ones. */
export const longTexts = new Map<string, string>();

export const longTextStore = createTextStore(longTexts);
