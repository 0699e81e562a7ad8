import { File } from 'expo-file-system';

export interface PickedFile {
  /** Location of the copy that the device has made. */
  readonly uri: string;
  /** The browser's own file object. */
  readonly file?: Blob;
}

/** Reads a chosen file as base64, for servers that expect files inside JSON. */
export async function readPickedFileBase64(file: PickedFile): Promise<string> {
  return fileAt(file).base64();
}

export async function readAssetArrayBuffer(file: PickedFile): Promise<ArrayBuffer> {
  return fileAt(file).arrayBuffer();
}

function fileAt({ uri }: PickedFile): File {
  const location = uri.trim();
  if (!location) throw new Error('Choose a file first.');
  return new File(location);
}
