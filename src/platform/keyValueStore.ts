import AsyncStorage from '@react-native-async-storage/async-storage';

/** The device's plain text store. Every operation may fail; a missing key reads as null. */
export interface KeyValueStore {
  get(key: string): Promise<string | null>;
  set(key: string, value: string): Promise<void>;
  remove(key: string): Promise<void>;
  keys(): Promise<readonly string[]>;
  removeMany(keys: readonly string[]): Promise<void>;
}

export interface SharedTextStore extends KeyValueStore {
  /** Puts what `next` makes of a text in its place. Nobody changes it in between, not even another tab. */
  update(key: string, next: (text: string | null) => string): Promise<void>;
}

export interface LongText {
  /** Half a million letters or more of a longer text; all of a shorter one. */
  readonly start: string;
  /** As it is by then: somebody may have put another in its place. */
  whole(): Promise<string | null>;
}

export interface LongTextStore extends KeyValueStore {
  /** For whoever can begin before all of a text is there. */
  open(key: string): Promise<LongText | null>;
}

export const keyValueStore: SharedTextStore = {
  get: (key) => AsyncStorage.getItem(key),
  set: (key, value) => AsyncStorage.setItem(key, value),
  // A phone has no other tabs; whoever updates a text here takes turns.
  update: async (key, next) => AsyncStorage.setItem(key, next(await AsyncStorage.getItem(key))),
  remove: (key) => AsyncStorage.removeItem(key),
  keys: () => AsyncStorage.getAllKeys(),
  removeMany: (keys) => AsyncStorage.multiRemove([...keys]),
};
