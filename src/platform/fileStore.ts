import { File, Paths } from 'expo-file-system';

/** The files that the app makes to hand them over: in a phone's cache folder, in a browser's memory. */
export interface FileStore {
  /** Writes a file in place of an earlier one of that name, and tells its location. */
  write(name: string, content: string | Uint8Array<ArrayBuffer>): Promise<string>;
  /** The same for a file that came as base64 text. */
  writeBase64(name: string, base64: string): Promise<string>;
  /** Copies a file to that name, in place of an earlier one, and tells the copy's location. */
  copy(location: string, name: string): Promise<string>;
  read(location: string): Promise<Uint8Array>;
  /** Removes every file whose name begins like that. */
  removeStartingWith(prefix: string): Promise<void>;
  /** Removes a copy that the app was given, if it is still there. What lies outside the app's own folders stays. */
  removeCopy(location: string): Promise<void>;
}

export const fileStore: FileStore = {
  async write(name, content) {
    const file = new File(Paths.cache, name);
    file.write(content);
    return file.uri;
  },
  async writeBase64(name, base64) {
    const file = new File(Paths.cache, name);
    file.write(base64, { encoding: 'base64' });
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
