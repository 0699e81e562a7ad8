import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { formatWhole } from '@/core/money/moneyText';
import { ActionButton } from '@/ui/buttons/ActionButton';

const PART = 50;

interface ShownInPartsProps<Item> {
  readonly items: readonly Item[];
  renderItem(item: Item, index: number): ReactNode;
  /** What stands around the rows, but not around the button below them. */
  frame?(rows: ReactNode): ReactNode;
  /** On the button below them. */
  readonly more?: string;
}

/** Many rows inside one card or window, where no list can draw just those in view: the first ones, and more when asked. */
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
