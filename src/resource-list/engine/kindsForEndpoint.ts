import { oncePer } from '@/core/json/oncePer';
import type { KindEntry, RecordKind } from '@/resource-list/contract/recordKind';
import { type LazyCode, lazyCode } from '@/ui/lazy/lazyCode';

import { endpointFlags } from './endpointFlags';

type KindCode = LazyCode<readonly RecordKind[]>;

const codeByEndpoint = oncePer((_table: readonly KindEntry[]) => new Map<string, KindCode>());

/** The kinds that fit an endpoint, in the order of the table. */
export function kindsForEndpoint(table: readonly KindEntry[], endpoint: string): KindCode {
  const known = codeByEndpoint(table);
  const code = known.get(endpoint) ?? lazyCode(() => loadKinds(table, endpoint));
  known.set(endpoint, code);
  return code;
}

function loadKinds(table: readonly KindEntry[], endpoint: string): Promise<readonly RecordKind[]> {
  const flags = endpointFlags(endpoint);
  return Promise.all(table.filter(({ fits }) => fits(flags)).map(({ load }) => load()));
}
