import type { PropsWithChildren } from 'react';
import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';

/** Fields side by side, as far as the width allows. */
export function FieldRow({ children }: PropsWithChildren) {
  return <View style={styles.row}>{children}</View>;
}

const styles = StyleSheet.create({ row: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.md } });
