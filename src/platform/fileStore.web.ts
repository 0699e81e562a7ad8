import { browserFiles } from './browserFiles';
import type { FileStore } from './fileStore';

export const fileStore: FileStore = {
  async write(name, content) {
    browserFiles.set(name, new Blob([content]));
    return name;
  },
  async writeBase64(name, base64) {
    const bytes = Uint8Array.from(atob(base64), (character) => character.charCodeAt(0));
    browserFiles.set(name, new Blob([bytes]));
    return name;
  },
  async copy(location, name) {
    browserFiles.set(name, fileAt(location));
    return name;
  },
  read: async (location) => new Uint8Array(await fileAt(location).arrayBuffer()),
  async removeCopy(location) {
    browserFiles.delete(location);
    // Browsers keep a chosen file in memory until its address is revoked.
    URL.revokeObjectURL(location);
  },
};

function fileAt(location: string): Blob {
  const file = browserFiles.get(location);
  if (!file) throw new Error('This file no longer exists. Choose or create it again.');
  return file;
}
