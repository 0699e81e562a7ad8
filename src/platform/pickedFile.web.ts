import type { PickedFile } from './pickedFile';
import { readAsDataUrl } from './readAsDataUrl';

export async function readPickedFileBase64(file: PickedFile): Promise<string> {
  const address = await readAsDataUrl(await fileAt(file));
  return address.slice(address.indexOf(',') + 1);
}

export async function readAssetArrayBuffer(file: PickedFile): Promise<ArrayBuffer> {
  return (await fileAt(file)).arrayBuffer();
}

async function fileAt({ uri, file }: PickedFile): Promise<Blob> {
  if (file) return file;
  const location = uri.trim();
  if (!location) throw new Error('Choose a file first.');
  const reply = await fetch(location).catch(() => null);
  if (!reply?.ok) throw new Error('The file could not be read.');
  return reply.blob();
}
