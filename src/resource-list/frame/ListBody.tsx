import type { Ref } from 'react';

import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { RowList } from '@/ui/lists/RowList';
import type { RowListHandle } from '@/ui/lists/rowListProps';

import { ListHeader } from './ListHeader';
import { RowCard } from './RowCard';
import { rowListKeys } from './rowListKeys';

/** The list between its header and its bars. */
export function ListBody({ viewport }: { readonly viewport: Ref<RowListHandle> }) {
  const list = useOpenList();
  const rows = useListState((open) => open.rows('visible'));
  const keys = rowListKeys(list, rows);
  return (
    <RowList
      ref={viewport}
      items={rows}
      keyOf={(_row, index) => keys[index] ?? ''}
      renderItem={(row) => <RowCard row={row} />}
      header={<ListHeader />}
    />
  );
}
