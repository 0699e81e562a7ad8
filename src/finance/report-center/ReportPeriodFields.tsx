import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { localTodayYmd } from '@/core/time/deviceDay';
import { useCurrentDay } from '@/core/time/useCurrentDay';
import { truckOwnerQueryDates } from '@/records/owners/truckOwnerPeriod';
import { FilterChip, FilterChipRow } from '@/ui/buttons/FilterChips';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PERIOD_PRESETS } from './periodPresets';
import { OWNERS_REPORT_ID } from './reportCatalogue';
import { isReversedPeriod, REVERSED_PERIOD_MESSAGE, type ReportViewModel } from './reportViewModel';

export function ReportPeriodFields({ viewModel }: { readonly viewModel: ReportViewModel }) {
  const styles = useStyles(buildCardPageStyles);
  const { entry, period, ownerPeriod } = useStore(viewModel.store);
  const isOfOwners = entry?.id === OWNERS_REPORT_ID;
  const chosen = isOfOwners ? truckOwnerQueryDates(ownerPeriod) : period;
  const emptyLabel = isOfOwners ? 'All time' : 'Optional';
  const today = new Date(`${useCurrentDay(localTodayYmd)}T12:00`);
  return (
    <View style={layout.period}>
      <View style={layout.line}>
        <View style={layout.dates}>
          <View style={styles.small}>
            <DatePickField
              label="From"
              value={chosen.from}
              onChange={(from) => viewModel.setPeriod({ ...chosen, from })}
              allowEmpty
              emptyLabel={emptyLabel}
            />
          </View>
          <View style={styles.small}>
            <DatePickField
              label="To"
              value={chosen.to}
              onChange={(to) => viewModel.setPeriod({ ...chosen, to })}
              allowEmpty
              emptyLabel={emptyLabel}
              error={isReversedPeriod(chosen) ? REVERSED_PERIOD_MESSAGE : null}
            />
          </View>
        </View>
        <View style={layout.presets}>
          <FilterChipRow label="Period" wraps>
            {PERIOD_PRESETS.map(({ label, rangeAt }) => {
              const range = rangeAt(today);
              return (
                <FilterChip
                  key={label}
                  label={label}
                  selected={range.from === chosen.from && range.to === chosen.to}
                  onPress={() => viewModel.setPeriod(range)}
                />
              );
            })}
            <FilterChip label={isOfOwners ? 'Clear period' : 'Clear'} onPress={viewModel.clearPeriod} />
          </FilterChipRow>
        </View>
      </View>
      {isOfOwners && chosen.from !== '' && (
        <Text style={styles.hint}>The opening balance is the balance before the From date.</Text>
      )}
    </View>
  );
}

const layout = StyleSheet.create({
  period: { gap: PREMIUM_SPACE.xs },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end', gap: PREMIUM_SPACE.sm },
  dates: { flexDirection: 'row', flexGrow: 1, flexBasis: 300, maxWidth: 420, gap: PREMIUM_SPACE.md },
  // Rows of chips have a margin of their own, which this offsets.
  presets: { flexShrink: 1, marginHorizontal: -PREMIUM_SPACE.md },
});
