import { useState } from 'react';
import { Text, View } from 'react-native';

import type { JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { readStockOrderId, sumVerifiedOutstandingDebtTzs } from '@/records/orders/stockOrders';
import { keepFactsTogether } from '@/resource-list/frame/keepFactsTogether';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';

import { BalanceAfterSelection } from './BalanceAfterSelection';
import { buildPlanStyles } from './buildPlanStyles';
import { useOrderPlansContext } from './OrderPlansContext';
import { OrdersError } from './OrdersError';
import { canStartPlanAction, getPlannedOrderIds } from './orderPlansState';
import {
  calculateSelectionTotals,
  filterOrdersByRegistration,
  registrationNames,
  sortPayableOrdersOldestFirst,
} from './orderSelection';
import { paySelectedOrdersNow } from './payOrders';
import { clearOrderSelection, selectAllUnplannedOrders } from './selectOrdersToPay';
import { UnpaidOrderRow } from './UnpaidOrderRow';

/** With more rows, the screen would react slowly to each press. */
const ROWS_AT_ONCE = 100;

export function UnpaidOrdersStep() {
  const styles = useStyles(buildPlanStyles);
  const { state, viewModel } = useOrderPlansContext();
  const { orders, ordersTotal, registration, isLoadingOrders, ordersError } = state;
  const payable = sortPayableOrdersOldestFirst(orders);
  const filtered = filterOrdersByRegistration(payable, registration);
  const outstanding = sumVerifiedOutstandingDebtTzs(payable);
  const total = ordersTotal || payable.length;
  const count = registration.text.trim() ? `${filtered.length} of ${total}` : total;
  const heading = state.foundWith === null ? '' : ` (${count})`;
  const owed = outstanding > 0 ? ` · ${formatMoneyWhole(outstanding)}` : '';
  const empty = emptyText(isLoadingOrders, payable.length, filtered.length);
  return (
    <View role="group" aria-label="Unpaid orders" style={styles.step}>
      <Text role="heading" style={styles.title}>
        {`3. Unpaid orders — oldest first${isLoadingOrders ? ' …' : ''}${heading}${owed}`}
      </Text>
      <Text style={styles.hint}>
        Days waiting for payment — start with the oldest. Add or remove orders before confirming; totals and remaining
        budget update immediately.
      </Text>
      <TypeaheadSelect
        label="Registration name"
        value={registration.text}
        options={registrationNames(payable).map((name) => ({ id: name, label: name }))}
        onChangeText={(text) => viewModel.searchRegistration({ text, isExact: false })}
        onSelect={({ label }) => viewModel.searchRegistration({ text: label, isExact: true })}
        placeholder="Registration name — as written"
        hint="Pick the registration name exactly as written."
        maxVisible={30}
        showInitialOnFocus
        showLoadingWhenEmpty={false}
        nativePresentation="inline"
      />
      {registration.text !== '' && (
        <View style={styles.row}>
          <ActionButton
            label="Clear registration name"
            tone="quiet"
            onPress={() => viewModel.searchRegistration({ text: '', isExact: false })}
          />
        </View>
      )}
      <OrdersError />
      {empty && !ordersError && <Text style={styles.text}>{empty}</Text>}
      {filtered.length > 0 && <Orders filtered={filtered} />}
    </View>
  );
}

function emptyText(isLoading: boolean, payable: number, filtered: number): string | null {
  if (payable === 0) {
    return isLoading ? 'Loading unpaid orders…' : 'No outstanding orders to pay. Proposed payment: TZS 0.';
  }
  return filtered === 0 ? 'No unpaid orders for this registration name.' : null;
}

function Orders({ filtered }: { readonly filtered: readonly JsonRecord[] }) {
  const styles = useStyles(buildPlanStyles);
  const { state, viewModel } = useOrderPlansContext();
  const { registration, orders, ordersTotal, hasMoreOrders, isLoadingOrders, isPosting } = state;
  const [shown, setShown] = useState(ROWS_AT_ONCE);
  const planned = getPlannedOrderIds(state);
  return (
    <>
      <View style={styles.row}>
        <ActionButton
          label={registration.text.trim() ? 'Select unpaid in this name' : 'Select all for plan'}
          tone="plain"
          disabled={isPosting}
          onPress={() => selectAllUnplannedOrders(viewModel)}
        />
        <ActionButton
          label="Clear selection"
          tone="quiet"
          disabled={isPosting}
          onPress={() => clearOrderSelection(viewModel)}
        />
      </View>
      <Selected />
      {filtered.slice(0, shown).map((order, index) => {
        const id = readStockOrderId(order);
        return <UnpaidOrderRow key={id || index} order={order} isPlanned={planned.has(id)} />;
      })}
      {filtered.length > shown && (
        <ActionButton
          label={`Show more orders (${shown} of ${filtered.length})`}
          tone="plain"
          onPress={() => setShown(shown + ROWS_AT_ONCE)}
        />
      )}
      {hasMoreOrders && (
        <ActionButton
          label={isLoadingOrders ? 'Loading more…' : `Load more unpaid orders (${orders.length} of ${ordersTotal})`}
          tone="plain"
          disabled={isLoadingOrders}
          onPress={() => void viewModel.loadOrders('next')}
        />
      )}
    </>
  );
}

function Selected() {
  const styles = useStyles(buildPlanStyles);
  const { state, viewModel, host } = useOrderPlansContext();
  const { selection, orders, funds, isPosting } = state;
  if (selection.size === 0) return null;
  const { outstanding, proposed } = calculateSelectionTotals(orders, selection);
  const count = `${selection.size} ${selection.size === 1 ? 'order' : 'orders'} selected`;
  return (
    <View style={styles.step}>
      <Text style={styles.strong}>
        {keepFactsTogether(
          `${count} · Outstanding: ${formatMoneyWhole(outstanding)} · Proposed: ${formatMoneyWhole(proposed)}`,
        )}
      </Text>
      <BalanceAfterSelection available={funds} label="Proposed payment" amount={proposed} />
      <View style={styles.row}>
        <ActionButton
          label={isPosting ? 'Paying…' : `Pay selected (${selection.size}) · ${formatMoneyWhole(outstanding)}`}
          disabled={!canStartPlanAction(state)}
          onPress={() => void paySelectedOrdersNow(viewModel, host)}
        />
      </View>
    </View>
  );
}
