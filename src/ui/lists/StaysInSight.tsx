import type { PropsWithChildren, ReactNode } from 'react';

interface StaysInSightProps extends PropsWithChildren {
  readonly at?: 'top' | 'bottom';
}

/** Content after or beside a long list. In browsers, it stays on screen while the list scrolls. */
export function StaysInSight({ children }: StaysInSightProps) {
  return children;
}

/** On phones, the bar is above the list, because nobody would find it at the end. */
export function ListWithBar({ bar, children }: PropsWithChildren<{ readonly bar: ReactNode }>) {
  return (
    <>
      {bar}
      {children}
    </>
  );
}
