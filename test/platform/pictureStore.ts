import type { PictureStore } from '../../src/platform/pictureStore';

/** The locations of all pictures that the app has saved. */
export const keptLocations = new Set<string>();

let content = (remembered: string) => btoa(`The picture that lies at ${remembered}`);

/** Sets how many characters each saved picture has. */
export function setPictureWeight(characters: number): void {
  content = (remembered) => btoa(remembered).replaceAll('=', '').padEnd(characters, 'A');
}

export const pictureStore: PictureStore = {
  async keep(location) {
    const kept = `file:///documents/${location.split('/').at(-1)}`;
    keptLocations.add(kept);
    return kept;
  },
  find: async (remembered) => (keptLocations.has(remembered) ? remembered : null),
  read: async (remembered) => (keptLocations.has(remembered) ? content(remembered) : null),
  async remove(remembered) {
    keptLocations.delete(remembered);
  },
};
