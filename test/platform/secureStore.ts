import type { SecureItemOptions, SecureItemStore } from '../../src/platform/secureStore';

/** The secure items of the device, open to tests; the service is part of an item's identity, as on a phone. */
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
