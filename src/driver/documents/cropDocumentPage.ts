import type { ViewInstance } from 'react-native';

import { type PictureSize, pictureCropper } from '@/platform/pictureCropper';
import { captureViewAsJpeg } from '@/platform/viewCapture';

import { cropPixels, type DocumentCrop } from './cropGeometry';

/** The server's limit for one page, in characters of base64 text. */
export const MAX_PAGE_CHARACTERS = 1_200_000;

/** Longer side in pixels, tried in this order. With 1600, a delivery note is easy to read and takes about 0.4 MB. */
const SIDES = [1600, 1200, 900];

/**
 * Cuts the page out of its photo, small enough to upload. If the device can't do that, the page is captured from the
 * screen.
 */
export async function cropDocumentPage(
  location: string,
  photo: PictureSize,
  box: DocumentCrop,
  shown: ViewInstance | null,
): Promise<string> {
  try {
    const area = cropPixels(photo, box);
    for (const side of SIDES) {
      const page = await pictureCropper.cut(location, area, side);
      if (page.characters <= MAX_PAGE_CHARACTERS) return page.location;
    }
  } catch {
    // The page is captured from the screen instead.
  }
  const captured = shown && (await captureViewAsJpeg(shown).catch(() => null));
  if (captured) return captured;
  throw new Error('Picha iliyokatwa haikuhifadhiwa. The cropped page could not be saved.');
}
