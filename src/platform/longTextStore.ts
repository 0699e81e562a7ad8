import { Directory, File, Paths } from 'expo-file-system';

import type { LongTextStore } from './keyValueStore';

/**
 * Stores texts of any length, such as saved lists. Android's key-value store has only 6 MB in all, and can't read texts
 * above 2 MB. The phone may clear this store when it runs out of space.
 */
export const longTextStore: LongTextStore = {
  get: readText,
  async open(key) {
    const text = await readText(key);
    return text === null ? null : { start: text, whole: async () => text };
  },
  async set(key, value) {
    folder().create({ idempotent: true, intermediates: true });
    // Not `write`: while that writes, others could read half of the text.
    fileOf(key).writeSync(value);
  },
  remove: async (key) => removeFile(key),
  async keys() {
    const files = folder().exists ? folder().list() : [];
    return files.map(({ name }) => decodeURIComponent(name));
  },
  async removeMany(keys) {
    for (const key of keys) removeFile(key);
  },
};

async function readText(key: string): Promise<string | null> {
  const file = fileOf(key);
  return file.exists ? file.text() : null;
}

function folder(): Directory {
  return new Directory(Paths.cache, 'texts');
}

function fileOf(key: string): File {
  return new File(folder(), encodeURIComponent(key));
}

function removeFile(key: string): void {
  const file = fileOf(key);
  if (file.exists) file.delete();
}
