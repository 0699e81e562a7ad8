import { File } from 'expo-file-system';

export interface PickedFile {
  /** Where the device keeps the picked copy. */
  readonly uri: string;
  /** The browser's own file. */
  readonly file?: Blob;
}

/** A file of the user as base64 text, for servers that take files inside JSON. */
export async function readPickedFileBase64(file: PickedFile): Promise<string> {
  return fileAt(file).base64();
}

/** What stands in it. */
export async function readAssetArrayBuffer(file: PickedFile): Promise<ArrayBuffer> {
  return fileAt(file).arrayBuffer();
}

function fileAt({ uri }: PickedFile): File {
  const location = uri.trim();
  if (!location) throw new Error('Choose a file first.');
  return new File(location);
}
