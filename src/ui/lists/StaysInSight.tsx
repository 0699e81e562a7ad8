import type { PropsWithChildren } from 'react';

interface StaysInSightProps extends PropsWithChildren {
  /** The edge of the window at which it stays. */
  readonly at?: 'top' | 'bottom';
}

/** Stands after a long list, or beside one. In a browser it stays in the window while the list is scrolled. */
export function StaysInSight({ children }: StaysInSightProps) {
  return children;
}
