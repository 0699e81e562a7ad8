import { type ComponentType, createElement, Fragment } from 'react';

import type { HeaderSlot, RecordKind } from '@/resource-list/contract/recordKind';
import { useListState } from '@/resource-list/engine/useOpenList';

/** What the list's kinds add at one place in its header. */
export function HeaderParts({ place }: { readonly place: HeaderSlot }) {
  return <PartsOfKinds read={({ header }) => header?.[place]} />;
}

interface PartsOfKindsProps {
  read(kind: RecordKind): ComponentType | undefined;
}

/** Draws one component of each kind that has it, in the order of the kinds. */
export function PartsOfKinds({ read }: PartsOfKindsProps) {
  const kinds = useListState((list) => list.kinds());
  const parts = kinds.map((kind) => {
    const part = read(kind);
    return part && createElement(part);
  });
  return createElement(Fragment, null, ...parts);
}
