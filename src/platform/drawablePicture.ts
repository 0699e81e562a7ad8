import { dataAddress } from './dataAddress';

const WAIT_MS = 10_000;

/**
 * An address under which a picture may be drawn into a file. Browsers refuse to save what shows a picture of
 * another server, but take a copy of it; null where that server lets nobody read its pictures.
 */
export async function drawableAddress(address: string): Promise<string | null> {
  if (!/^https?:/.test(address) || new URL(address).origin === globalThis.location.origin) return address;
  try {
    // What the browser has kept from merely showing the picture may not be read.
    const reply = await fetch(address, { cache: 'reload', signal: AbortSignal.timeout(WAIT_MS) });
    return reply.ok ? await dataAddress(await reply.blob()) : null;
  } catch {
    return null;
  }
}

export async function drawablePicture(picture: HTMLImageElement): Promise<HTMLImageElement | null> {
  const address = await drawableAddress(picture.src);
  if (!address) return null;
  if (address === picture.src) return picture;
  const copy = new Image();
  copy.src = address;
  await copy.decode();
  return copy;
}
