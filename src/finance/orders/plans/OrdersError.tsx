import { View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FieldError } from '@/ui/inputs/FieldError';

import { usePlansPanel } from './PlansDeskContext';
import { buildPlanStyles } from './planStyles';

/** Why the orders aren't here, or aren't newer. */
export function OrdersError() {
  const styles = useStyles(buildPlanStyles);
  const { state, desk } = usePlansPanel();
  if (!state.ordersError) return null;
  return (
    <View style={styles.row}>
      <FieldError message={state.ordersError} />
      <ActionButton label="Retry" tone="plain" onPress={() => void desk.loadOrders()} />
    </View>
  );
}
