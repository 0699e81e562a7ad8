import { useState } from 'react';

import type { TypeaheadOption } from './types';

/** The row that the user has reached with the arrow keys. */
export function useMarkedRow(rows: readonly TypeaheadOption[]) {
  const [marked, setMarked] = useState<TypeaheadOption | null>(null);
  const at = rows.findIndex(({ id }) => id === marked?.id);
  return {
    /** Index of the row, or -1 if there is none. */
    at,
    option: rows[at] ?? null,
    move(key: 'ArrowDown' | 'ArrowUp'): void {
      const next = key === 'ArrowDown' ? at + 1 : Math.max(at, 0) - 1;
      setMarked(rows[(next + rows.length) % rows.length] ?? null);
    },
    forget: () => setMarked(null),
  };
}
