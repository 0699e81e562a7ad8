import { createContext, useContext, useRef, useSyncExternalStore } from 'react';
import { sameEntries } from '@/core/json/sameEntries';

import type { OpenList } from '@/resource-list/contract/openList';

export const OpenListContext = createContext<OpenList | null>(null);

/** For what happens on a press or in an effect. What a view shows, it reads through `useListState`. */
export function useOpenList(): OpenList {
  const list = useContext(OpenListContext);
  if (!list) throw new Error('useOpenList must be used within a ResourceListScreen');
  return list;
}

/**
 * What a view shows of the list. It is drawn again only when the result differs; a record or a list that is
 * made anew counts as the same while its entries are, or what `isSame` says.
 */
export function useListState<T>(select: (list: OpenList) => T, isSame: (a: T, b: T) => boolean = sameEntries): T {
  const list = useOpenList();
  const last = useRef<{ readonly value: T } | null>(null);
  const read = () => {
    const value = select(list);
    if (!last.current || !isSame(last.current.value, value)) last.current = { value };
    return last.current.value;
  };
  return useSyncExternalStore(list.subscribe, read, read);
}
