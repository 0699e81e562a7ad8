import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import type { OpenList } from '@/resource-list/contract/openList';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';
import { ActionButton } from '@/ui/buttons/ActionButton';

/** Says that the list shows only the record it was opened for, with a button to show all. */
export function OpenedRecordNotice() {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  if (!useListState(isAlone)) return null;
  return (
    <View style={styles.row}>
      <Text role="status" style={styles.text}>
        Showing only the record you opened
      </Text>
      <ActionButton label="Show all" tone="quiet" onPress={() => updateListSearch(list, '')} />
    </View>
  );
}

function isAlone(list: OpenList): boolean {
  const { focusId, onClearFocus } = list.getSetup().props;
  return Boolean(focusId?.trim() && onClearFocus) && list.rows('visible').length === 1;
}

/** If the list was opened for one record, clearing the search shows all records again. */
export function updateListSearch(list: OpenList, query: string): void {
  list.write(viewStateSlice, { query });
  if (query === '') list.getSetup().props.onClearFocus?.();
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    row: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: PREMIUM_SPACE.md },
    text: { flexShrink: 1, fontSize: PREMIUM_TYPE.meta, fontWeight: '700', color: palette.ink },
  });
