import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { readIsoDay } from '@/core/time/readIsoDay';
import type { ListDateFilter } from '@/reports/writers/exportDates';
import {
  dateRangeHelpText,
  findDateFilterRules,
  isReversedRange,
  REVERSED_RANGE_MESSAGE,
} from '@/resource-list/engine/dateFilter';
import { useListState } from '@/resource-list/engine/useOpenList';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FieldError } from '@/ui/inputs/FieldError';

import { FoldedHelp } from './FoldedHelp';

const RANGE_HELP = dateRangeHelpText('business date falls in the range.');

type Range = Pick<ListDateFilter, 'from' | 'to'>;

interface CustomRangeProps {
  readonly filter: ListDateFilter;
  onChange(range: Range): void;
}

/** Only complete dates reach the filter. Half a date would hide rows, or send a wrong range to the server. */
export function CustomRange({ filter, onChange }: CustomRangeProps) {
  const [typed, setTyped] = useState<Range>(filter);
  const type = ({ from, to }: Range) => {
    setTyped({ from, to });
    onChange({ from: readIsoDay(from), to: readIsoDay(to) });
  };
  const help = useListState((list) => findDateFilterRules(list.getSetup()).help ?? RANGE_HELP);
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
            {isReversedRange(filter) && <FieldError message={REVERSED_RANGE_MESSAGE} />}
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
