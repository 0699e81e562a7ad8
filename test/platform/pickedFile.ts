import type { PickedFile } from '../../src/platform/pickedFile';

export type { PickedFile } from '../../src/platform/pickedFile';

/** In tests, a chosen file comes with its content, as in a browser. */
export async function readAssetArrayBuffer({ file }: PickedFile): Promise<ArrayBuffer> {
  if (!file) throw new Error('The file could not be read.');
  return file.arrayBuffer();
}

export async function readPickedFileBase64(file: PickedFile): Promise<string> {
  return Buffer.from(await readAssetArrayBuffer(file)).toString('base64');
}
