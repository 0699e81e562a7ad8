import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { FilterChip, FilterChipRow, FilterChips } from '@/ui/buttons/FilterChips';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import type { PayrollViewModel } from './payrollViewModel';
import type { PayrollFilters, PayrollPaymentFilter, PayrollSort } from './visibleRows';

const PAY_FILTERS: readonly { readonly value: PayrollPaymentFilter; readonly label: string }[] = [
  { value: 'all', label: 'All' },
  { value: 'paid', label: 'Paid' },
  { value: 'partial', label: 'Partially Paid' },
  { value: 'unpaid', label: 'Unpaid' },
];
const SORTS: readonly { readonly value: PayrollSort; readonly label: string }[] = [
  { value: 'name', label: 'Sort by name' },
  { value: 'allocation', label: 'Sort by truck or group' },
];

/** Search and filters for the list of employees. On a phone, one line names the chosen filters and opens them. */
export function PayrollListTools({ viewModel }: { readonly viewModel: PayrollViewModel }) {
  const styles = useStyles(buildCardPageStyles);
  const { isCompact } = useLayoutBreakpoint();
  const filters = useStore(viewModel.store);
  return (
    <View style={!isCompact && styles.section}>
      <SearchTextField
        value={filters.search}
        onChangeText={(search) => viewModel.change(() => ({ search }))}
        placeholder="Search name, employee number, or truck"
        accessibilityLabel="Search payroll by name, employee number, or truck"
      />
      {isCompact ? (
        <ExpandableDetails label={chosenFilters(filters)}>
          <Choices viewModel={viewModel} />
        </ExpandableDetails>
      ) : (
        <Choices viewModel={viewModel} />
      )}
    </View>
  );
}

function Choices({ viewModel }: { readonly viewModel: PayrollViewModel }) {
  const styles = useStyles(buildCardPageStyles);
  const { payFilter, sort, onlyMissingSalary, withQa } = useStore(viewModel.store);
  const { change } = viewModel;
  return (
    <View style={[styles.chips, layout.groups]}>
      <FilterChips
        label="Payment status"
        wraps
        choices={PAY_FILTERS}
        chosen={payFilter}
        onChoose={(next) => change(() => ({ payFilter: next }))}
      />
      <FilterChips
        label="Order"
        wraps
        choices={SORTS}
        chosen={sort}
        onChoose={(next) => change(() => ({ sort: next }))}
      />
      <FilterChipRow label="More filters" wraps>
        <FilterChip
          label={onlyMissingSalary ? 'Showing salary missing only' : 'Salary missing'}
          selected={onlyMissingSalary}
          onPress={() => change((now) => ({ onlyMissingSalary: !now.onlyMissingSalary }))}
        />
        <FilterChip
          label={withQa ? 'Showing test records' : 'Include test records'}
          selected={withQa}
          onPress={() => change((now) => ({ withQa: !now.withQa }))}
        />
      </FilterChipRow>
    </View>
  );
}

/** For example "Unpaid · Sort by name". */
function chosenFilters({ payFilter, sort, onlyMissingSalary, withQa }: PayrollFilters): string {
  const chosen = [
    PAY_FILTERS.find(({ value }) => value === payFilter)?.label,
    SORTS.find(({ value }) => value === sort)?.label,
    onlyMissingSalary && 'Salary missing',
    withQa && 'test records',
  ];
  return chosen.filter(Boolean).join(' · ');
}

const layout = StyleSheet.create({
  groups: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.sm },
});
