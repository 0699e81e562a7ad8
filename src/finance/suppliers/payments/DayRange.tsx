/*
 * Lets the user type or pick a first and a last day and reports both to the owner at each change.
 * The raw text stays in local state, while the owner receives only what readIsoDay makes of it.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { readIsoDay } from '@/core/time/readIsoDay';
import { DatePickField } from '@/ui/inputs/DatePickField';

interface Range {
  readonly from: string;
  readonly to: string;
}

interface DayRangeProps {
  readonly range: Range;
  onChange(range: Range): void;
}

/** Only complete dates filter the expenses, because half a typed date would hide rows. */
export function DayRange({ range, onChange }: DayRangeProps) {
  const [typed, setTyped] = useState<Range>(range);
  // If the dates were changed somewhere else, show those.
  const isOwn = readIsoDay(typed.from) === range.from && readIsoDay(typed.to) === range.to;
  // While the typed text still reads as the owner's days, the text is shown, so a half-typed date
  // stays in the field. Once they differ, for example after the dates were cleared elsewhere, the
  // owner's range wins.
  const shown = isOwn ? typed : range;
  const type = (change: Partial<Range>) => {
    // Builds on what is shown, not on `typed`, so that an outdated text for the other day can't
    // come back.
    const next = { from: shown.from, to: shown.to, ...change };
    setTyped(next);
    onChange({ from: readIsoDay(next.from), to: readIsoDay(next.to) });
  };
  return (
    <View style={styles.days}>
      <View style={styles.day}>
        <DatePickField
          label="From (expense date)"
          value={shown.from}
          onChange={(from) => type({ from })}
          allowEmpty
          emptyLabel="Any date"
        />
      </View>
      <View style={styles.day}>
        <DatePickField
          label="To (expense date)"
          value={shown.to}
          onChange={(to) => type({ to })}
          allowEmpty
          emptyLabel="Any date"
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  days: { flexShrink: 1, width: 480, maxWidth: '100%', flexDirection: 'row', gap: PREMIUM_SPACE.md },
  day: { flex: 1 },
});
