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
  /**
   * Deletes a temporary file that the camera, the file picker or another app has left for this app. Files outside the
   * app's own folders stay, such as the originals in the user's gallery. Never fails: a file that can't be deleted now
   * is deleted after a later start.
   */
  removeCopy(location: string): Promise<void>;
}

export const fileStore: FileStore = {
  async write(name, content) {
    const file = fileNamed(name);
    await file.write(content);
    return file.uri;
  },
  async writeBase64(name, base64) {
    const file = fileNamed(name);
    await file.write(base64, { encoding: 'base64' });
    return file.uri;
  },
  async copy(location, name) {
    const target = fileNamed(name);
    await new File(location).copy(target, { overwrite: true });
    return target.uri;
  },
  read: (location) => new File(location).bytes(),
  async removeCopy(location) {
    const isOwn = [Paths.cache, Paths.document].some(({ uri }) =>
      withoutPrivate(location).startsWith(withoutPrivate(uri)),
    );
    if (!isOwn || location.includes('/../')) return;
    try {
      new File(location).delete();
    } catch {
      // It's already gone, or it can't be deleted now.
    }
  },
};

/** Android refuses addresses with plain brackets, which names of customers may contain. */
function fileNamed(name: string): File {
  return new File(Paths.join(Paths.cache, name).replace(/[[\]|]/g, encodeURIComponent));
}

/** iPhones have two addresses for each of their folders, with and without "/private". */
const withoutPrivate = (address: string) => address.replace('file:///private/', 'file:///');
