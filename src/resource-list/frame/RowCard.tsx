import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import type { Row } from '@/resource-list/contract/row';
import { useListState } from '@/resource-list/engine/useOpenList';
import { endpointAwareStatus } from '@/resource-list/labels/rowStatus';
import { endpointAwarePrimary } from '@/resource-list/labels/rowTitle';

export function RowCard({ row }: { readonly row: Row }) {
  const styles = useStyles(buildStyles);
  const { title, status } = useListState((list) => {
    const { endpoint, primaryKey = 'name' } = list.opening().props;
    return { title: endpointAwarePrimary(row, endpoint, primaryKey), status: endpointAwareStatus(row, endpoint) };
  });
  return (
    <View style={styles.card}>
      <Text style={styles.title}>{title}</Text>
      <Text style={styles.meta}>{status}</Text>
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    card: {
      marginHorizontal: PREMIUM_SPACE.md,
      marginBottom: PREMIUM_SPACE.sm,
      padding: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
    title: { fontSize: PREMIUM_TYPE.body, fontWeight: '800', color: palette.ink },
    meta: { fontSize: PREMIUM_TYPE.meta, color: palette.muted },
  });
