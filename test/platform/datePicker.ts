import { type ComponentType, useEffect } from 'react';

import type { DateTimePickerProps } from '../../src/platform/datePicker';

let calendar: DateTimePickerProps | null = null;
let picker: ComponentType<DateTimePickerProps> | null = Calendar;

function Calendar(props: DateTimePickerProps) {
  useEffect(() => {
    calendar = props;
    return () => {
      calendar = null;
    };
  });
  return null;
}

export function openCalendar(): DateTimePickerProps | null {
  return calendar;
}

/** Whether the device has its own calendar for choosing dates. */
export function setHasCalendar(has: boolean): void {
  picker = has ? Calendar : null;
}

export function loadDateTimePicker(): ComponentType<DateTimePickerProps> | null {
  return picker;
}
