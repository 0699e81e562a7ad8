import { File, Paths } from 'expo-file-system';

/** Files that the app creates to share them. Phones store them in the cache folder, and browsers in memory. */
export interface FileStore {
  /** Writes a file and replaces an earlier one with this name. Returns its location. */
  write(name: string, content: string | Uint8Array<ArrayBuffer>): Promise<string>;
  /** Like `write`, for content in base64. */
  writeBase64(name: string, base64: string): Promise<string>;
  /** Copies a file to this name and replaces an earlier one. Returns the copy's location. */
  copy(location: string, name: string): Promise<string>;
  read(location: string): Promise<Uint8Array>;
  removeStartingWith(prefix: string): Promise<void>;
  /**
   * Deletes a copy that another app or the file chooser has made for this app. Files outside the app's own folders
   * stay.
   */
  removeCopy(location: string): Promise<void>;
}

export const fileStore: FileStore = {
  async write(name, content) {
    const file = new File(Paths.cache, name);
    await file.write(content);
    return file.uri;
  },
  async writeBase64(name, base64) {
    const file = new File(Paths.cache, name);
    await file.write(base64, { encoding: 'base64' });
    return file.uri;
  },
  async copy(location, name) {
    const target = new File(Paths.cache, name);
    await new File(location).copy(target, { overwrite: true });
    return target.uri;
  },
  read: (location) => new File(location).bytes(),
  async removeStartingWith(prefix) {
    for (const entry of Paths.cache.list()) {
      if (entry instanceof File && entry.name.startsWith(prefix)) entry.delete();
    }
  },
  async removeCopy(location) {
    const isOwn = [Paths.cache, Paths.document].some(({ uri }) => location.startsWith(uri));
    if (!isOwn || location.includes('/../')) return;
    const file = new File(location);
    if (file.exists) file.delete();
  },
};
