/*
 * Shows a loading text, an error with a load button, or nothing, depending on the routes in the
 * open list.
 */
import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { getExpenseRoutes, loadExpenseRoutes } from '@/finance/expenses/route/expenseRoutes';
import { buildPaymentStyles } from '@/finance/payments/paymentStyles';
import { readReferenceList } from '@/resource-list/engine/referenceLists';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { ActionButton } from '@/ui/buttons/ActionButton';

/** Says why there are no trucks and routes to choose from yet. */
export function RoutesState() {
  const list = useOpenList();
  const styles = useStyles(buildPaymentStyles);
  const { status, error } = useListState((open) => readReferenceList(open, 'routes'));
  // Selects a boolean rather than the routes, as their number doesn't matter here.
  const isEmpty = useListState((open) => getExpenseRoutes(open).length === 0);
  if (isEmpty && status === 'loading') return <Text style={styles.hint}>Loading routes from Trips…</Text>;
  // An error is shown even if there are routes, for instance when loading them again failed. No
  // routes and no error leaves just the button, so that loading can be started by hand.
  if (!isEmpty && !error) return null;
  return (
    <View style={styles.row}>
      {error && <Text style={[styles.warning, styles.shrinks]}>{error}</Text>}
      <ActionButton label="Load routes" tone="plain" onPress={() => void loadExpenseRoutes(list, true)} />
    </View>
  );
}
