import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import type { OpenList } from '@/resource-list/contract/openList';
import { loadStateSlice } from '@/resource-list/engine/loadStateSlice';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { ActionButton } from '@/ui/buttons/ActionButton';

/** The button that loads the next page, below the rows. */
export function LoadMore() {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const label = useListState(loadMoreLabel);
  const { hasMore, nextPageError, loading } = useListState((open) => open.read(loadStateSlice));
  if (!hasMore) return null;
  const isLoading = loading === 'more';
  return (
    <View style={styles.footer}>
      {nextPageError && (
        <Text role="alert" style={styles.error}>
          {nextPageError}
        </Text>
      )}
      <ActionButton
        label={label}
        accessibilityLabel={isLoading ? 'Loading next page…' : undefined}
        tone="plain"
        busy={isLoading}
        onPress={() => void list.loadMore()}
      />
    </View>
  );
}

function loadMoreLabel(list: OpenList): string {
  const own = list.kinds().find((kind) => kind.loadMoreLabel);
  return own?.loadMoreLabel?.(list) ?? `Load more ${list.getSetup().props.title.toLowerCase()}`;
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    footer: { gap: PREMIUM_SPACE.sm, padding: PREMIUM_SPACE.md },
    error: { fontSize: PREMIUM_TYPE.meta, textAlign: 'center', color: palette.danger },
  });
