import type { ComponentType } from 'react';

import type { ResourceListScreenProps } from '@/navigation/screens/resourceListProps';
import { kindsAt } from '@/resource-list/engine/kindCode';
import { type LazyCode, lazyCode } from '@/ui/lazy/lazyCode';

import { recordKinds } from './recordKinds';

const listScreen = lazyCode(async () => (await import('./RecordListScreen')).RecordListScreen);

/** The generic list together with what shows the records of an endpoint: neither waits for the other. */
export function recordListAt(endpoint: string): LazyCode<ComponentType<ResourceListScreenProps>> {
  const kinds = kindsAt(recordKinds, endpoint);
  return {
    current: () => kinds.current() && listScreen.current(),
    load: async () => (await Promise.all([listScreen.load(), kinds.load()]))[0],
  };
}
