// The package's main entry would add its benchmarks to the app.
import { FlashList } from '@shopify/flash-list/dist/FlashList';
import type { FlashListRef } from '@shopify/flash-list/dist/FlashListRef';
import { use, useImperativeHandle, useRef, useState } from 'react';

import { PanelOnView } from '@/core/navigation/useOnView';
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
  // Rows that are new in a hidden panel have no height, so the list would draw all of them at once.
  const isPanelShown = use(PanelOnView);
  const [drawn, setDrawn] = useState<readonly Item[]>(isPanelShown ? items : []);
  if (isPanelShown && drawn !== items) setDrawn(items);
  return (
    <FlashList
      ref={rows}
      data={drawn}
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
