import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useUnconfirmedSubmissions } from '@/core/http/useUnconfirmedSubmissions';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { useAutoReloadLifecycle } from '@/core/server-calls/useAutoLoad';
import { useStyles } from '@/core/theme/useStyles';
import { todayDarIsoDate } from '@/records/orders/orderAges';
import { readStockOrderId, sumVerifiedOutstandingDebtTzs } from '@/records/orders/stockOrders';
import { keepFactsTogether } from '@/resource-list/frame/keepFactsTogether';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { FieldError } from '@/ui/inputs/FieldError';
import { webPressBubbleStopViewProps } from '@/ui/inputs/pressBubble';
import { OpenSubmissions } from '@/ui/submissions/OpenSubmissions';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import type { TypeaheadOption } from '@/ui/typeahead/types';
import { buildPlanStyles } from './buildPlanStyles';
import { DebtAgeStep } from './DebtAgeStep';
import { OrderPlansContext, useOrderPlansContext } from './OrderPlansContext';
import { filterPlansByStatus, type PlanStatusFilter } from './orderPlan';
import { createOrderPlansViewModel } from './orderPlansViewModel';
import { filterOrdersByRegistration, sortPayableOrdersOldestFirst } from './orderSelection';
import { PlanModeStep } from './PlanModeStep';
import { PlansStep } from './PlansStep';
import { PlansSummary } from './PlansSummary';
import { SavePlanStep } from './SavePlanStep';
import { UnpaidOrdersStep } from './UnpaidOrdersStep';

export interface SupplierFilter {
  readonly id: string;
  readonly query: string;
}

interface OrderPaymentPlansPanelProps {
  readonly token: string | null;
  readonly canMutate: boolean;
  /** If false, the panel is hidden but keeps the user's choices. */
  readonly visible: boolean;
  /** Called after a plan was saved or something was paid. */
  onPosted?(): void;
  readonly supplierOptions: readonly TypeaheadOption[];
  /** Shows plans of every status, and a summary until the user chooses a supplier. */
  readonly moduleMode?: boolean;
  readonly filterSupplierId?: string;
  /** The supplier's name, or the text typed to find it. */
  readonly filterSupplierQuery?: string;
  onFilterSupplierChange?(supplier: SupplierFilter): void;
  readonly statusFilter?: PlanStatusFilter;
  onStatusFilterChange?(status: PlanStatusFilter): void;
  readonly lockSupplierFilter?: boolean;
  readonly initialRegistrationQuery?: string;
}

const STATUSES = [
  { value: 'all', label: 'All' },
  { value: 'active', label: 'Active' },
  { value: 'completed', label: 'Completed' },
  { value: 'cancelled', label: 'Cancelled' },
] as const;

/** Pays a supplier's stock orders from the funds deposited with the supplier. */
export function OrderPaymentPlansPanel({
  token,
  canMutate,
  visible,
  onPosted,
  supplierOptions,
  moduleMode = false,
  filterSupplierId = '',
  filterSupplierQuery = '',
  onFilterSupplierChange,
  statusFilter = 'all',
  onStatusFilterChange,
  lockSupplierFilter = false,
  initialRegistrationQuery = '',
}: OrderPaymentPlansPanelProps) {
  const styles = useStyles(buildPlanStyles);
  const [viewModel] = useState(createOrderPlansViewModel);
  const plans = useStore(viewModel.store, (state) => state.plans);
  const supplierId = filterSupplierId.trim();
  const status = moduleMode ? statusFilter : 'active';

  useEffect(() => {
    if (!visible || !token) return;
    viewModel.open({ token, supplierId, status, registration: initialRegistrationQuery });
    return viewModel.leave;
  }, [viewModel, visible, token, supplierId, status, initialRegistrationQuery]);

  if (!visible) return null;
  const isHome = moduleMode && !lockSupplierFilter;
  const panel = {
    viewModel,
    canMutate,
    today: todayDarIsoDate(),
    host: { supplierName: filterSupplierQuery, onPosted },
  };
  const statusChips = onStatusFilterChange && (
    <FilterChips label="Plan status" choices={STATUSES} chosen={statusFilter} onChoose={onStatusFilterChange} wraps />
  );
  return (
    <OrderPlansContext value={panel}>
      <View {...webPressBubbleStopViewProps()} style={styles.panel}>
        <View style={styles.step}>
          <Text role="heading" style={styles.title}>
            Payment plans
          </Text>
          <Text style={styles.hint}>Choose supplier → pick order → plan payments → pay from supplier balance.</Text>
        </View>
        {onFilterSupplierChange && !lockSupplierFilter && (
          <TypeaheadSelect
            label="1. Choose supplier"
            placeholder="Type supplier name…"
            value={filterSupplierQuery}
            options={supplierOptions}
            onChangeText={(query) => onFilterSupplierChange({ id: '', query })}
            onSelect={({ id, label }) => onFilterSupplierChange({ id: String(id), query: label })}
            maxVisible={25}
            showInitialOnFocus
            nativePresentation="inline"
          />
        )}
        {lockSupplierFilter && filterSupplierQuery !== '' && (
          <Text style={styles.text}>
            Supplier: <Text style={styles.strong}>{filterSupplierQuery}</Text>
          </Text>
        )}
        {moduleMode && statusChips}
        {supplierId === '' && isHome && <PlansSummary status={statusFilter} onChoose={onFilterSupplierChange} />}
        {supplierId !== '' && (
          <>
            <Unread />
            <Unanswered token={token} />
            <WorkingOn supplier={filterSupplierQuery || supplierId} />
            <DebtAgeStep />
            {canMutate && (
              <>
                <PlanModeStep />
                <UnpaidOrdersStep />
                <SavePlanStep />
              </>
            )}
            <PlansStep plans={filterPlansByStatus(plans, status)} filters={statusChips} />
          </>
        )}
      </View>
    </OrderPlansContext>
  );
}

/** Shown after an unconfirmed payment, until everything is reloaded. */
function Unread() {
  const styles = useStyles(buildPlanStyles);
  const { state, viewModel } = useOrderPlansContext();
  if (state.unread.size === 0) return null;
  return (
    <View role="alert" style={styles.innerBox}>
      <FieldError message="We don’t know whether your last payment was recorded. Reload the plans, orders and funds before you pay again." />
      <ActionButton
        label="Reload"
        tone="plain"
        busy={state.isPosting || state.isLoadingOrders || state.isLoadingPlans}
        onPress={() => void viewModel.reload()}
      />
    </View>
  );
}

/** Until these unconfirmed payments are settled, the orders can't be paid in another way. */
function Unanswered({ token }: Pick<OrderPaymentPlansPanelProps, 'token'>) {
  const { state, viewModel } = useOrderPlansContext();
  const ids = [...state.orders.map(readStockOrderId), ...state.plans.map(({ orderId }) => orderId)];
  const open = useUnconfirmedSubmissions(ids.map((id) => `stock-order:${id}` as const));
  return state.isPosting ? null : <OpenSubmissions token={token} open={open} onSettled={viewModel.reload} />;
}

function WorkingOn({ supplier }: { readonly supplier: string }) {
  const styles = useStyles(buildPlanStyles);
  const { state, viewModel, today } = useOrderPlansContext();
  useAutoReloadLifecycle(viewModel.followedFunds);
  const { orders, registration, supplierRollup, funds } = state;
  const debt = sumVerifiedOutstandingDebtTzs(
    filterOrdersByRegistration(sortPayableOrdersOldestFirst(orders), registration),
  );
  const rollup =
    supplierRollup > 0 && supplierRollup !== debt ? ` · supplier rollup ${formatMoneyWhole(supplierRollup)}` : '';
  return (
    <View role="group" aria-label="Working on" style={styles.card}>
      <Text style={styles.strong}>{`Supplier: ${supplier}`}</Text>
      <Text style={styles.text}>{`Registration name: ${registration.text.trim() || 'All names'}`}</Text>
      <Text style={styles.strong}>
        {keepFactsTogether(`Outstanding Debt: ${state.foundWith === null ? '…' : formatMoneyWhole(debt) + rollup}`)}
      </Text>
      {funds !== null && (
        <Text style={styles.strong}>{keepFactsTogether(`Available Supplier Funds: ${formatMoneyWhole(funds)}`)}</Text>
      )}
      <Text style={styles.hint}>
        {`Debt age uses invoice/expense date (then order date) to As of ${today} (Tanzania). This is not days after due date. Records without a date show under “Tarehe haijapatikana”. TZS and USD stay separate. Settled orders are excluded.`}
      </Text>
    </View>
  );
}
