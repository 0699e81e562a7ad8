import { Text, View } from 'react-native';

import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { summarizeDebtAgeBuckets } from '@/records/orders/orderAges';
import { sumVerifiedOutstandingDebtTzs } from '@/records/orders/stockOrders';
import { keepFactsTogether } from '@/resource-list/frame/keepFactsTogether';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { buildPlanStyles } from './buildPlanStyles';
import { useOrderPlansContext } from './OrderPlansContext';
import { OrdersError } from './OrdersError';
import { calculateSelectionTotals, filterOrdersByRegistration, sortPayableOrdersOldestFirst } from './orderSelection';
import { selectOrdersByAge, toggleAgeGroup } from './selectOrdersToPay';

export function DebtAgeStep() {
  const styles = useStyles(buildPlanStyles);
  const { state, viewModel, today, canMutate } = useOrderPlansContext();
  const { orders, registration, selection, ageGroups, hasMoreOrders, isLoadingOrders, isPosting } = state;
  // Until the orders are loaded, 0 would be wrong.
  const isKnown = state.foundWith !== null;
  const filtered = filterOrdersByRegistration(sortPayableOrdersOldestFirst(orders), registration);
  const sums = calculateSelectionTotals(orders, selection);
  const more = hasMoreOrders ? ' (load all before selecting every match)' : '';
  return (
    <View role="group" aria-label="Debt by age" style={styles.step}>
      <Text role="heading" style={styles.title}>
        1. Debt by age
      </Text>
      <Text style={styles.hint}>
        {`Totals cover filtered unpaid records loaded for this supplier${more}. Tap a group to include it; nothing is paid until you confirm later.`}
      </Text>
      {isKnown && (
        <View style={styles.row}>
          {summarizeDebtAgeBuckets(filtered, today).map(({ id, label, count, unpaidTotal }) => (
            <ChoiceChip
              key={id}
              label={`${label}: ${count} · ${formatMoneyWhole(unpaidTotal)}`}
              selected={ageGroups.has(id)}
              onPress={() => toggleAgeGroup(viewModel, id)}
            />
          ))}
        </View>
      )}
      {!canMutate && <OrdersError />}
      <View style={styles.row}>
        {canMutate && (
          <ActionButton
            label="Select all matching unpaid → Payment Plan"
            tone="plain"
            disabled={isPosting || isLoadingOrders}
            onPress={() => void selectOrdersByAge(viewModel)}
          />
        )}
        <ActionButton
          label="Clear age groups"
          tone="quiet"
          onPress={() => viewModel.store.setState({ ageGroups: new Set() })}
        />
        {hasMoreOrders && (
          <ActionButton
            label={isLoadingOrders ? 'Loading…' : 'Load all matching unpaid (for full age totals)'}
            tone="plain"
            disabled={isLoadingOrders}
            onPress={() => void viewModel.showAllOrders()}
          />
        )}
      </View>
      {isKnown && (
        <Text style={styles.text}>
          {keepFactsTogether(
            `Filtered outstanding: ${formatMoneyWhole(sumVerifiedOutstandingDebtTzs(filtered))} · Selected: ${formatMoneyWhole(sums.proposed || sums.outstanding)} · Records selected: ${selection.size}`,
          )}
        </Text>
      )}
    </View>
  );
}
