/*
 * Draws one supplier's expenses with search fields, payment chips, and notes for loading, failure
 * and no match. The rows and the filters both live in the open list under the supplier's id, so
 * the components hold no state of their own. Rows pass through the tab, then the search and dates,
 * then the payment status, and end up in a plain or a grouped list. Typing writes the filter first
 * and then loads the remaining pages, so matches can still appear as pages arrive.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { formatMoneyWhole, formatWhole } from '@/core/money/moneyText';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import {
  expenseRowIsFullyPaid,
  expenseRowIsUnpaid,
  filterSupplierExpensesByPayStatus,
  isExpenseOverpaid,
} from '@/records/expenses/expenseAmounts';
import { readExpenseId } from '@/records/expenses/expenseId';
import { groupSupplierExpensesByTruck } from '@/records/expenses/lists/expenseGroups';
import type { ReloadHandler } from '@/resource-list/contract/cardHeader';
import type { Row } from '@/resource-list/contract/row';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { LedgerExpense } from './LedgerExpense';
import { filterSupplierLedgerRows } from './ledgerRows';
import { getSupplierLedger, loadAllSupplierExpenses } from './supplierLedger';
import { changeSupplierPanel, getSupplierPanel } from './supplierPanelSlice';

interface LedgerListProps {
  /**
   * Key of both the ledger and the panel state, so another id switches the rows and the filters
   * together.
   */
  readonly supplierId: string;
  /**
   * Handed on to every expense. The retry after a failed load doesn't use it but loads the ledger
   * directly.
   */
  readonly reload: ReloadHandler;
  /** Shown next to the filter chips. */
  readonly exportButtons?: ReactNode;
  /** Shown for each expense in the "Extra payments" tab. */
  readonly renderExtra?: (expense: Row) => ReactNode;
}

/** The "Extra payments" tab lists only expenses that were paid too much. */
export function LedgerList({ supplierId, reload, exportButtons, renderExtra }: LedgerListProps) {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  // This only reads what is loaded. A supplier without a ledger gives no rows and `isComplete:
  // false`, so the loading note appears rather than "nothing found".
  const { rows, isLoading, isComplete, error } = useListState((open) => getSupplierLedger(open, supplierId));
  const panel = useListState((open) => getSupplierPanel(open, supplierId));
  // Any other tab value is treated like 'all' here.
  const isExtra = panel.tab === 'extra';
  // Kept apart from `shown` because the chips count these rows. Choosing "Unpaid" therefore leaves
  // the numbers on the other chips as they were.
  const found = filterSupplierLedgerRows(isExtra ? rows.filter(isExpenseOverpaid) : rows, panel);
  // The chips are hidden in the extra tab, so the stored payment status must not apply there: it
  // would hide rows with no visible chip to undo it.
  const shown = isExtra ? found : filterSupplierExpensesByPayStatus(found, panel.payStatus);
  // Takes one field at a time; the other keeps its value because the change is merged into the
  // panel. Calling this for every typed letter is cheap: a load that is already running for this
  // user is joined, and a complete ledger that isn't outdated is returned without a request.
  const search = (change: { readonly search: string } | { readonly plate: string }) => {
    changeSupplierPanel(list, supplierId, change);
    // Search all expenses, not only those that are already loaded.
    void loadAllSupplierExpenses(list, supplierId);
  };
  // An error and rows can be visible together, since a failed load keeps what has come. The
  // ledger's message then already begins with "Showing 150 of 300.", so the prefix is added only
  // when there are no rows. Retry is forced and reads from the first page again. The empty note
  // says "loading" until the ledger is complete, because a match may still be on a later page.
  return (
    <>
      <View style={layout.fields}>
        <SearchTextField
          placeholder="Search type, name, narration, truck, date…"
          value={panel.search}
          onChangeText={(text) => search({ search: text })}
          containerStyle={layout.search}
        />
        <SearchTextField
          placeholder="Truck plate (e.g. T 482 DKM or T482DKM)…"
          autoCapitalize="characters"
          value={panel.plate}
          onChangeText={(text) => search({ plate: text.toUpperCase() })}
          containerStyle={layout.plate}
        />
      </View>
      {!isExtra && (
        <View style={layout.chips}>
          <FilterChips
            label="Payment status"
            wraps
            choices={[
              { value: 'all', label: 'All', count: formatWhole(found.length) },
              { value: 'unpaid', label: 'Unpaid', count: formatWhole(found.filter(expenseRowIsUnpaid).length) },
              { value: 'paid', label: 'Paid', count: formatWhole(found.filter(expenseRowIsFullyPaid).length) },
            ]}
            chosen={panel.payStatus}
            onChoose={(payStatus) => changeSupplierPanel(list, supplierId, { payStatus })}
          />
          {exportButtons}
        </View>
      )}
      {error !== '' && (
        <ReadFailure
          message={rows.length > 0 ? error : `Imeshindwa kupakia — ${error}`}
          onRetry={() => loadAllSupplierExpenses(list, supplierId, { forced: true })}
        />
      )}
      {shown.length === 0 && error === '' && (
        <Text style={styles.note}>
          {isLoading || !isComplete ? 'Inapakia…' : nothingText(isExtra, panel.payStatus)}
        </Text>
      )}
      {shown.length > 0 && (
        <Groups
          // After a change of filters, start again at the first expense.
          key={[panel.tab, panel.payStatus, panel.search, panel.plate, panel.from, panel.to].join('|')}
          expenses={shown}
          isGrouped={panel.search.trim() !== ''}
          renderExpense={(expense, number) => (
            <LedgerExpense key={readExpenseId(expense) || number} expense={expense} number={number} reload={reload}>
              {isExtra && renderExtra?.(expense)}
            </LedgerExpense>
          )}
        />
      )}
    </>
  );
}

/**
 * Reached only when the ledger is complete without an error. The extra tab is tested first because
 * the payment status has no effect there. Elsewhere a status is named in the text: 'unpaid' gives
 * "Hakuna rekodi (unpaid)."
 */
function nothingText(isExtra: boolean, payStatus: string): string {
  if (isExtra) return 'Hakuna rekodi za malipo ya ziada kwenye orodha iliyopakuliwa.';
  return payStatus === 'all' ? 'Hakuna rekodi' : `Hakuna rekodi (${payStatus}).`;
}

interface GroupsProps {
  /**
   * Already filtered, and never empty as called above.
   */
  readonly expenses: readonly Row[];
  /**
   * True if the search field has more than spaces. A plate alone doesn't group.
   */
  readonly isGrouped: boolean;
  /**
   * `number` counts from 1, through the whole list or, if grouped, anew for each truck.
   */
  renderExpense(expense: Row, number: number): ReactNode;
}

/** Search results are grouped by truck. */
function Groups({ expenses, isGrouped, renderExpense }: GroupsProps) {
  const styles = useStyles(buildStyles);
  if (!isGrouped) {
    return <ShownInParts items={expenses} renderItem={(expense, index) => renderExpense(expense, index + 1)} />;
  }
  // Headings and expenses are flattened into one array, so that a single `ShownInParts` can handle
  // both. An entry with `expense: null` is a heading, and its number 0 is not displayed. Two
  // trucks with 2 and 1 expenses give 5 lines: heading, 1, 2, heading, 1.
  const groups = groupSupplierExpensesByTruck(expenses);
  const lines = groups.flatMap((group) => [
    { group, expense: null, number: 0 },
    ...group.rows.map((expense, index) => ({ group, expense, number: index + 1 })),
  ]);
  // Only a count of 1 goes without the "s"; 0 takes it too.
  const plural = (count: number) => (count === 1 ? '' : 's');
  // The closing total counts `expenses`, not `lines`, so headings are left out of it.
  return (
    <>
      <ShownInParts
        items={lines}
        renderItem={({ group, expense, number }) =>
          expense ? (
            renderExpense(expense, number)
          ) : (
            <Text key={group.key} role="heading" style={styles.group}>
              {`Truck: ${group.label} · ${group.count} time${plural(group.count)} · ${formatMoneyWhole(group.totalTzs)}`}
            </Text>
          )
        }
      />
      <Text style={styles.note}>
        {`Total: ${expenses.length} matching expense${plural(expenses.length)} across ${groups.length} truck${plural(groups.length)}`}
      </Text>
    </>
  );
}

/**
 * Independent of the theme, so it is created once. The two fields share spare width 2 to 1, and
 * wrap when 260 + 220 plus the gap doesn't fit in the row.
 */
const layout = StyleSheet.create({
  fields: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
  search: { flexGrow: 2, flexBasis: 260, maxWidth: '100%' },
  plate: { flexGrow: 1, flexBasis: 220 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: PREMIUM_SPACE.md },
});

/**
 * Used by both `LedgerList` and `Groups`. The colours depend on the palette, so these styles go
 * through `useStyles`.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    note: { fontSize: PREMIUM_TYPE.meta, color: palette.muted },
    group: { paddingTop: PREMIUM_SPACE.sm, fontSize: PREMIUM_TYPE.body, fontWeight: '800', color: palette.ink },
  });
