import * as SecureStore from 'expo-secure-store';

/** Secrets can be read only while the device is unlocked, and they never move to another device. */
export interface SecureItemOptions {
  /** Separates the secrets of different builds and servers. Without it, the device's default applies. */
  readonly service?: string;
}

/** The device's encrypted store for secrets. Every operation may fail. A missing secret returns null. */
export interface SecureItemStore {
  get(key: string, options: SecureItemOptions): Promise<string | null>;
  set(key: string, value: string, options: SecureItemOptions): Promise<void>;
  remove(key: string, options: SecureItemOptions): Promise<void>;
}

function nativeOptions({ service }: SecureItemOptions): SecureStore.SecureStoreOptions {
  return { keychainAccessible: SecureStore.WHEN_UNLOCKED_THIS_DEVICE_ONLY, keychainService: service };
}

export const secureStore: SecureItemStore = {
  get: (key, options) => SecureStore.getItemAsync(key, nativeOptions(options)),
  set: (key, value, options) => SecureStore.setItemAsync(key, value, nativeOptions(options)),
  remove: (key, options) => SecureStore.deleteItemAsync(key, nativeOptions(options)),
};
