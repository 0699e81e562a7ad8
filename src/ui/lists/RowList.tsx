// The package's main entry would add its benchmarks to the app.
import { FlashList } from '@shopify/flash-list/dist/FlashList';
import type { FlashListRef } from '@shopify/flash-list/dist/FlashListRef';
import { useImperativeHandle, useRef } from 'react';

import { FormScrollView } from '@/ui/keyboard/FormScrollView';

import type { RowListProps } from './rowListProps';

/** Share of the screen that stays free above a row after scrolling to it. */
const ABOVE_ROW = 0.05;
const STILL = { disabled: true };

/** If false, each row has to show the captions of its own figures. */
export const HAS_COLUMN_HEADINGS = false;

/** A list that stays fast, because only the rows near the screen are drawn. */
export function RowList<Item>({
  ref,
  items,
  keyOf,
  renderItem,
  header,
  footer,
  empty,
  bottomSpace = 0,
  refreshing = false,
  onRefresh,
}: RowListProps<Item>) {
  const rows = useRef<FlashListRef<Item>>(null);
  useImperativeHandle(ref, () => ({
    scrollToTop: () => rows.current?.scrollToOffset({ offset: 0, animated: true }),
    scrollToRow: (index) => {
      rows.current?.scrollToIndex({ index, animated: true, viewPosition: ABOVE_ROW }).catch(() => {});
    },
  }));
  return (
    <FlashList
      ref={rows}
      data={items}
      keyExtractor={keyOf}
      renderItem={({ item, index }) => renderItem(item, index)}
      renderScrollComponent={FormScrollView}
      ListHeaderComponent={header}
      ListFooterComponent={footer}
      ListEmptyComponent={empty}
      contentContainerStyle={{ paddingBottom: bottomSpace }}
      // Without this, typing in the header's search field could scroll the header away.
      maintainVisibleContentPosition={STILL}
      refreshing={refreshing}
      onRefresh={onRefresh}
    />
  );
}
