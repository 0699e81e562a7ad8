// The package's own entry brings its benchmarks along.
import { FlashList } from '@shopify/flash-list/dist/FlashList';
import type { FlashListRef } from '@shopify/flash-list/dist/FlashListRef';
import { useImperativeHandle, useRef } from 'react';

import { FormScrollView } from '@/ui/keyboard/FormScrollView';

import type { RowListProps } from './rowListProps';

/** The share of the screen that stays free above a row that was scrolled to. */
const ABOVE_ROW = 0.05;
const STILL = { disabled: true };

/** A long list that stays quick, whatever its length: only the rows near the screen are drawn. */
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
      // Typing into the header's search must not scroll the header away.
      maintainVisibleContentPosition={STILL}
      refreshing={refreshing}
      onRefresh={onRefresh}
    />
  );
}
