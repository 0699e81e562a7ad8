import { memoizeByObject } from '@/core/json/memoizeByObject';
import type { RecordKind, RecordKindEntry } from '@/resource-list/contract/recordKind';
import { type LazyCode, lazyCode } from '@/ui/lazy/lazyCode';

import { readEndpointFlags } from './endpointFlags';

type KindCode = LazyCode<readonly RecordKind[]>;

const codeByEndpoint = memoizeByObject((_table: readonly RecordKindEntry[]) => new Map<string, KindCode>());

/** The kinds that fit an endpoint, in the order of the table. */
export function findKindsForEndpoint(table: readonly RecordKindEntry[], endpoint: string): KindCode {
  const known = codeByEndpoint(table);
  const code = known.get(endpoint) ?? lazyCode(() => loadKinds(table, endpoint));
  known.set(endpoint, code);
  return code;
}

function loadKinds(table: readonly RecordKindEntry[], endpoint: string): Promise<readonly RecordKind[]> {
  const flags = readEndpointFlags(endpoint);
  return Promise.all(table.filter(({ matchesEndpoint }) => matchesEndpoint(flags)).map(({ load }) => load()));
}
