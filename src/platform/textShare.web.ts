import type { shareText as ShareText } from './textShare';

/** A browser's share panel takes no long texts: they are downloads there. */
export const shareText: typeof ShareText = async () => false;
