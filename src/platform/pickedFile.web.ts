import { dataAddress } from './dataAddress';
import type { PickedFile } from './pickedFile';

/** The browser's twin. */
export async function readPickedFileBase64({ uri, file }: PickedFile): Promise<string> {
  const address = await dataAddress(file ?? (await fileAt(uri.trim())));
  return address.slice(address.indexOf(',') + 1);
}

async function fileAt(location: string): Promise<Blob> {
  if (!location) throw new Error('Choose a file first.');
  const reply = await fetch(location).catch(() => null);
  if (!reply?.ok) throw new Error('The file could not be read.');
  return reply.blob();
}
