import AsyncStorage from '@react-native-async-storage/async-storage';

/** The device's plain text store. Every operation may fail. A missing key returns null. */
export interface KeyValueStore {
  get(key: string): Promise<string | null>;
  set(key: string, value: string): Promise<void>;
  remove(key: string): Promise<void>;
  keys(): Promise<readonly string[]>;
  removeMany(keys: readonly string[]): Promise<void>;
}

export interface AtomicKeyValueStore extends KeyValueStore {
  /** Replaces a text with what `next` returns for it. No other tab can change the text in between. */
  update(key: string, next: (text: string | null) => string): Promise<void>;
}

export interface PartlyLoadedText {
  /** The first 500,000 characters or more of a longer text, or all of a shorter one. */
  readonly start: string;
  /** Loads the whole text. It may have changed since `open`. */
  whole(): Promise<string | null>;
}

export interface LongTextStore extends KeyValueStore {
  /** For callers that can start before the whole text is loaded. */
  open(key: string): Promise<PartlyLoadedText | null>;
}

export const keyValueStore: AtomicKeyValueStore = {
  get: (key) => AsyncStorage.getItem(key),
  set: (key, value) => AsyncStorage.setItem(key, value),
  // Phones have no other tabs. Calls in this app must wait for each other.
  update: async (key, next) => AsyncStorage.setItem(key, next(await AsyncStorage.getItem(key))),
  remove: (key) => AsyncStorage.removeItem(key),
  keys: () => AsyncStorage.getAllKeys(),
  removeMany: (keys) => AsyncStorage.multiRemove([...keys]),
};
