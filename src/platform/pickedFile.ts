import { File } from 'expo-file-system';

export interface PickedFile {
  /** Where the device keeps the picked copy. */
  readonly uri: string;
  /** The browser's own file. */
  readonly file?: Blob;
}

/** A file of the user as base64 text, for servers that take files inside JSON. */
export async function readPickedFileBase64({ uri }: PickedFile): Promise<string> {
  const location = uri.trim();
  if (!location) throw new Error('Choose a file first.');
  return new File(location).base64();
}
