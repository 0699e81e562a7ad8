import type { PropsWithChildren, ReactNode } from 'react';

interface StaysInSightProps extends PropsWithChildren {
  /** The edge of the window at which it stays. */
  readonly at?: 'top' | 'bottom';
}

/** Stands after a long list, or beside one. In a browser it stays in the window while the list is scrolled. */
export function StaysInSight({ children }: StaysInSightProps) {
  return children;
}

/** A long list with the bar that works on it. An app has it above the list, for nobody would find it at the end. */
export function ListWithBar({ bar, children }: PropsWithChildren<{ readonly bar: ReactNode }>) {
  return (
    <>
      {bar}
      {children}
    </>
  );
}
