import type { shareText as ShareText } from './textShare';

/** Browsers can't share long texts, so callers offer a download instead. */
export const shareText: typeof ShareText = async () => false;
