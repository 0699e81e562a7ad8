import type { HeaderPlace } from '@/resource-list/contract/recordKind';
import { useListState } from '@/resource-list/engine/useOpenList';

/** What the kinds of this list add at one place of its header. */
export function KindParts({ place }: { readonly place: HeaderPlace }) {
  const kinds = useListState((list) => list.kinds());
  return kinds.map(({ id, header }) => {
    const Part = header?.[place];
    return Part && <Part key={id} />;
  });
}
