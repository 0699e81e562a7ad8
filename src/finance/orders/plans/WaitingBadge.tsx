import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { buildPlanStyles } from './buildPlanStyles';
import type { PaymentUrgency } from './orderPlan';

export function WaitingBadge({ label, tier }: { readonly label: string; readonly tier: PaymentUrgency }) {
  const styles = useStyles(buildPlanStyles);
  return (
    <View style={[styles.badge, tier === 'urgent' && styles.urgent]}>
      <Text
        style={[styles.badgeText, tier === 'urgent' && styles.urgentText, tier === 'warning' && styles.warningText]}
      >
        {label}
      </Text>
    </View>
  );
}
