import type { View } from 'react-native';
import { captureRef } from 'react-native-view-shot';

/** Takes a picture of a mounted view, also of one beside the screen, as a PNG file; tells its location. */
export function captureView(view: View, fileBase: string): Promise<string> {
  return captureRef(view, { format: 'png', quality: 1, result: 'tmpfile', fileName: fileBase.padEnd(3, '_') });
}

/** A photo of what a view shows, as a JPEG file; null where a browser can't take one. */
export function captureScreenPart(view: View): Promise<string | null> {
  return captureRef(view, { format: 'jpg', quality: 0.8, result: 'tmpfile' });
}
