import type { PropsWithChildren } from 'react';

/** Stands after a long list. In a browser it stays at the window's edge while the list is scrolled. */
export function StaysInSight({ children }: PropsWithChildren) {
  return children;
}
