import { useDeferredValue, useEffect, useState } from 'react';

import type { OpenList } from '@/resource-list/contract/openList';

import { useListState } from './useOpenList';
import { viewSlice } from './viewSlice';

const PAUSE_MS = 250;

/**
 * For what is worked out of all rows. The rows come first, and while somebody types a search, it stays what it was: each
 * letter would throw it away. Where the view is drawn for the first time, it is `first` for a moment.
 */
export function useSettledState<T>(select: (list: OpenList) => T, first?: T): T {
  const value = useListState(select);
  const query = useListState((list) => list.read(viewSlice).query);
  const [settled, setSettled] = useState({ query, value });
  if (query === settled.query && value !== settled.value) setSettled({ query, value });
  useEffect(() => {
    if (query === settled.query) return;
    const timer = setTimeout(() => setSettled({ query, value }), PAUSE_MS);
    return () => clearTimeout(timer);
  }, [query, value, settled.query]);
  return useDeferredValue(settled.value, first);
}
