import { type ComponentType, createElement, Fragment } from 'react';

import type { HeaderPlace, RecordKind } from '@/resource-list/contract/recordKind';
import { useListState } from '@/resource-list/engine/useOpenList';

/** What the kinds of this list add at one place of its header. */
export function KindParts({ place }: { readonly place: HeaderPlace }) {
  return <PartsOfKinds read={({ header }) => header?.[place]} />;
}

interface PartsOfKindsProps {
  read(kind: RecordKind): ComponentType | undefined;
}

/** One part of each kind that has it, in the order of the kinds. */
export function PartsOfKinds({ read }: PartsOfKindsProps) {
  const kinds = useListState((list) => list.kinds());
  const parts = kinds.map((kind) => {
    const part = read(kind);
    return part && createElement(part);
  });
  return createElement(Fragment, null, ...parts);
}
