import { File, Paths } from 'expo-file-system';

/** Pictures that the app saves for as long as it is installed. */
export interface PictureStore {
  /** Copies a picture, and returns the location to save. */
  keep(location: string): Promise<string>;
  /** Finds the current address of a saved picture. Null if it is gone. */
  find(remembered: string): Promise<string | null>;
  /** Reads a saved picture as base64. Null if it is gone. */
  read(remembered: string): Promise<string | null>;
  remove(remembered: string): Promise<void>;
}

export const pictureStore: PictureStore = {
  async keep(location) {
    const picture = new File(location);
    // Several pictures may be saved in the same millisecond.
    const name = `picture-${Date.now()}-${Math.random().toString(36).slice(2, 6)}`;
    const copy = new File(Paths.document, `${name}${picture.extension}`);
    await picture.copy(copy);
    return copy.uri;
  },
  async find(remembered) {
    return fileFor(remembered)?.uri ?? null;
  },
  async read(remembered) {
    return (await fileFor(remembered)?.base64()) ?? null;
  },
  async remove(remembered) {
    fileFor(remembered)?.delete();
  },
};

/** An app update may move the folder, so the file's name decides. */
function fileFor(remembered: string): File | undefined {
  return [new File(Paths.document, Paths.basename(remembered)), new File(remembered)].find((file) => file.exists);
}
