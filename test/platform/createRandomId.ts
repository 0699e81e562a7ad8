import { randomUUID } from 'node:crypto';

export function createRandomId(): string | null {
  return randomUUID();
}
