/*
 * Shows a date field, a disabled one, and a date sheet that a button opens. The first field and
 * the sheet share one date, so a date committed in the sheet also appears in the field. The sheet
 * gets its calendar through a prop, which lets a simple view with one button take that place.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';

import type { DateTimePickerProps } from '@/platform/datePicker';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { DateSheet } from '@/ui/inputs/DateSheet';

export default function Dates() {
  const [date, setDate] = useState('');
  // The sheet is mounted only while this is true, so each opening starts with fresh sheet state
  // and the current date.
  const [sheetOpen, setSheetOpen] = useState(false);
  return (
    <View style={{ gap: 16 }}>
      <DatePickField label="Loading date" value={date} onChange={setDate} />
      <DatePickField label="Border date" value="2026-03-31" onChange={setDate} disabled />
      <ActionButton tone="plain" label="Open the iPhone's sheet" onPress={() => setSheetOpen(true)} />
      {sheetOpen && (
        <DateSheet
          Picker={StandInCalendar}
          title="Loading date"
          value={date}
          allowEmpty
          onCommit={setDate}
          onClose={() => setSheetOpen(false)}
        />
      )}
    </View>
  );
}

/**
 * Reports a pick through onValueChange, as a calendar would, with null in place of the event.
 * Months count from 0 in Date, so 4 means May, and the hour is noon in local time.
 */
function StandInCalendar({ value, onValueChange }: DateTimePickerProps) {
  return (
    <View style={{ height: 320, justifyContent: 'center', gap: 16 }}>
      <Text style={{ textAlign: 'center', color: '#888888' }}>{`The system's calendar: ${value.toDateString()}`}</Text>
      <ActionButton
        tone="plain"
        label="Pick 5 May 2026"
        onPress={() => onValueChange(null, new Date(2026, 4, 5, 12))}
      />
    </View>
  );
}
