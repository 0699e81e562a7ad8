import { StyleSheet, Text } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import type { OpenList } from '@/resource-list/contract/openList';
import { isRowCountUnknown, loadStateSlice } from '@/resource-list/engine/loadStateSlice';
import { useListState } from '@/resource-list/engine/useOpenList';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';

import { formatRecordsName } from './formatRecordsName';

/** Says why the list is empty. `LoadNotice` reports failed loads. */
export function NoRows() {
  const styles = useStyles(buildStyles);
  const text = useListState(emptyText);
  return text && <Text style={styles.text}>{text}</Text>;
}

function emptyText(list: OpenList): string | null {
  const load = list.read(loadStateSlice);
  const { loading, rows, appliedFilters, hasMore } = load;
  const name = formatRecordsName(list);
  if (loading || isRowCountUnknown(load)) return null;
  for (const { emptyText: own } of list.kinds()) {
    const text = own?.(list);
    if (text) return text;
  }
  if (hasMore) return `None of the ${name} loaded so far match. Load more to keep looking.`;
  const query = list.read(viewStateSlice).query.trim();
  if (query) return `No ${name} match “${query}”.`;
  const isFiltered = rows.length > 0 || Object.values(appliedFilters).some(Boolean);
  return isFiltered ? `No ${name} match these filters.` : `No ${name} yet.`;
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    text: { padding: PREMIUM_SPACE.xl, fontSize: PREMIUM_TYPE.body, textAlign: 'center', color: palette.muted },
  });
