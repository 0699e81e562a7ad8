import { dataAddress } from './dataAddress';
import type { KeptPictures } from './keptPictures';
import { keyValueStore } from './keyValueStore';

export const keptPictures: KeptPictures = {
  async keep(location) {
    const picture = await (await fetch(location)).blob();
    const key = `picture-${Date.now()}-${Math.random().toString(36).slice(2, 6)}`;
    await keyValueStore.set(key, await dataAddress(picture));
    return key;
  },
  read: async (remembered) => (await keyValueStore.get(remembered))?.split(',')[1] ?? null,
  find: (remembered) => keyValueStore.get(remembered),
  remove: (remembered) => keyValueStore.remove(remembered),
};
