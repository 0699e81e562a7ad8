import type { FileStore } from '../../src/platform/fileStore';

/** The device's files by location. Tests can read and change them. */
export const storedFiles = new Map<string, string | Uint8Array>();

function fileAt(location: string): string | Uint8Array {
  const file = storedFiles.get(location);
  if (file === undefined) throw new Error(`No file at ${location}`);
  return file;
}

function store(name: string, content: string | Uint8Array): string {
  const location = `file:///cache/${name}`;
  storedFiles.set(location, content);
  return location;
}

export const fileStore: FileStore = {
  write: async (name, content) => store(name, content),
  writeBase64: async (name, base64) => store(name, atob(base64)),
  copy: async (location, name) => store(name, fileAt(location)),
  read: async (location) => {
    const file = fileAt(location);
    return typeof file === 'string' ? new TextEncoder().encode(file) : file;
  },
  removeCopy: async (location) => {
    if (location.startsWith('file:///cache/')) storedFiles.delete(location);
  },
};
