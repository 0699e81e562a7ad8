import { Text, View } from 'react-native';

import { formatWholeAmountTyping } from '@/core/money/amountTyping';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { formatSupplierOrderPayLabel, readStockOrderId } from '@/records/orders/stockOrders';
import { FieldRow } from '@/resource-list/forms/FormText';
import { keepFactsTogether } from '@/resource-list/frame/keepFactsTogether';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { AmountFieldWithCalculator } from '@/ui/inputs/AmountFieldWithCalculator';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormTextField } from '@/ui/inputs/FormTextField';

import { BalanceAfterSelection } from './BalanceAfterSelection';
import { buildPlanStyles } from './buildPlanStyles';
import { useOrderPlansContext } from './OrderPlansContext';
import { canStartPlanAction, type OrderPlansState } from './orderPlansState';
import { calculateSelectionTotals, type OrderPlanDraft, parseInstallmentTerms } from './orderSelection';
import { createPlan } from './savePlans';

/** Creates an installment plan for each selected order. */
export function SavePlanStep() {
  const styles = useStyles(buildPlanStyles);
  const { state, viewModel, host } = useOrderPlansContext();
  const { selection, orders, form, funds } = state;
  const isSeveral = selection.size > 1;
  const { proposed } = calculateSelectionTotals(orders, selection);
  const { amount, count } = parseInstallmentTerms(form);
  const change = (changed: Partial<OrderPlanDraft>) => viewModel.store.setState({ form: { ...form, ...changed } });
  return (
    <View role="group" aria-label="Save installment plan" style={styles.box}>
      <Text role="heading" style={styles.title}>
        4. Save installment plan for selected order
      </Text>
      <Text style={styles.hint}>{whichOrders(state)}</Text>
      <FieldRow>
        {!isSeveral && (
          <AmountFieldWithCalculator
            label="Installment amount (TZS)"
            placeholder="e.g. 500000"
            value={form.amount}
            onChangeText={(text) => change({ amount: formatWholeAmountTyping(text) })}
          />
        )}
        <FormTextField
          label="Number of installments"
          number="whole"
          value={form.count}
          onChangeText={(text) => change({ count: text })}
        />
        <DatePickField
          proposesToday
          label="First payment date"
          value={form.firstDate}
          onChange={(firstDate) => change({ firstDate })}
        />
      </FieldRow>
      {!isSeveral && amount > 0 && count > 0 && (
        <Text style={styles.strong}>
          {keepFactsTogether(`Plan total: ${formatMoneyWhole(amount * count)} (installment × count)`)}
        </Text>
      )}
      <BalanceAfterSelection
        available={funds}
        label={isSeveral ? 'Total plan amount' : 'Plan amount'}
        amount={proposed}
      />
      <View style={styles.row}>
        <ActionButton
          label={isSeveral ? `Save ${selection.size} payment plans` : 'Save payment plan'}
          disabled={!canStartPlanAction(state) || selection.size === 0}
          onPress={() => void createPlan(viewModel, host)}
        />
      </View>
    </View>
  );
}

function whichOrders({ selection, orders }: OrderPlansState): string {
  if (selection.size > 1) {
    const { outstanding } = calculateSelectionTotals(orders, selection);
    return `${selection.size} orders selected — total unpaid ${formatMoneyWhole(outstanding)}. Same installment settings apply to all.`;
  }
  const only = orders.find((order) => selection.has(readStockOrderId(order)));
  return only ? formatSupplierOrderPayLabel(only) : 'Tap Select for plan on an unpaid order above.';
}
