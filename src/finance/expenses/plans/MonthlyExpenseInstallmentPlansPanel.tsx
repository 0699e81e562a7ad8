/*
 * Shows the active installment plans with this month's totals, and lets users with the right to
 * change them start plans or post what is due. Showing the panel with a token starts a load; the
 * render then derives the active list and the month's figures from the plans in the view model's
 * store. The form and the cards get the same view model, so they work on the same state as the
 * panel.
 */
import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { businessDay } from '@/core/time/businessTime';
import { buildPaymentStyles } from '@/finance/payments/paymentStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { ExpensePlanCard } from './ExpensePlanCard';
import { ExpensePlanForm } from './ExpensePlanForm';
import { buildPlanMonthSummary, filterActivePlans, type PlanMonthSummary } from './expensePlan';
import { createExpensePlansViewModel } from './expensePlansViewModel';

interface MonthlyExpenseInstallmentPlansPanelProps {
  readonly token: string | null;
  /**
   * Needed for the form and for the button that posts due installments; viewOnly removes the form
   * but not that button.
   */
  readonly canMutate: boolean;
  /**
   * A hidden panel renders nothing, yet its view model lives on as long as the panel stays
   * mounted, with a half-filled form in it.
   */
  readonly visible: boolean;
  /** Called when expenses may have been posted. */
  onPosted?(): void;
  readonly truckOptions: readonly TypeaheadOption[];
  readonly supplierOptions: readonly TypeaheadOption[];
  /** Hides the form for new plans. */
  readonly viewOnly?: boolean;
}

const VIEW_HELP = 'Hizi ni mipango inayoendelea. Kila mwezi gharama inaingia yenyewe mpaka miezi iishe.';
const HELP =
  'Weka kiasi cha kila mwezi na idadi ya miezi — kila mwezi gharama mpya itaingia kwenye indirect expenses hadi imalizike. / Set monthly amount + months — auto-posts until complete.';

/** Each plan posts a truck's cost every month. */
export function MonthlyExpenseInstallmentPlansPanel({
  token,
  canMutate,
  visible,
  onPosted,
  truckOptions,
  supplierOptions,
  viewOnly = false,
}: MonthlyExpenseInstallmentPlansPanelProps) {
  const styles = useStyles(buildPaymentStyles);
  // The creating function is passed, not called: React runs it for the first render and keeps the
  // result, so later renders use the same store. A new view model on each render would lose the
  // plans and the typed form.
  const [viewModel] = useState(createExpensePlansViewModel);
  const { plans, isLoading, isLoaded, error, isBusy } = useStore(viewModel.store);
  // Loads again whenever the panel is shown or the token changes, so reopening it fetches the
  // plans anew.
  useEffect(() => {
    if (visible && token) void viewModel.load(token);
  }, [viewModel, visible, token]);
  // Has to come after the hooks, since React needs the same hooks in the same order on each
  // render.
  if (!visible || !token) return null;

  const active = filterActivePlans(plans);
  const month = buildPlanMonthSummary(plans, businessDay());
  const host = { viewModel, token, onPosted, truckOptions, supplierOptions };
  // The heading waits for isLoaded before it says that there are no plans. After a failed first
  // read the user sees the error and not a claim that the list is empty.
  return (
    <View style={styles.innerForm}>
      <Text style={styles.hint}>{viewOnly ? VIEW_HELP : HELP}</Text>
      {isLoaded || isLoading ? <MonthBox month={month} isWaiting={!isLoaded} /> : null}
      {canMutate && !viewOnly && <ExpensePlanForm {...host} />}
      <ReadFailure message={error} onRetry={() => viewModel.load(token)} />
      {isLoading && <Text style={styles.hint}>Loading active plans…</Text>}
      {canMutate && active.length > 0 && (
        <View style={styles.row}>
          <ActionButton
            label={`Post due installments now${month.dueCount > 0 ? ` (${month.dueCount})` : ''}`}
            tone={month.dueCount > 0 ? 'primary' : 'plain'}
            busy={isBusy}
            accessibilityLabel={isBusy ? 'Posting…' : undefined}
            onPress={() => void viewModel.runDueInstallments(token, onPosted)}
          />
        </View>
      )}
      {month.dueCount > 0 && (
        <Text style={styles.warning}>
          {`${month.dueCount} plan(s) overdue — auto-post runs daily at 01:10 Dar on the server, or tap above to post now.`}
        </Text>
      )}
      {(active.length > 0 || isLoaded) && (
        <Text role="heading" style={styles.strong}>
          {active.length > 0 ? 'Active installment plans' : 'No active installment plans.'}
        </Text>
      )}
      {active.map((plan) => (
        <ExpensePlanCard key={plan.id} plan={plan} canMutate={canMutate} {...host} />
      ))}
    </View>
  );
}

/**
 * While waiting, the total gives way to a loading text, because the summary of a list not yet read
 * would show zero.
 */
function MonthBox({ month, isWaiting }: { readonly month: PlanMonthSummary; readonly isWaiting: boolean }) {
  const styles = useStyles(buildPaymentStyles);
  const { activeCount, toPostCount, toPostTotal } = month;
  const toPost =
    toPostCount > 0
      ? ` · still to post this month ${formatMoneyWhole(toPostTotal)} (${toPostCount})`
      : ' · this month is already posted';
  return (
    <View style={styles.innerBox}>
      <Text style={styles.hint}>{`Jumla ya mwezi huu · ${month.label}`}</Text>
      <Text style={styles.title}>{isWaiting ? 'Loading…' : formatMoneyWhole(month.total)}</Text>
      {!isWaiting && (
        <Text style={styles.text}>
          {activeCount > 0
            ? `${activeCount} active plan${activeCount === 1 ? '' : 's'}${toPost}`
            : 'No active installment plans.'}
        </Text>
      )}
    </View>
  );
}
