import type { PictureCropper } from '../../src/platform/pictureCropper';

export const pictureCropper: PictureCropper = {
  sizeOf: async () => ({ width: 3000, height: 4000 }),
  // About the size of a real picture with this many pixels.
  cut: async (location, _area, longestSide) => ({ location: `${location}.cut`, characters: longestSide * 340 }),
};
