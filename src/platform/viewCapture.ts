import { PixelRatio, type ViewInstance } from 'react-native';
import { captureRef } from 'react-native-view-shot';

/** In pixels. iPhones return a blank picture of a higher view, unless they draw it in a slower way. */
const HIGHEST_VIEW = 8_000;

/** Saves a picture of a mounted view as a PNG file, even if it is outside the screen. Returns the file's location. */
export function captureView(view: ViewInstance, fileBase: string): Promise<string> {
  const useRenderInContext = view.offsetHeight * PixelRatio.get() > HIGHEST_VIEW;
  const fileName = fileBase.padEnd(3, '_');
  return captureRef(view, { format: 'png', quality: 1, result: 'tmpfile', fileName, useRenderInContext });
}

/** Saves what a view shows as a JPEG file. Null in browsers, which can't do this. */
export function captureViewAsJpeg(view: ViewInstance): Promise<string | null> {
  return captureRef(view, { format: 'jpg', quality: 0.8, result: 'tmpfile' });
}
