import { dataAddress } from './dataAddress';
import type { KeptPictures } from './keptPictures';
import { keyValueStore } from './keyValueStore';

export const keptPictures: KeptPictures = {
  async keep(location) {
    const picture = await (await fetch(location)).blob();
    const key = `picture-${Date.now()}`;
    await keyValueStore.set(key, await dataAddress(picture));
    return key;
  },
  find: (remembered) => keyValueStore.get(remembered),
  remove: (remembered) => keyValueStore.remove(remembered),
};
