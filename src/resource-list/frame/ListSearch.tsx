import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import type { OpenList } from '@/resource-list/contract/openList';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { formatRecordsName } from './formatRecordsName';
import { updateListSearch } from './OpenedRecordNotice';

export function ListSearch() {
  const list = useOpenList();
  const { isWide } = useLayoutBreakpoint();
  const query = useListState((open) => open.read(viewStateSlice).query);
  const placeholder = useListState(searchPlaceholder);
  const { toolbarCompact } = useListState((open) => open.getSetup().props);
  if (placeholder === null) return null;
  return (
    <View style={[styles.row, isWide && styles.beside, toolbarCompact && styles.compact]}>
      <SearchTextField
        value={query}
        onChangeText={(text) => updateListSearch(list, text)}
        placeholder={placeholder}
        autoCapitalize="none"
        autoCorrect={false}
        skipEnsureVisible
      />
    </View>
  );
}

/** Null if a kind has a search of its own. */
function searchPlaceholder(list: OpenList): string | null {
  const own = list.kinds().find((kind) => kind.searchPlaceholder !== undefined)?.searchPlaceholder;
  return own === undefined ? `Search ${formatRecordsName(list)}...` : own;
}

const styles = StyleSheet.create({
  row: { paddingHorizontal: PREMIUM_SPACE.md, paddingTop: PREMIUM_SPACE.xs, paddingBottom: PREMIUM_SPACE.sm },
  beside: { flexGrow: 1, flexBasis: 320, maxWidth: '100%', paddingBottom: PREMIUM_SPACE.xs },
  compact: { paddingVertical: 2 },
});
