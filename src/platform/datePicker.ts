import type { ComponentType } from 'react';

import { getDeviceInfo } from './deviceInfo';
import { log } from './log';

/** A dialog on Android, but part of the page on iOS. */
export interface DateTimePickerProps {
  readonly value: Date;
  readonly mode: 'date' | 'time';
  readonly display: 'calendar' | 'inline' | 'clock' | 'spinner';
  readonly is24Hour?: boolean;
  readonly themeVariant?: 'light' | 'dark';
  readonly accentColor?: string;
  onValueChange(event: unknown, date: Date): void;
  onDismiss?(): void;
  /** A third button in the dialog. */
  readonly neutralButton?: { readonly label: string };
  onNeutralButtonPress?(): void;
}

type DateTimePicker = ComponentType<DateTimePickerProps>;

let picker: DateTimePicker | null | undefined;

/** The phone's own date picker, or null if there is none. Loaded when the first date field is drawn. */
export function loadDateTimePicker(): DateTimePicker | null {
  if (picker === undefined) picker = getDeviceInfo().os === 'web' ? null : requirePicker();
  return picker;
}

function requirePicker(): DateTimePicker | null {
  try {
    const loaded: typeof import('@react-native-community/datetimepicker') = require('@react-native-community/datetimepicker');
    return typeof loaded.default === 'function' ? loaded.default : null;
  } catch (error) {
    log.warn('[DateTimePicker] native module unavailable', error);
    return null;
  }
}
