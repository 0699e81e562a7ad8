import type { SecureItemStore } from './secureStore';

/** Browsers have no encrypted store, so nothing is ever saved here, and `set` fails. */
export const secureStore: SecureItemStore = {
  get: async () => null,
  set: async () => {
    throw new Error("This browser can't save passwords securely.");
  },
  remove: async () => {},
};
