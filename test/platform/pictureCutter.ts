import type { PictureCutter } from '../../src/platform/pictureCutter';

export const pictureCutter: PictureCutter = {
  sizeOf: async () => ({ width: 3000, height: 4000 }),
  // As much as such a picture weighs.
  cut: async (location, _area, longestSide) => ({ location: `${location}.cut`, characters: longestSide * 340 }),
};
