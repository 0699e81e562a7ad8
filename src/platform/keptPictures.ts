import { File, Paths } from 'expo-file-system';

/** Pictures that the app keeps for itself, for as long as it is installed. */
export interface KeptPictures {
  /** Copies a picture and gives the location to remember. */
  keep(location: string): Promise<string>;
  /** Where a remembered picture can be shown from now; null when it is gone. */
  find(remembered: string): Promise<string | null>;
  /** Its content as base64 text; null when it is gone. */
  read(remembered: string): Promise<string | null>;
  remove(remembered: string): Promise<void>;
}

export const keptPictures: KeptPictures = {
  async keep(location) {
    const picture = new File(location);
    // Several may be kept in the same moment.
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

/** An update of the app may move its folder: the file's name is what counts. */
function fileFor(remembered: string): File | undefined {
  return [new File(Paths.document, Paths.basename(remembered)), new File(remembered)].find((file) => file.exists);
}
