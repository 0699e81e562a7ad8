import type { SecureItemOptions, SecureItemStore } from '../../src/platform/secureStore';

/** The items in the device's secure storage. The same key can exist once per service, as on a phone. */
export const secureItems = new Map<string, string>();

export function secureItemKey(key: string, { service }: SecureItemOptions): string {
  return service ? `${service}/${key}` : key;
}

export const secureStore: SecureItemStore = {
  get: async (key, options) => secureItems.get(secureItemKey(key, options)) ?? null,
  set: async (key, value, options) => {
    secureItems.set(secureItemKey(key, options), value);
  },
  remove: async (key, options) => {
    secureItems.delete(secureItemKey(key, options));
  },
};
