import { randomUUID } from 'expo-crypto';

/** A random UUID, or null if the device can't create one. */
export function createRandomId(): string | null {
  try {
    return randomUUID();
  } catch {
    return null;
  }
}
