import { Text, View } from 'react-native';

import type { JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { debtAgeBucketLabel, formatDaysWaitingLabel, readOrderDebtAgeDays } from '@/records/orders/orderAges';
import {
  formatSupplierOrderPayLabel,
  readOrderRegistrationName,
  readOrderSortDate,
  readOrderUnpaidTzs,
  readStockOrderId,
} from '@/records/orders/stockOrders';
import { formatPlanDate } from '@/records/planDate';
import { SmallButton } from '@/resource-list/frame/CardButton';
import { keepFactsTogether } from '@/resource-list/frame/keepFactsTogether';
import { buildPlanStyles } from './buildPlanStyles';
import { useOrderPlansContext } from './OrderPlansContext';
import { waitingBadgeStyle } from './orderPlan';
import { getProposedPayment } from './orderSelection';
import { toggleOrderToPay } from './selectOrdersToPay';
import { WaitingBadge } from './WaitingBadge';

interface UnpaidOrderRowProps {
  readonly order: JsonRecord;
  /** True if the order already has an active payment plan. */
  readonly isPlanned: boolean;
}

export function UnpaidOrderRow({ order, isPlanned }: UnpaidOrderRowProps) {
  const styles = useStyles(buildPlanStyles);
  const { state, viewModel, today } = useOrderPlansContext();
  const id = readStockOrderId(order);
  const isSelected = state.selection.has(id);
  const age = readOrderDebtAgeDays(order, today);
  const outstanding = readOrderUnpaidTzs(order);
  const proposed = getProposedPayment(order, state.selection);
  const date = readOrderSortDate(order);
  const tier = age === null ? 'urgent' : waitingBadgeStyle(age);
  const label = debtAgeBucketLabel(age);
  return (
    <View style={[styles.card, tier !== 'normal' && styles.waits, isSelected && styles.selected]}>
      <View style={styles.split}>
        <View style={styles.facts}>
          <Text style={styles.strong}>{formatSupplierOrderPayLabel(order)}</Text>
          <Text style={styles.hint}>
            {`Registration Name: ${readOrderRegistrationName(order) || '—'}${date && ` · Order date: ${formatPlanDate(date)}`}`}
          </Text>
        </View>
        <View style={styles.figures}>
          <Text style={styles.text}>
            Outstanding balance <Text style={styles.strong}>{formatMoneyWhole(outstanding)}</Text>
          </Text>
          {isSelected && (
            <Text style={styles.hint}>
              {keepFactsTogether(
                `Proposed payment ${formatMoneyWhole(proposed)}${proposed < outstanding ? ' (partial — installment plan)' : ''}`,
              )}
            </Text>
          )}
        </View>
        <View style={styles.badges}>
          <WaitingBadge label={age === null ? label : `${label} · ${formatDaysWaitingLabel(age)}`} tier={tier} />
          {isPlanned && <WaitingBadge label="Plan active" tier="normal" />}
          {isSelected && <WaitingBadge label="Selected for plan" tier="normal" />}
        </View>
        {isPlanned && <Text style={styles.hint}>Pay this order in step 5 below.</Text>}
        {!isPlanned && id !== '' && (
          <SmallButton
            label={isSelected ? 'Unselect for plan' : 'Select for plan'}
            aria-label={isSelected ? 'Unselect order for plan' : 'Select order for plan'}
            disabled={state.isPosting}
            onPress={() => toggleOrderToPay(viewModel, order)}
          />
        )}
      </View>
    </View>
  );
}
