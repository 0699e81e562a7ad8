import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { formatWholeAmountTyping } from '@/core/money/amountTyping';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { buildPaymentStyles } from '@/finance/payments/paymentStyles';
import { formatPlanDate } from '@/records/planDate';
import { keepFactsTogether } from '@/resource-list/frame/keepFactsTogether';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { AmountFieldWithCalculator } from '@/ui/inputs/AmountFieldWithCalculator';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormTextField } from '@/ui/inputs/FormTextField';

import { PlanSupplierPicker, PlanTruckPicker, type SharedExpensePlanProps } from './ExpensePlanPickers';
import type { MonthlyExpenseInstallmentPlan } from './expensePlan';
import type { ExpensePlanEdit } from './expensePlansStore';

interface ExpensePlanCardProps extends SharedExpensePlanProps {
  readonly plan: MonthlyExpenseInstallmentPlan;
  readonly canMutate: boolean;
}

export function ExpensePlanCard({ canMutate, ...card }: ExpensePlanCardProps) {
  const styles = useStyles(buildPaymentStyles);
  const { viewModel, plan, token } = card;
  const { edit, isBusy } = useStore(viewModel.store);
  if (edit?.planId === plan.id) return <EditForm {...card} edit={edit} />;
  return (
    <View role="group" aria-label={`${plan.name}, ${plan.truck}`} style={[styles.box, styles.compact]}>
      <Text style={styles.strong}>{plan.name}</Text>
      <Text style={styles.text}>{`${plan.truck || 'Truck'} · ${plan.supplier || 'No supplier'}`}</Text>
      <Text style={styles.text}>
        {keepFactsTogether(`Posted ${plan.postedMonths}/${plan.months} · ${formatMoneyWhole(plan.postedAmount)}`)}
      </Text>
      <Text style={styles.warning}>
        {keepFactsTogether(`Remaining: ${plan.remainingMonths} months · ${formatMoneyWhole(plan.remainingAmount)}`)}
      </Text>
      <Text style={styles.text}>{`Next post: ${formatPlanDate(plan.nextPostDate)}`}</Text>
      {canMutate && (
        <View style={styles.row}>
          <ActionButton label="Edit plan" tone="plain" onPress={() => viewModel.startEdit(plan)} />
          <ActionButton
            label="Cancel plan"
            tone="danger"
            disabled={isBusy}
            onPress={() => void viewModel.cancelPlan(token, plan)}
          />
        </View>
      )}
    </View>
  );
}

interface EditFormProps extends SharedExpensePlanProps {
  readonly plan: MonthlyExpenseInstallmentPlan;
  readonly edit: ExpensePlanEdit;
}

function EditForm({ viewModel, token, plan, edit, truckOptions, supplierOptions, onPosted }: EditFormProps) {
  const styles = useStyles(buildPaymentStyles);
  const isBusy = useStore(viewModel.store, (state) => state.isBusy);
  const change = (changed: Partial<ExpensePlanEdit>) => viewModel.store.setState({ edit: { ...edit, ...changed } });
  return (
    <View role="group" aria-label="Edit plan" style={styles.box}>
      <Text role="heading" style={styles.title}>
        Edit plan / Hariri mpango
      </Text>
      <PlanTruckPicker options={truckOptions} value={edit.truck} onChange={(truck) => change({ truck })} />
      <PlanSupplierPicker
        token={token}
        options={supplierOptions}
        value={edit.supplier}
        onChange={(supplier) => change({ supplier })}
      />
      <FormTextField
        label="Expense name * / Jina la gharama"
        value={edit.name}
        onChangeText={(name) => change({ name })}
      />
      <AmountFieldWithCalculator
        label="Monthly amount (TZS) * / Kiasi kwa mwezi"
        value={edit.amount}
        onChangeText={(text) => change({ amount: formatWholeAmountTyping(text) })}
      />
      <FormTextField
        label={`Total months * / Idadi ya miezi (min ${plan.postedMonths} posted)`}
        number="whole"
        value={edit.months}
        onChangeText={(months) => change({ months })}
      />
      <DatePickField
        label="Next post date * / Tarehe ya malipo ijayo"
        value={edit.nextPostDate}
        onChange={(nextPostDate) => change({ nextPostDate })}
      />
      <FormTextField
        label="Description (optional) / Maelezo"
        value={edit.description}
        onChangeText={(description) => change({ description })}
      />
      <View style={styles.row}>
        <ActionButton
          label="Save changes"
          accessibilityLabel={isBusy ? 'Saving…' : undefined}
          busy={isBusy}
          onPress={() => void viewModel.saveEdit(token, plan, onPosted)}
        />
        <ActionButton
          label="Cancel"
          tone="plain"
          disabled={isBusy}
          onPress={() => viewModel.store.setState({ edit: null })}
        />
      </View>
    </View>
  );
}
