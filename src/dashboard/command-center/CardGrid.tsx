import type { PropsWithChildren } from 'react';
import { View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';

import { createPremiumStyles } from './commandCenterStyles';

/** As many cards beside each other as there is room for. The empty ones keep the last row's from growing wider. */
export function CardGrid({ children }: PropsWithChildren) {
  const styles = useStyles(createPremiumStyles);
  return (
    <View style={styles.grid}>
      {children}
      <View style={styles.emptyCell} />
      <View style={styles.emptyCell} />
    </View>
  );
}
