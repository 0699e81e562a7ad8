import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { leadingDay } from '@/core/time/leadingDay';
import type { ListDateFilter } from '@/reports/writers/exportDates';
import { isReversedRange, REVERSED_RANGE } from '@/resource-list/engine/dateFilter';
import type { EndpointFlags } from '@/resource-list/engine/endpointFlags';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { viewSlice } from '@/resource-list/engine/viewSlice';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FieldError } from '@/ui/inputs/FieldError';

import { FoldedHelp } from './FoldedHelp';

const MODES = [
  { value: 'all', label: 'All' },
  { value: 'today', label: 'Today' },
  { value: 'month', label: 'This Month' },
  { value: 'range', label: 'Custom' },
] as const;

export function DateFilterBar() {
  const list = useOpenList();
  const filter = useListState((open) => open.read(viewSlice).listDateFilter);
  const isShown = useListState((open) => open.opening().flags.usesListDateFilter);
  if (!isShown) return null;
  const change = (changes: Partial<ListDateFilter>) =>
    list.write(viewSlice, ({ listDateFilter }) => ({ listDateFilter: { ...listDateFilter, ...changes } }));
  return (
    <>
      <FilterChips
        label="Dates"
        icon="calendar-outline"
        choices={MODES}
        chosen={filter.mode}
        onChoose={(mode) => change({ mode })}
      />
      {filter.mode === 'range' && <CustomRange filter={filter} onChange={change} />}
    </>
  );
}

type Range = Pick<ListDateFilter, 'from' | 'to'>;

interface CustomRangeProps {
  readonly filter: ListDateFilter;
  onChange(range: Range): void;
}

/** Where days are typed, only whole ones filter: half a date would hide rows, or ask the server for the wrong ones. */
function CustomRange({ filter, onChange }: CustomRangeProps) {
  const [typed, setTyped] = useState<Range>(filter);
  const type = ({ from, to }: Range) => {
    setTyped({ from, to });
    onChange({ from: leadingDay(from), to: leadingDay(to) });
  };
  const help = useListState((list) => rangeHelp(list.opening().flags));
  return (
    <>
      <View style={styles.days}>
        <View style={styles.day}>
          <DatePickField
            label="From (optional)"
            value={typed.from}
            onChange={(from) => type({ ...typed, from })}
            allowEmpty
            emptyLabel="All past"
          />
        </View>
        <View style={styles.day}>
          <DatePickField
            label="To (optional)"
            value={typed.to}
            onChange={(to) => type({ ...typed, to })}
            allowEmpty
            emptyLabel="Through today"
          />
        </View>
      </View>
      {(typed.from || typed.to) && (
        <FoldedHelp text={help}>
          <View style={styles.below}>
            {isReversedRange(filter) && <FieldError message={REVERSED_RANGE} />}
            <ActionButton
              label="Clear range"
              tone="plain"
              onPress={() => type({ from: '', to: '' })}
              style={styles.clear}
            />
          </View>
        </FoldedHelp>
      )}
    </>
  );
}

function rangeHelp({ isSuppliersEndpoint, lower }: EndpointFlags): string {
  if (isSuppliersEndpoint) {
    return 'Export date filter uses each expense’s expense_date (or created_at). Supplier list on screen is not hidden — only expense rows in PDF/Excel/CSV follow the range.';
  }
  return `Rows match when their ${rangeRule(lower)} Leave From or To blank for an open-ended range. Chips like Unpaid reuse the filtered rows.`;
}

function rangeRule(lowerEndpoint: string): string {
  if (lowerEndpoint.includes('/invoices')) {
    return 'invoice date falls in the range (uses invoice_date, or date / created_at if missing).';
  }
  if (lowerEndpoint.includes('/personal-')) {
    return 'expense or revenue date falls in the range (server-side; leave blank for all dates).';
  }
  return 'business date falls in the range.';
}

const styles = StyleSheet.create({
  days: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: PREMIUM_SPACE.md,
    paddingHorizontal: PREMIUM_SPACE.md,
    paddingBottom: PREMIUM_SPACE.sm,
  },
  below: { gap: PREMIUM_SPACE.sm, paddingHorizontal: PREMIUM_SPACE.md },
  day: { flexGrow: 1, flexBasis: 150, maxWidth: 320 },
  clear: { alignSelf: 'flex-start', minHeight: 44 },
});
