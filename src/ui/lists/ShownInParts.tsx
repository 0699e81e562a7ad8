import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { formatWhole } from '@/core/money/moneyText';
import { ActionButton } from '@/ui/buttons/ActionButton';

const PART = 50;

interface ShownInPartsProps<Item> {
  readonly items: readonly Item[];
  renderItem(item: Item, index: number): ReactNode;
  /** Wraps the rows, but not the button below them. */
  frame?(rows: ReactNode): ReactNode;
  /** Label of the button that shows more rows. */
  readonly more?: string;
}

/** For many rows inside a card or window, where `RowList` doesn't work. Shows the first rows, and a button for more. */
export function ShownInParts<Item>({ items, renderItem, frame, more = 'Show more' }: ShownInPartsProps<Item>) {
  const [count, setCount] = useState(PART);
  const rows = items.slice(0, count).map(renderItem);
  return (
    <>
      {frame ? frame(rows) : rows}
      {items.length > count && (
        <View style={styles.more}>
          <ActionButton
            label={`${more} (${formatWhole(count)} of ${formatWhole(items.length)})`}
            tone="plain"
            onPress={() => setCount(count + 2 * PART)}
          />
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({ more: { flexDirection: 'row' } });
