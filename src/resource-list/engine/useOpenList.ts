import { createContext, useContext, useRef, useSyncExternalStore } from 'react';
import { hasSameEntries } from '@/core/json/hasSameEntries';

import type { OpenList } from '@/resource-list/contract/openList';

export const OpenListContext = createContext<OpenList | null>(null);

/** For presses and effects. To show something of the list, use `useListState`. */
export function useOpenList(): OpenList {
  const list = useContext(OpenListContext);
  if (!list) throw new Error('useOpenList must be used within a ResourceListScreen');
  return list;
}

/**
 * Reads what a view shows. The view is drawn again only when the result changes. A new object or array counts as
 * unchanged if its entries are the same, or if `isSame` says so.
 */
export function useListState<T>(select: (list: OpenList) => T, isSame: (a: T, b: T) => boolean = hasSameEntries): T {
  const list = useOpenList();
  const last = useRef<{ readonly value: T } | null>(null);
  const read = () => {
    const value = select(list);
    if (!last.current || !isSame(last.current.value, value)) last.current = { value };
    return last.current.value;
  };
  return useSyncExternalStore(list.subscribe, read, read);
}
