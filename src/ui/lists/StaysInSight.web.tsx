import type { PropsWithChildren } from 'react';

const EDGE = { position: 'sticky', bottom: 12, zIndex: 1 } as const;

export function StaysInSight({ children }: PropsWithChildren) {
  return <div style={EDGE}>{children}</div>;
}
