import { Text, View } from 'react-native';

import { formatWholeAmountTyping } from '@/core/money/amountTyping';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { sumVerifiedOutstandingDebtTzs } from '@/records/orders/stockOrders';
import { keepFactsTogether } from '@/resource-list/frame/keepFactsTogether';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { AmountFieldWithCalculator } from '@/ui/inputs/AmountFieldWithCalculator';
import { buildPlanStyles } from './buildPlanStyles';
import { useOrderPlansContext } from './OrderPlansContext';
import { NO_PROPOSAL_NOTES } from './orderPlansState';
import { calculateSelectionTotals, parseBudget } from './orderSelection';
import { selectOrdersWithinBudget } from './selectOrdersToPay';

const MODES = [
  {
    id: 'manual',
    label: 'Manual Selection',
    help: 'Select orders yourself. Oldest outstanding first is recommended.',
    build: '',
  },
  {
    id: 'by_registration',
    label: 'Select by Registration Name',
    help: 'Choose a Registration Name and TZS budget. Open orders for that name are packed oldest first within the budget.',
    build: 'Build plan for Registration Name',
  },
  {
    id: 'suggest',
    label: 'Suggest a Payment Plan',
    help: 'Enter a TZS budget. HARBO suggests Registration Names and orders, prioritizing older outstanding balances.',
    build: 'Suggest payment plan',
  },
] as const;

/** The user selects orders by hand, or lets the app fill a budget. */
export function PlanModeStep() {
  const styles = useStyles(buildPlanStyles);
  const { state, viewModel } = useOrderPlansContext();
  const { mode } = state;
  const chosen = MODES.find(({ id }) => id === mode);
  return (
    <View role="group" aria-label="Payment plan mode" style={styles.step}>
      <Text role="heading" style={styles.title}>
        2. Payment plan mode
      </Text>
      <View style={styles.row}>
        {MODES.map(({ id, label }) => (
          <ChoiceChip
            key={id}
            label={label}
            selected={id === mode}
            onPress={() => viewModel.store.setState({ mode: id, ...NO_PROPOSAL_NOTES })}
          />
        ))}
      </View>
      <Text style={styles.hint}>{chosen?.help}</Text>
      {chosen?.build && <Budget buildLabel={chosen.build} />}
    </View>
  );
}

function Budget({ buildLabel }: { readonly buildLabel: string }) {
  const styles = useStyles(buildPlanStyles);
  const { state, viewModel } = useOrderPlansContext();
  const { budget, orders, selection, priorityNote, unusedBudget, suggestions, isPosting, isLoadingOrders } = state;
  const isSelected = selection.size > 0;
  const amount = parseBudget(budget);
  const left = Math.max(0, amount - calculateSelectionTotals(orders, selection).proposed);
  return (
    <>
      <AmountFieldWithCalculator
        label="Budget (TZS)"
        placeholder="e.g. 5000000"
        value={budget}
        onChangeText={(text) => viewModel.store.setState({ budget: formatWholeAmountTyping(text) })}
      />
      <View style={styles.row}>
        <ActionButton
          label={sumVerifiedOutstandingDebtTzs(orders) > 0 ? buildLabel : 'No outstanding orders to pay'}
          tone="plain"
          disabled={isPosting || isLoadingOrders}
          onPress={() => selectOrdersWithinBudget(viewModel)}
        />
      </View>
      {priorityNote !== '' && <Text style={styles.text}>{priorityNote}</Text>}
      {isSelected && unusedBudget !== null && (
        <Text style={styles.text}>{keepFactsTogether(`Unused budget: ${formatMoneyWhole(unusedBudget)}`)}</Text>
      )}
      {isSelected && amount > 0 && (
        <Text style={styles.text}>{keepFactsTogether(`Remaining budget after edits: ${formatMoneyWhole(left)}`)}</Text>
      )}
      {suggestions.length > 0 && (
        <View style={styles.innerBox}>
          <Text style={styles.section}>Proposed by Registration Name (oldest orders first):</Text>
          {suggestions.map(({ name, proposed, orderCount }) => (
            <Text key={name} style={styles.text}>
              {keepFactsTogether(
                `${name}: proposed ${formatMoneyWhole(proposed)} · ${orderCount} order${orderCount === 1 ? '' : 's'}`,
              )}
            </Text>
          ))}
        </View>
      )}
    </>
  );
}
