import { readAsDataUrl } from './readAsDataUrl';

const WAIT_MS = 10_000;

/**
 * An address from which a picture can be drawn on a canvas. Browsers don't save a canvas with another server's picture,
 * so such a picture is copied first. Null if its server doesn't allow that.
 */
export async function loadDrawablePictureUrl(address: string): Promise<string | null> {
  if (!/^https?:/.test(address) || new URL(address).origin === globalThis.location.origin) return address;
  try {
    // A picture that the browser has cached for showing may not be readable for scripts.
    const reply = await fetch(address, { cache: 'reload', signal: AbortSignal.timeout(WAIT_MS) });
    return reply.ok ? await readAsDataUrl(await reply.blob()) : null;
  } catch {
    return null;
  }
}

export async function loadDrawablePicture(picture: HTMLImageElement): Promise<HTMLImageElement | null> {
  const address = await loadDrawablePictureUrl(picture.src);
  if (!address) return null;
  if (address === picture.src) return picture;
  const copy = new Image();
  copy.src = address;
  await copy.decode();
  return copy;
}
