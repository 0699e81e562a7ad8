import { browserFiles } from './browserFiles';
import type { ShareSheet } from './shareSheet';

/** Long enough for a slow browser to start the download. */
const ADDRESS_LIFE_MS = 60_000;

export const shareSheet: ShareSheet = {
  isAvailable: async () => true,
  async open(location, { mimeType }) {
    const file = browserFiles.get(location);
    if (!file) throw new Error('This file no longer exists. Choose or create it again.');
    const address = URL.createObjectURL(new Blob([file], { type: mimeType }));
    const link = document.createElement('a');
    link.href = address;
    link.download = location;
    document.body.append(link);
    link.click();
    link.remove();
    browserFiles.delete(location);
    setTimeout(() => URL.revokeObjectURL(address), ADDRESS_LIFE_MS);
  },
};
