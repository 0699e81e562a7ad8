import { keyValueStore } from './keyValueStore';
import type { PictureStore } from './pictureStore';
import { readAsDataUrl } from './readAsDataUrl';

export const pictureStore: PictureStore = {
  async keep(location) {
    const picture = await (await fetch(location)).blob();
    const key = `picture-${Date.now()}-${Math.random().toString(36).slice(2, 6)}`;
    await keyValueStore.set(key, await readAsDataUrl(picture));
    return key;
  },
  read: async (remembered) => (await keyValueStore.get(remembered))?.split(',')[1] ?? null,
  find: (remembered) => keyValueStore.get(remembered),
  remove: (remembered) => keyValueStore.remove(remembered),
};
