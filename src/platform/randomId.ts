import { randomUUID } from 'expo-crypto';

/** A random UUID, or null where the platform has no source for one. */
export function randomId(): string | null {
  try {
    return randomUUID();
  } catch {
    return null;
  }
}
