import type { ShareInbox } from './shareInbox';

export function shareInbox(): ShareInbox | null {
  return null;
}
