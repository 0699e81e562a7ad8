import { randomUUID } from 'node:crypto';

export function randomId(): string | null {
  return randomUUID();
}
