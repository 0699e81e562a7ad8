/*
 * Lists the trucks that carry a group's monthly total, with the part that falls on each, and lets
 * the user add, remove and save trucks. The rows are the loaded record with the store's pending
 * truckChanges laid over it, so amounts are worked out for the list as it would be after saving.
 * Buttons and the search field act through the view model, and the component redraws from its
 * store.
 */
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { mapLoaded } from '@/core/actions/loaded';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import type { MonthControlGroup } from '@/records/payroll/monthControl';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import { MONTH_GROUP_BUSY_KEY } from './monthControlGroupInternals';
import type { MonthControlGroupViewModel } from './monthControlGroupViewModel';
import { getGroupSplitMethod } from './truckAllocationActions';
import { applyGroupTruckChanges, formatEqualSplit, truckMonthAmounts } from './truckMonthAmounts';

interface GroupTrucksProps {
  readonly viewModel: MonthControlGroupViewModel;
  readonly group: MonthControlGroup;
  /**
   * The month's amount that is divided among the trucks. Each row shows one part of it.
   */
  readonly total: number;
}

export function GroupTrucks({ viewModel, group, total }: GroupTrucksProps) {
  const styles = useStyles(buildCardPageStyles);
  // No selector is given, so every change in the store redraws the component, including each
  // letter typed into the truck search.
  const { record, catalogue, truckChanges, truckSearch, busy } = useStore(viewModel.store);
  // Until the record has loaded there is no value, so the changes are laid over an empty list.
  const trucks = applyGroupTruckChanges(record.value?.trucks ?? [], truckChanges);
  // An empty list falls back to the count that came with the group, so the heading has a number
  // before the record arrives.
  const count = trucks.length || group.trucks;
  const method = getGroupSplitMethod(record.value, group);
  // Amounts are matched to trucks by index, so both must come from this same list. An equal split
  // of 1,000,000 over three trucks gives 333,333, 333,333 and 333,334. An equal split of 0 gives
  // an empty array, which is why a row falls back to 0.
  const amounts = truckMonthAmounts(total, method, trucks.length, trucks);
  return (
    <>
      <Text role="heading" style={styles.heading}>{`Trucks in this allocation · ${count}`}</Text>
      {method === 'equal' && <Text style={styles.text}>{formatEqualSplit(total, count)}</Text>}
      {!group.id && (
        <Text style={styles.message}>This group could not be opened, so trucks cannot be changed from here.</Text>
      )}
      <View style={layout.trucks}>
        {trucks.map(({ truckId, registration }, index) => (
          <View key={truckId} style={[styles.row, layout.truck]}>
            <Text style={styles.text}>{`${registration} · ${formatMoneyWhole(amounts[index] ?? 0)} / month`}</Text>
            <ActionButton
              tone="quiet"
              label="Remove"
              accessibilityLabel={`Remove ${registration}`}
              onPress={() => viewModel.removeTruck(truckId)}
            />
          </View>
        ))}
      </View>
      {group.id !== '' && (
        <>
          <View style={layout.search}>
            <TypeaheadSelect
              label={`Add a truck to ${group.name}`}
              placeholder="Add a truck by plate"
              value={truckSearch}
              chosen={null}
              options={mapLoaded(catalogue, (all) =>
                all.filter(({ id }) => !trucks.some(({ truckId }) => truckId === id)),
              )}
              onChangeText={(text) => viewModel.store.setState({ truckSearch: text })}
              onSelect={({ id, label }) =>
                viewModel.addTruck({ truckId: String(id), registration: label, share: null })
              }
              nativePresentation="inline"
            />
          </View>
          <View style={styles.row}>
            <ActionButton
              label="Save trucks"
              accessibilityLabel={`Save trucks for ${group.name}`}
              disabled={truckChanges.removed.length + truckChanges.added.length === 0}
              busy={busy.get(MONTH_GROUP_BUSY_KEY) === 'trucks'}
              onPress={() => void viewModel.saveTrucks()}
            />
          </View>
        </>
      )}
      <Text style={styles.hint}>
        {`Adding or removing a truck changes this allocation from ${record.value?.effectiveFrom || 'its saved date'}. It does not record a salary payment.`}
      </Text>
    </>
  );
}

/**
 * Trucks wrap into columns: two fit side by side from 624 wide (300 + 24 + 300), and maxWidth
 * keeps a single one inside a narrower screen.
 */
const layout = StyleSheet.create({
  trucks: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 24 },
  truck: { justifyContent: 'space-between', flexBasis: 300, maxWidth: '100%', flexGrow: 1 },
  search: { maxWidth: 440 },
});
