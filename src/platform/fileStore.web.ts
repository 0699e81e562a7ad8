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
  async removeStartingWith(prefix) {
    for (const name of [...browserFiles.keys()]) if (name.startsWith(prefix)) browserFiles.delete(name);
  },
  async removeCopy(location) {
    browserFiles.delete(location);
    // A chosen file is shown from an address that holds it in memory.
    URL.revokeObjectURL(location);
  },
};

function fileAt(location: string): Blob {
  const file = browserFiles.get(location);
  if (!file) throw new Error('This file is no longer there.');
  return file;
}
