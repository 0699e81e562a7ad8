import type { SecureItemStore } from './secureStore';

/** A browser has no key store: nothing is ever kept here, and whoever writes is told so. */
export const secureStore: SecureItemStore = {
  get: async () => null,
  set: async () => {
    throw new Error('This browser has no secure key store.');
  },
  remove: async () => {},
};
