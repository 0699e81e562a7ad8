import type { PropsWithChildren } from 'react';
import { View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';

import { createPremiumStyles } from './commandCenterStyles';

/** As many cards side by side as fit. The empty cells keep the cards of the last row from growing wider. */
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
