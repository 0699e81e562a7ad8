import type { KeptPictures } from '../../src/platform/keptPictures';

/** The locations of the pictures that the app keeps. */
export const keptLocations = new Set<string>();

export const keptPictures: KeptPictures = {
  async keep(location) {
    const kept = `file:///documents/${location.split('/').at(-1)}`;
    keptLocations.add(kept);
    return kept;
  },
  find: async (remembered) => (keptLocations.has(remembered) ? remembered : null),
  async remove(remembered) {
    keptLocations.delete(remembered);
  },
};
