import type { View } from 'react-native';

import { type PictureSize, pictureCutter } from '@/platform/pictureCutter';
import { captureScreenPart } from '@/platform/viewCapture';

import { cropPixels, type DocumentCrop } from './cropGeometry';

/** As base64 text: what the server takes for one page. */
export const MOST_CHARACTERS = 1_200_000;

/** Of the longer side, in pixels. The first is sharp enough to read a note and weighs some 0.4 MB. */
const SIDES = [1600, 1200, 900];

/**
 * Cuts the page out of its photo, small enough to be sent. Where the device can't do that, the page is taken as it
 * is on the screen.
 */
export async function cutPage(
  location: string,
  photo: PictureSize,
  box: DocumentCrop,
  shown: View | null,
): Promise<string> {
  try {
    const area = cropPixels(photo, box);
    for (const side of SIDES) {
      const page = await pictureCutter.cut(location, area, side);
      if (page.characters <= MOST_CHARACTERS) return page.location;
    }
  } catch {
    // The screen still shows the page.
  }
  const captured = shown && (await captureScreenPart(shown).catch(() => null));
  if (captured) return captured;
  throw new Error('Picha iliyokatwa haikuhifadhiwa. The cropped page could not be saved.');
}
