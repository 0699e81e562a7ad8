import type { Ref } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import type { OpenList } from '@/resource-list/contract/openList';
import { loadStateSlice } from '@/resource-list/engine/loadStateSlice';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { RowList } from '@/ui/lists/RowList';
import type { RowListHandle } from '@/ui/lists/rowListProps';
import { buildUniqueRowKeys } from './buildUniqueRowKeys';
import { ColumnHead } from './ColumnHead';
import { FirstLoadBanner } from './FirstLoadBanner';
import { ListHeader } from './ListHeader';
import { LoadMore } from './LoadMore';
import { LoadNotice } from './LoadNotice';
import { NoRows } from './NoRows';
import { RowCard } from './RowCard';

/** The scrolling part of the list: its header, the rows, and the button for the next page. */
export function ListBody({ viewport }: { readonly viewport: Ref<RowListHandle> }) {
  const list = useOpenList();
  const rows = useListState((open) => open.rows('visible'));
  const isRefreshing = useListState(isAskedAgain);
  const { bottom } = useSafeAreaInsets();
  const keys = buildUniqueRowKeys(list, rows);
  return (
    <RowList
      ref={viewport}
      items={rows}
      keyOf={(_row, index) => keys[index] ?? ''}
      renderItem={(row, index) => <RowCard row={row} isFirst={index === 0} isLast={index === rows.length - 1} />}
      header={<ListHeader />}
      columnHead={<ColumnHead />}
      footer={<LoadMore />}
      empty={
        <>
          <FirstLoadBanner />
          <NoRows />
          <LoadNotice inPlaceOfRows />
        </>
      }
      bottomSpace={bottom + PREMIUM_SPACE.lg}
      refreshing={isRefreshing}
      onRefresh={() => void list.reload()}
    />
  );
}

function isAskedAgain(list: OpenList): boolean {
  return list.read(loadStateSlice).loading === 'reload';
}
