import type { ReactNode } from 'react';
import { Text, View } from 'react-native';

import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { formatDaysWaitingLabel } from '@/records/orders/orderAges';
import { formatPlanDate } from '@/records/planDate';
import { keepFactsTogether } from '@/resource-list/frame/keepFactsTogether';
import { ActionButton } from '@/ui/buttons/ActionButton';

import { BalanceAfterSelection } from './BalanceAfterSelection';
import { buildPlanStyles } from './buildPlanStyles';
import { useOrderPlansContext } from './OrderPlansContext';
import {
  type OrderPaymentPlan,
  payableInstallmentAmount,
  planIsDue,
  sortPlansByWaitingDays,
  waitingBadgeStyle,
} from './orderPlan';
import { canStartPlanAction, selectedDuePlans } from './orderPlansState';
import { PlansError } from './PlansError';
import {
  cancelPlan,
  payAllDueForSupplier,
  payPlanInstallment,
  paySelectedPlanInstallments,
  selectDuePlans,
  togglePlanToPay,
} from './payInstallments';
import { WaitingBadge } from './WaitingBadge';

interface PlansStepProps {
  readonly plans: readonly OrderPaymentPlan[];
  readonly filters: ReactNode;
}

export function PlansStep({ plans, filters }: PlansStepProps) {
  const styles = useStyles(buildPlanStyles);
  const { state, canMutate, today } = useOrderPlansContext();
  const { isLoadingPlans, arePlansLoaded } = state;
  const shown = sortPlansByWaitingDays(plans);
  const due = shown.filter((plan) => planIsDue(plan, today));
  return (
    <View role="group" aria-label="Payment plans" style={styles.step}>
      <Text role="heading" style={styles.title}>
        {`5. Payment plans (${shown.length})${isLoadingPlans ? ' …' : ''}`}
      </Text>
      {filters}
      {canMutate && due.length > 0 && <DuePayments shown={shown} dueCount={due.length} />}
      {isLoadingPlans && !arePlansLoaded && <Text style={styles.text}>Inapakia…</Text>}
      <PlansError />
      {arePlansLoaded && shown.length === 0 && <Text style={styles.text}>Hakuna rekodi</Text>}
      {shown.map((plan) => (
        <OrderPlanCard key={plan.id || plan.orderId} plan={plan} />
      ))}
    </View>
  );
}

interface DuePaymentsProps {
  readonly shown: readonly OrderPaymentPlan[];
  readonly dueCount: number;
}

function DuePayments({ shown, dueCount }: DuePaymentsProps) {
  const styles = useStyles(buildPlanStyles);
  const { state, viewModel, host, today } = useOrderPlansContext();
  const selected = selectedDuePlans(state, today);
  const amount = selected.reduce((sum, plan) => sum + payableInstallmentAmount(plan), 0);
  const disabled = !canStartPlanAction(state);
  return (
    <>
      <BalanceAfterSelection available={state.funds} label="Selected to pay now" amount={amount} />
      <View style={styles.row}>
        <ActionButton
          label={`Select all due (${dueCount})`}
          tone="plain"
          disabled={disabled}
          onPress={() => selectDuePlans(viewModel, shown, today)}
        />
        <ActionButton
          label={`Pay selected (${selected.length})`}
          disabled={disabled || selected.length === 0}
          onPress={() => void paySelectedPlanInstallments(viewModel, host)}
        />
        <ActionButton
          label="Pay all due"
          tone="plain"
          disabled={disabled}
          onPress={() => void payAllDueForSupplier(viewModel, host)}
        />
      </View>
    </>
  );
}

function OrderPlanCard({ plan }: { readonly plan: OrderPaymentPlan }) {
  const styles = useStyles(buildPlanStyles);
  const { canMutate, today } = useOrderPlansContext();
  const { orderUnpaid, planRemaining, payableRemaining, remainingCount, installment } = plan;
  const tier = waitingBadgeStyle(plan.daysWaiting);
  const title = [`#${plan.orderNumber || '—'}`, plan.registrationName, plan.orderType.toUpperCase()].filter(Boolean);
  const total = plan.orderTotal > 0 ? `Order total: ${formatMoneyWhole(plan.orderTotal)} · ` : '';
  const payable =
    payableRemaining < planRemaining && orderUnpaid > 0
      ? ` · Payable via plan: ${formatMoneyWhole(payableRemaining)}`
      : '';
  return (
    <View
      role="group"
      aria-label={`Plan of order ${plan.orderNumber}`}
      style={[styles.card, tier !== 'normal' && styles.waits]}
    >
      <View style={styles.row}>
        <WaitingBadge label={formatDaysWaitingLabel(plan.daysWaiting)} tier={tier} />
        <WaitingBadge label={plan.status.toUpperCase()} tier="normal" />
      </View>
      <View style={styles.split}>
        <View style={styles.facts}>
          <Text style={styles.strong}>{title.join(' · ')}</Text>
          {plan.referenceDate !== '' && (
            <Text style={styles.hint}>{`Expense date / Tarehe ya gharama: ${formatPlanDate(plan.referenceDate)}`}</Text>
          )}
          <Text style={styles.text}>
            {keepFactsTogether(
              `Installment: ${formatMoneyWhole(installment)} × ${plan.count} · Paid ${plan.paidCount}/${plan.count}`,
            )}
          </Text>
          <Text style={styles.text}>
            {`Next payment: ${formatPlanDate(plan.nextPaymentDate)}${planIsDue(plan, today) ? ' (due)' : ''}`}
          </Text>
        </View>
        <View style={styles.facts}>
          <Text style={styles.strong}>
            {keepFactsTogether(`Plan total: ${formatMoneyWhole(plan.totalCommitment)}`)}
          </Text>
          <Text style={styles.text}>
            {keepFactsTogether(
              `Paid on plan: ${formatMoneyWhole(plan.paidAmount)} · Plan remaining: ${formatMoneyWhole(planRemaining)}`,
            )}
          </Text>
          <Text style={styles.hint}>
            {keepFactsTogether(`${total}Order unpaid: ${formatMoneyWhole(orderUnpaid)}${payable}`)}
          </Text>
          {installment > 0 && remainingCount > 0 && (
            <Text style={styles.hint}>
              {keepFactsTogether(`Next installment: ${formatMoneyWhole(installment)} (${remainingCount} left)`)}
            </Text>
          )}
        </View>
      </View>
      {canMutate && plan.status === 'active' && remainingCount > 0 && <PlanActions plan={plan} />}
    </View>
  );
}

function PlanActions({ plan }: { readonly plan: OrderPaymentPlan }) {
  const styles = useStyles(buildPlanStyles);
  const { state, viewModel, host, today } = useOrderPlansContext();
  const disabled = !canStartPlanAction(state);
  return (
    <View style={styles.row}>
      {planIsDue(plan, today) && plan.id !== '' && (
        <ActionButton
          label={state.planIdsToPay.has(plan.id) ? 'Unselect for pay' : 'Select for pay'}
          tone="plain"
          onPress={() => togglePlanToPay(viewModel, plan.id)}
        />
      )}
      <ActionButton
        label="Pay installment"
        disabled={disabled}
        onPress={() => void payPlanInstallment(viewModel, host, plan)}
      />
      <ActionButton
        label="Cancel"
        accessibilityLabel="Cancel plan"
        tone="danger"
        disabled={disabled}
        onPress={() => void cancelPlan(viewModel, host, plan)}
      />
    </View>
  );
}
