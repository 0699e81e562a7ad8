import * as SecureStore from 'expo-secure-store';

/** Items are readable only while the device is unlocked and never move to another device. */
export interface SecureItemOptions {
  /** Keeps the items of different builds and services apart; without it the device's default is used. */
  readonly service?: string;
}

/** The device's key store. Every operation may fail; a missing item reads as null. */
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
