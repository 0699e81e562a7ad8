import { use } from 'react';
import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { FilterChip, FilterChipRow } from '@/ui/buttons/FilterChips';
import { ClosingChecksContext, closeIfAllowed } from '@/ui/dialogs/useBeforeClose';
import { DatePickField } from '@/ui/inputs/DatePickField';

import { useHrShell, useHrState } from './hrShellContext';
import { ADVANCED_HR_TABS, buildPersonalHrTabs, type HrTabOption, MAIN_HR_TABS } from './tabRights';

/** Buttons that switch between the tabs. HR staff also choose the payroll month here. */
export function HrTabChips() {
  const { rights, store, choosePayrollMonth, openTab, openSalaryPayments } = useHrShell();
  const isAdvancedOpen = useHrState((state) => state.isAdvancedOpen);
  const payrollMonth = useHrState((state) => state.payrollMonth);
  const checks = use(ClosingChecksContext);
  const { isCompact } = useLayoutBreakpoint();
  // The payroll tab has its own field for the month.
  const hasOwnMonth = useHrState((state) => state.tab === 'payroll');
  if (!rights.viewsSalaries) {
    return (
      <FilterChipRow withoutMargin label="My HR" wraps>
        <Chips
          chips={buildPersonalHrTabs(rights)}
          // For these users, the chip is labelled "Record salary".
          onOpen={({ tab }) => (tab === 'payroll' ? openSalaryPayments() : openTab(tab))}
        />
      </FilterChipRow>
    );
  }
  const chooseDay = (day: string) => {
    const isSameMonth = day.startsWith(payrollMonth.slice(0, 7));
    void closeIfAllowed(isSameMonth ? null : checks, () => choosePayrollMonth(day));
  };
  const openMain = ({ tab }: HrTabOption) => {
    store.setState({ isAdvancedOpen: false });
    openTab(tab);
  };
  return (
    <View style={styles.head}>
      {!hasOwnMonth && (
        <View style={styles.month}>
          <DatePickField label="Month" value={payrollMonth} onChange={chooseDay} />
        </View>
      )}
      <View style={styles.besideMonth}>
        <FilterChipRow withoutMargin label="HR" wraps={!isCompact}>
          <Chips chips={MAIN_HR_TABS} onOpen={openMain} />
          <FilterChip
            label="Advanced"
            selected={isAdvancedOpen}
            onPress={() => store.setState({ isAdvancedOpen: !isAdvancedOpen })}
          />
        </FilterChipRow>
        {isAdvancedOpen && (
          <FilterChipRow withoutMargin label="Advanced" wraps>
            <Chips chips={ADVANCED_HR_TABS} onOpen={({ tab }) => openTab(tab)} />
          </FilterChipRow>
        )}
      </View>
    </View>
  );
}

function Chips({ chips, onOpen }: { readonly chips: readonly HrTabOption[]; onOpen(chip: HrTabOption): void }) {
  const shown = useHrState((state) => state.tab);
  return chips.map((chip) => (
    <FilterChip key={chip.tab} label={chip.label} selected={chip.tab === shown} onPress={() => onOpen(chip)} />
  ));
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end', gap: PREMIUM_SPACE.md },
  month: { width: 180 },
  besideMonth: { flexGrow: 1, flexBasis: 280, maxWidth: '100%' },
});
