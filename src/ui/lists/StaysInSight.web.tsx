import type { PropsWithChildren, ReactNode } from 'react';

const EDGES = {
  top: { position: 'sticky', top: 12 },
  bottom: { position: 'sticky', bottom: 12, zIndex: 1 },
} as const;

export function StaysInSight({ children, at = 'bottom' }: PropsWithChildren<{ readonly at?: keyof typeof EDGES }>) {
  return <div style={EDGES[at]}>{children}</div>;
}

export function ListWithBar({ bar, children }: PropsWithChildren<{ readonly bar: ReactNode }>) {
  return (
    <>
      {children}
      <StaysInSight>{bar}</StaysInSight>
    </>
  );
}
