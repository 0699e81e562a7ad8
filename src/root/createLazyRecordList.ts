import type { ComponentType } from 'react';

import { preloadModuleList } from '@/core/caches/listCaches';
import type { ResourceListScreenProps } from '@/navigation/screens/resourceListProps';
import { findKindsForEndpoint } from '@/resource-list/engine/findKindsForEndpoint';
import { type LazyCode, lazyCode } from '@/ui/lazy/lazyCode';

import { recordKinds } from './recordKinds';

const listScreen = lazyCode(async () => (await import('./RecordListScreen')).RecordListScreen);

/** Loads the generic list, the record kinds of an endpoint, and the rows on the device, all at the same time. */
export function createLazyRecordList(
  endpoint: string,
  userKey: string,
): LazyCode<ComponentType<ResourceListScreenProps>> {
  const kinds = findKindsForEndpoint(recordKinds, endpoint);
  const current = () => kinds.current() && listScreen.current();
  return {
    current,
    async load() {
      // If the code is already loaded, the list itself loads its rows.
      if (!current()) preloadModuleList(endpoint, userKey);
      return (await Promise.all([listScreen.load(), kinds.load()]))[0];
    },
  };
}
