/*
 * Renders the orders of one supplier, grouped by registration name, with controls to filter,
 * select, pay and export them. The orders, scope, filter and selection live in the list's shared
 * state, not in the components, so the filter, the tools and the group cards work on the same
 * data. Changes go through the functions of supplierOrders, and the components render again from
 * what those write. Paying always starts from the shared selection, so a group has to be selected
 * before its payment window opens.
 */
import { useEffect } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { formatMoneyWhole, formatWhole } from '@/core/money/moneyText';
import { useAutoLoad } from '@/core/server-calls/useAutoLoad';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { orderRegistrationNameOptions } from '@/finance/orders/form/stockOrderOptions';
import { BalanceAfterSelection } from '@/finance/orders/plans/BalanceAfterSelection';
import { buildPlanStyles } from '@/finance/orders/plans/buildPlanStyles';
import { useSupplierSelectedBalance } from '@/finance/payments/supplier-funds/useSupplierSelectedBalance';
import { groupOrdersByRegistrationName, sumVerifiedOutstandingDebtTzs } from '@/records/orders/stockOrders';
import { pickAuthorisedSupplierName, readSupplierId } from '@/records/suppliers/supplierNames';
import type { ReloadHandler } from '@/resource-list/contract/cardHeader';
import type { Row } from '@/resource-list/contract/row';
import { loadReferenceLists, readReferenceList } from '@/resource-list/engine/referenceLists';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { SmallButton } from '@/resource-list/frame/CardButton';
import { FoldedHelp } from '@/resource-list/frame/FoldedHelp';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import { FORM_TYPEAHEAD_PROPS } from '@/ui/typeahead/types';

import {
  exportPaidVoucher,
  exportSupplierOrders,
  orderExportSlice,
  type SupplierOrderExportOptions,
} from './exportSupplierOrders';
import { ORDER_EXPORT_BUTTONS, OrderGroupCard } from './OrderGroupCard';
import { openSupplierOrdersPay } from './payOrders';
import {
  changeSupplierOrders,
  getSupplierOrders,
  loadSupplierOrders,
  selectedSupplierOrders,
  selectSupplierOrderScope,
  selectSupplierOrders,
  selectUnpaidSupplierOrders,
  visibleSupplierOrders,
} from './supplierOrders';

const HELP =
  'Maagizo yamepangwa kwa jina la usajili kama yalivyoandikwa. Chagua jina, kisha lipa jina hilo. Gharama iliyounganishwa inalipwa moja kwa moja. / Orders are grouped by registration name exactly as written. Pay one registration name at a time. Linked expenses are marked paid automatically. Oldest orders are paid first if the balance is not enough.';
/**
 * Information only. The pay button depends on whether something is selected, not on the balance,
 * so a shortage never blocks it.
 */
const TOO_LITTLE =
  'Supplier funds are not enough for this selection. Pay selected still opens. Use Cash/Bank or Selcom on the next screen; the supplier-funds channel is the only one blocked.';
/**
 * The values are the scopes of the shared state. "as const" keeps them as literal types, so that a
 * chosen value fits selectSupplierOrderScope.
 */
const SCOPES = [
  { value: 'unpaid', label: 'Unpaid orders' },
  { value: 'paid', label: 'Paid orders' },
  { value: 'all', label: 'All orders' },
] as const;
/**
 * Used when orders are loaded but the filter or the scope hides them all. It is looked up by
 * scope, so a new scope needs a text here too.
 */
const NONE_SHOWN = {
  unpaid: 'No unpaid orders in this view. Switch to Paid orders or All orders to see the rest.',
  paid: 'No paid orders in this view.',
  all: 'No orders match this registration name.',
};

interface SupplierOrdersTabProps {
  readonly supplier: Row;
  /** Reloads what a payment changes besides the orders. */
  readonly reload: ReloadHandler;
}

/**
 * Control runs from the chips and buttons to the shared state and back through the hooks below.
 * Nothing is kept in local state, so the scope, filter and selection do not depend on this
 * component staying mounted.
 */
export function SupplierOrdersTab({ supplier, reload }: SupplierOrdersTabProps) {
  const list = useOpenList();
  const styles = useStyles(buildPlanStyles);
  const supplierId = readSupplierId(supplier);
  const supplierName = pickAuthorisedSupplierName(supplier);
  const state = useListState((open) => getSupplierOrders(open, supplierId));
  // Does not look at the registration filter. If three orders are selected and the filter then
  // hides them, the pay button still shows (3) and pays those three.
  const selected = useListState((open) => selectedSupplierOrders(open, supplierId));
  const token = useListState((open) => open.getSetup().session.token);
  // One flag for the whole list, so an export started from one group card also disables the export
  // buttons of the others and of the toolbar.
  const { isExporting } = useListState((open) => open.read(orderExportSlice));
  const { balance, refresh } = useSupplierSelectedBalance(token, supplierId, supplierName);
  const { orders, isLoading, isLoaded, error, scope, hasMore, total } = state;
  // Filtered on every render from the loaded orders. Changing the registration name therefore
  // needs no request, but it can only find orders that have been loaded.
  const shown = visibleSupplierOrders(state);
  const sum = sumVerifiedOutstandingDebtTzs(selected);
  // Null stands for a balance that is not known yet. Falling back to 0 would look like an empty
  // account.
  const available = balance?.tzs.available ?? null;

  // Asks for the first page, which replaces whatever was loaded. A list that had grown to three
  // pages goes back to one.
  useAutoLoad(['/stock-orders/suppliers'], () => void loadSupplierOrders(list, supplierId, 'first'), supplierId);
  // Supplies the suggestions of RegistrationFilter. It is not forced, unlike the bank accounts in
  // the payment window, whose balances change with each payment.
  useEffect(() => void loadReferenceLists(list, ['registrationNames']), [list]);

  // What openSupplierOrdersPay needs to finish a payment. The orders are missing from this reload
  // because openSupplierOrdersPay loads them itself.
  const payment = {
    supplier,
    async reload() {
      // The balance belongs to this component's hook, so the caller's reload is not relied on to
      // renew it. It comes first so that it need not wait for the rest.
      refresh();
      await reload();
    },
  };
  // Adds the supplier to the choice of a button. A group card also passes its registration name,
  // while the toolbar leaves it out and exports every name the filter lets through.
  const exportAs = (choice: Pick<SupplierOrderExportOptions, 'format' | 'unpaidOnly' | 'registrationName'>) =>
    void exportSupplierOrders(list, { supplierId, supplierName, ...choice });
  const pay = (wanted: readonly Row[]) => {
    // Must come before the window opens, because openSupplierOrdersPay reads the selection and
    // takes no orders as an argument. It replaces an earlier selection and drops orders that are
    // not payable.
    selectSupplierOrders(list, wanted);
    openSupplierOrdersPay(list, payment);
  };
  // "Load more" takes the larger of the total and the loaded count, so a total of 40 with 50
  // orders loaded reads "50 of 50" and not "50 of 40". The loading text appears only before the
  // first answer; later reloads keep the cards in view.
  return (
    <View style={styles.panel}>
      <FoldedHelp text={HELP}>
        <FilterChips
          label="Orders"
          wraps
          choices={SCOPES}
          chosen={scope}
          onChoose={(next) => selectSupplierOrderScope(list, supplierId, next)}
        />
      </FoldedHelp>
      <View style={styles.card}>
        <RegistrationFilter supplierId={supplierId} />
        <OrderTools supplierId={supplierId} isExporting={isExporting} exportAs={exportAs} />
        {selected.length > 0 && (
          <BalanceAfterSelection available={available} label="Selected to pay" amount={sum} shortText={TOO_LITTLE} />
        )}
        <View style={styles.row}>
          <ActionButton
            label={
              selected.length > 0
                ? `Pay selected orders (${selected.length}) · ${formatMoneyWhole(sum)}`
                : 'Pay selected orders'
            }
            disabled={selected.length === 0}
            onPress={() => openSupplierOrdersPay(list, payment)}
          />
        </View>
      </View>
      <ReadFailure message={error} onRetry={() => loadSupplierOrders(list, supplierId, 'first')} />
      {!isLoaded && isLoading && <Text style={styles.hint}>Loading orders…</Text>}
      {isLoaded && shown.length === 0 && (
        <Text style={styles.hint}>
          {orders.length > 0
            ? NONE_SHOWN[scope]
            : scope === 'unpaid'
              ? 'No unpaid orders for this supplier.'
              : 'No orders for this supplier.'}
        </Text>
      )}
      {groupOrdersByRegistrationName(shown).map((group) => (
        <OrderGroupCard
          key={group.name}
          group={group}
          isExporting={isExporting}
          onPay={() => pay(group.orders)}
          onExport={(format, unpaidOnly) => exportAs({ format, unpaidOnly, registrationName: group.name })}
        />
      ))}
      {hasMore && (
        <View style={styles.row}>
          <ActionButton
            label={
              isLoading
                ? 'Loading more…'
                : `Load more (${formatWhole(orders.length)} of ${formatWhole(Math.max(total, orders.length))})`
            }
            tone="plain"
            disabled={isLoading}
            onPress={() => void loadSupplierOrders(list, supplierId, 'next')}
          />
        </View>
      )}
      {isLoaded && (
        <View style={styles.row}>
          <SmallButton
            label={isExporting ? 'Exporting…' : 'Export voucher for paid orders'}
            disabled={isExporting || isLoading || !token}
            onPress={() => void exportPaidVoucher(list, supplierId)}
          />
        </View>
      )}
    </View>
  );
}

/**
 * Lets the user type or pick a registration name. Both ways write the shared filter, which the
 * cards, "Select all unpaid" and the exports then follow.
 */
function RegistrationFilter({ supplierId }: { readonly supplierId: string }) {
  const list = useOpenList();
  const { query } = useListState((open) => getSupplierOrders(open, supplierId).registration);
  const names = useListState((open) => readReferenceList(open, 'registrationNames').rows);
  // Id and query are always replaced together. Typing clears the id, since otherwise the id of an
  // earlier pick would stay in force under the new text. Picking stores the id as a string and the
  // label as the query.
  const choose = (registration: { id: string; query: string }) =>
    changeSupplierOrders(list, supplierId, { registration });
  return (
    <View style={layout.filter}>
      <TypeaheadSelect
        {...FORM_TYPEAHEAD_PROPS}
        showInitialOnFocus
        maxVisible={25}
        label="Registration name"
        placeholder="For example Neema Mushi"
        hint="Chagua jina la usajili — si namba ya lori. / Pick registration name, not truck plate."
        value={query}
        options={orderRegistrationNameOptions(names)}
        onChangeText={(text) => choose({ id: '', query: text })}
        onSelect={({ id, label }) => choose({ id: String(id), query: label })}
      />
    </View>
  );
}

/**
 * The choice has no registration name, because these buttons work on the chosen filter and not on
 * a single group.
 */
interface OrderToolsProps {
  readonly supplierId: string;
  readonly isExporting: boolean;
  exportAs(choice: Pick<SupplierOrderExportOptions, 'format' | 'unpaidOnly'>): void;
}

/**
 * Buttons that act on the whole filtered list. Clearing the selection empties it for every
 * supplier, as there is one selection per list.
 */
function OrderTools({ supplierId, isExporting, exportAs }: OrderToolsProps) {
  const list = useOpenList();
  const styles = useStyles(buildPlanStyles);
  const { registration, isLoading, orders } = useListState((open) => getSupplierOrders(open, supplierId));
  // A picked id counts at once, typed text only if something is left after trimming. With an empty
  // id, a query of two spaces gives '' and counts as no filter.
  const isFiltered = (registration.id || registration.query.trim()) !== '';
  // Tests the loaded orders, not the filtered ones. If the filter matches none of them, the button
  // stays enabled and the export answers with "Nothing to export".
  const noFile = isExporting || isLoading || orders.length === 0;
  return (
    <View style={styles.row}>
      <SmallButton
        label={isFiltered ? 'Select all unpaid (filtered)' : 'Select all unpaid orders'}
        disabled={isLoading}
        onPress={() => void selectUnpaidSupplierOrders(list, supplierId)}
      />
      <SmallButton label="Clear selection" onPress={() => selectSupplierOrders(list, [])} />
      {isFiltered && (
        <SmallButton
          label="Clear reg. filter"
          onPress={() => changeSupplierOrders(list, supplierId, { registration: { id: '', query: '' } })}
        />
      )}
      {ORDER_EXPORT_BUTTONS.map(({ label, ...choice }) => (
        <SmallButton
          key={label}
          label={isExporting ? 'Exporting…' : label}
          disabled={noFile}
          onPress={() => exportAs(choice)}
        />
      ))}
    </View>
  );
}

const layout = StyleSheet.create({ filter: { maxWidth: 480, gap: PREMIUM_SPACE.xs } });
