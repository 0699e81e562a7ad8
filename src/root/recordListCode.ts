import type { ComponentType } from 'react';

import { readModuleListAhead } from '@/core/caches/listCaches';
import type { ResourceListScreenProps } from '@/navigation/screens/resourceListProps';
import { kindsForEndpoint } from '@/resource-list/engine/kindsForEndpoint';
import { type LazyCode, lazyCode } from '@/ui/lazy/lazyCode';

import { recordKinds } from './recordKinds';

const listScreen = lazyCode(async () => (await import('./RecordListScreen')).RecordListScreen);

/** The generic list, what shows the records of an endpoint, and the rows that the device has: none waits for another. */
export function recordListAt(endpoint: string, userKey: string): LazyCode<ComponentType<ResourceListScreenProps>> {
  const kinds = kindsForEndpoint(recordKinds, endpoint);
  const current = () => kinds.current() && listScreen.current();
  return {
    current,
    async load() {
      // Code that is here has asked for its rows by itself.
      if (!current()) readModuleListAhead(endpoint, userKey);
      return (await Promise.all([listScreen.load(), kinds.load()]))[0];
    },
  };
}
