import { File, Paths } from 'expo-file-system';

/** The files that the app makes to hand them over: in a phone's cache folder, in a browser's memory. */
export interface FileStore {
  /** Writes a file in place of an earlier one of that name, and tells its location. */
  write(name: string, content: string | Uint8Array<ArrayBuffer>): Promise<string>;
  /** Copies a file to that name, in place of an earlier one, and tells the copy's location. */
  copy(location: string, name: string): Promise<string>;
  read(location: string): Promise<Uint8Array>;
}

export const fileStore: FileStore = {
  async write(name, content) {
    const file = new File(Paths.cache, name);
    file.write(content);
    return file.uri;
  },
  async copy(location, name) {
    const target = new File(Paths.cache, name);
    await new File(location).copy(target, { overwrite: true });
    return target.uri;
  },
  read: (location) => new File(location).bytes(),
};
