import { useDeferredValue, useEffect, useState } from 'react';

import type { OpenList } from '@/resource-list/contract/openList';

import { useListState } from './useOpenList';
import { viewStateSlice } from './viewStateSlice';

const PAUSE_MS = 250;

/**
 * For figures over many rows. They update after the rows, and not while the user is typing a search, which keeps typing
 * fast. The first time a view is drawn, it gets `first` for a moment.
 */
export function useSettledState<T>(select: (list: OpenList) => T, first?: T): T {
  const value = useListState(select);
  const query = useListState((list) => list.read(viewStateSlice).query);
  const [settled, setSettled] = useState({ query, value });
  if (query === settled.query && value !== settled.value) setSettled({ query, value });
  useEffect(() => {
    if (query === settled.query) return;
    const timer = setTimeout(() => setSettled({ query, value }), PAUSE_MS);
    return () => clearTimeout(timer);
  }, [query, value, settled.query]);
  return useDeferredValue(settled.value, first);
}
