import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { formatWhole } from '@/core/money/moneyText';
import { ActionButton } from '@/ui/buttons/ActionButton';

const PART = 50;

interface ShownInPartsProps<Item> {
  readonly items: readonly Item[];
  renderItem(item: Item, index: number): ReactNode;
}

/** Many rows inside one card or window, where no list can draw just those in view: the first ones, and more when asked. */
export function ShownInParts<Item>({ items, renderItem }: ShownInPartsProps<Item>) {
  const [count, setCount] = useState(PART);
  return (
    <>
      {items.slice(0, count).map(renderItem)}
      {items.length > count && (
        <View style={styles.more}>
          <ActionButton
            label={`Show more (${formatWhole(count)} of ${formatWhole(items.length)})`}
            tone="plain"
            onPress={() => setCount(count + 2 * PART)}
          />
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({ more: { flexDirection: 'row' } });
