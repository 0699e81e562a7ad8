/*
 * Renders the box that turns a month and a set of trucks into expense lines. The typed month, the
 * chosen truck ids and the search text live in the supplier's draft, so this component keeps no
 * state of its own. Routes and trips from the open list are narrowed first by month and then by
 * search text, and the result feeds the picker. The add button hands over to
 * `addSupplierBatchLinesFromMonth`, which reads the month and ids back from the draft and so needs
 * no arguments for them.
 */
import { StyleSheet, Text, View } from 'react-native';
import { useStyles } from '@/core/theme/useStyles';
import { buildPaymentStyles } from '@/finance/payments/paymentStyles';
import { isCompleteMonth } from '@/records/payroll/payrollMonth';
import { buildExpenseTruckPickOptions, type TruckPickOption } from '@/records/routes/routePickOptions';
import type { Row } from '@/resource-list/contract/row';
import { readReferenceList } from '@/resource-list/engine/referenceLists';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { SmallButton } from '@/resource-list/frame/CardButton';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { ManySelect } from '@/ui/inputs/ManySelect';

import { addSupplierBatchLinesFromMonth, areRoutesAndTripsLoaded, changeExpenseBatchMonth } from './batchViewModel';
import { filterTrucksByTripMonth, type RoutesAndTrips, resolveExpenseDateForTruckSelection } from './expenseBatchLines';
import { loadRoutesAndTrips } from './supplierComposer';
import { useRoutesAndTrips, useSupplierExpenseForm } from './useSupplierExpenseForm';

const HELP =
  'Same supplier, type & amount on each line. Pick a month + trucks (uses trip start date), or add lines manually with truck + date.';

/** Adds a line for each selected truck that started a trip in the chosen month. */
export function MonthTrucks({ supplier }: { readonly supplier: Row }) {
  const list = useOpenList();
  const styles = useStyles(buildPaymentStyles);
  const { draft, form, isSending } = useSupplierExpenseForm(supplier);
  // Supplies the loading and error texts here, while `isKnown` also waits for the routes. Without
  // `isKnown`, the picker would claim that no truck set out in the month while records are still
  // on their way.
  const trips = useListState((open) => readReferenceList(open, 'trips'));
  const isKnown = useListState(areRoutesAndTripsLoaded);
  const ways = useRoutesAndTrips();
  const { month, monthTruckIds, truckSearch } = draft;
  // Narrowing by month comes before the search, because it writes the start day into the subtitle
  // that the search also reads.
  const trucks = trucksWithStart(buildExpenseTruckPickOptions(ways.routes), month, ways);
  // Kept apart from `trucks`, in which the selected trucks are looked up: typing a search text
  // must not make chosen trucks vanish from the selection. "Select all in list" does use this
  // shorter list, and replaces the earlier choice instead of adding to it.
  const listed = searched(trucks, truckSearch);
  const isLoading = trips.status === 'loading';
  const pick = (ids: readonly string[]) => form.updateDraft({ monthTruckIds: ids });
  // Builds a new array either way and leaves the draft's own untouched. With a1 and b2 chosen,
  // toggling a1 leaves b2, and toggling it again gives b2, a1.
  const toggle = (id: string) =>
    pick(monthTruckIds.includes(id) ? monthTruckIds.filter((other) => other !== id) : [...monthTruckIds, id]);
  return (
    <View role="group" aria-label="Quick add from month" style={[styles.innerBox, styles.innerForm]}>
      <Text style={styles.strong}>Quick add from month (trip start date)</Text>
      <Text style={styles.hint}>{HELP}</Text>
      <FormTextField
        label="Month"
        placeholder="YYYY-MM (e.g. 2026-08) — required for auto date"
        keyboardType="numbers-and-punctuation"
        value={month}
        onChangeText={(typed) => changeExpenseBatchMonth(list, supplier, typed)}
      />
      {isLoading && <Text style={styles.hint}>Loading trips…</Text>}
      {trips.error && (
        <View style={styles.row}>
          <Text style={[styles.warning, styles.shrinks]}>{trips.error}</Text>
          <ActionButton label="Retry" tone="quiet" onPress={() => void loadRoutesAndTrips(list, true)} />
        </View>
      )}
      <ManySelect
        label="Trucks"
        placeholder="Search trucks with trip in this month…"
        query={truckSearch}
        onQueryChange={(text) => form.updateDraft({ truckSearch: text })}
        options={listed}
        selected={monthTruckIds.flatMap((id) => trucks.find((truck) => truck.id === id) ?? [])}
        onToggle={({ id }) => toggle(String(id))}
        hint={`Selected: ${monthTruckIds.length} truck(s)`}
        emptyText={isKnown ? `No trucks with a trip starting in ${month || 'this month'}.` : ''}
      />
      <View style={styles.row}>
        <ActionButton
          label="Add selected (route start date)"
          tone="plain"
          disabled={isSending || isLoading}
          onPress={() => addSupplierBatchLinesFromMonth(list, supplier)}
          style={layout.add}
        />
        <SmallButton label="Select all in list" onPress={() => pick(listed.map(({ id }) => id))} />
        <SmallButton label="Clear selection" onPress={() => pick([])} />
      </View>
    </View>
  );
}

/** Until the month is complete, lists all trucks with their current routes. */
function trucksWithStart(
  all: readonly TruckPickOption[],
  month: string,
  ways: RoutesAndTrips,
): readonly TruckPickOption[] {
  // A half-typed month such as 2026-0 can't be matched with start dates, so the options pass
  // through with their subtitles unchanged.
  if (!isCompleteMonth(month)) return all;
  // Shows the same day that the added line will get, since both come from
  // `resolveExpenseDateForTruckSelection`. An empty day appears as a dash.
  return filterTrucksByTripMonth(all, month, ways).map((truck) => ({
    ...truck,
    subtitle: `Route start: ${resolveExpenseDateForTruckSelection(truck, month, ways) || '—'}`,
  }));
}

function searched(trucks: readonly TruckPickOption[], typed: string): readonly TruckPickOption[] {
  // Typing " ABC " becomes "abc" and finds the label "T 123 ABC". Blank text becomes empty, which
  // every string includes, so the whole list stays.
  const text = typed.trim().toLowerCase();
  // The line break keeps label and subtitle apart, so that a match can't run from the end of one
  // into the start of the other. With a complete month, "03-03" finds trucks by their start day.
  return trucks.filter(({ label, subtitle }) => `${label}\n${subtitle}`.toLowerCase().includes(text));
}

const layout = StyleSheet.create({ add: { flexGrow: 1 } });
