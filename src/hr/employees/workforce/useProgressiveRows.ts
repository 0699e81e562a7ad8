import { startTransition, useEffect, useState } from 'react';

const FIRST = 40;

/** Renders long lists in steps, because hundreds of rows at once would freeze the screen. */
export function useProgressiveRows<Row>(rows: readonly Row[]): readonly Row[] {
  const [drawn, setDrawn] = useState({ rows, count: FIRST });
  if (drawn.rows !== rows) setDrawn({ rows, count: FIRST });
  const isWhole = drawn.count >= rows.length;
  useEffect(() => {
    if (isWhole) return;
    const timer = setTimeout(() => startTransition(() => setDrawn((now) => ({ ...now, count: now.count + FIRST }))));
    return () => clearTimeout(timer);
  });
  return isWhole ? rows : rows.slice(0, drawn.count);
}
