import { type ComponentType, useId, useState } from 'react';
import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';

import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { formatLocalYmd } from '@/core/time/deviceDay';
import { type DateTimePickerProps, loadDateTimePicker } from '@/platform/datePicker';
import { getDeviceInfo } from '@/platform/deviceInfo';
import { dismissKeyboard } from '@/platform/keyboard';
import { Icon } from '@/ui/icons/Icon';

import { DateSheet } from './DateSheet';
import { FieldError, invalidFieldProps } from './FieldError';
import { buildFieldStyles } from './fieldStyles';
import { getInitialCalendarDate } from './pickedDate';
import { TypedDate } from './TypedDate';
import { useDefaultDateRefresh } from './useDefaultDateRefresh';

interface DatePickFieldProps {
  /** As YYYY-MM-DD, or empty. */
  readonly value: string;
  /** Gets the chosen date, or typed text if the device has no calendar. Check it before saving. */
  onChange(ymd: string): void;
  readonly label?: string;
  readonly buttonStyle?: StyleProp<ViewStyle>;
  readonly allowEmpty?: boolean;
  readonly emptyLabel?: string;
  readonly disabled?: boolean;
  readonly error?: string | null;
  /** The form proposes today's date, which changes overnight unless the user has chosen another one. */
  readonly proposesToday?: boolean;
}

export function DatePickField({
  emptyLabel = 'Chagua tarehe',
  error,
  proposesToday = false,
  ...field
}: DatePickFieldProps) {
  useDefaultDateRefresh(proposesToday, field.value, field.onChange);
  const errorId = useId();
  const styles = useStyles(buildFieldStyles);
  const Picker = loadDateTimePicker();
  return (
    <View style={styles.field}>
      {field.label ? <Text style={styles.caption}>{field.label}</Text> : null}
      {Picker ? (
        <CalendarButton
          {...field}
          buttonStyle={[error ? styles.refused : null, field.buttonStyle]}
          emptyLabel={emptyLabel}
          Picker={Picker}
        />
      ) : (
        <TypedDate {...field} emptyLabel={emptyLabel} refusal={invalidFieldProps(errorId, error)} />
      )}
      <FieldError id={errorId} message={error} />
    </View>
  );
}

function CalendarButton({
  value,
  onChange,
  label,
  buttonStyle,
  allowEmpty = false,
  emptyLabel,
  disabled = false,
  Picker,
}: DatePickFieldProps & { readonly Picker: ComponentType<DateTimePickerProps> }) {
  const styles = useStyles(buildFieldStyles);
  const { palette } = usePremiumTheme();
  const [openings, setOpenings] = useState(0);
  const [open, setOpen] = useState(false);
  const date = value.trim();
  const close = () => setOpen(false);

  return (
    <>
      <Pressable
        role="button"
        aria-label={label ? `${label}. ${date || emptyLabel}` : date || emptyLabel}
        aria-disabled={disabled}
        disabled={disabled}
        onPress={() => {
          dismissKeyboard();
          setOpenings(openings + 1);
          setOpen(true);
        }}
        style={[styles.box, layout.button, disabled && styles.disabled, buttonStyle]}
      >
        <Text style={[layout.date, { color: date ? palette.ink : palette.muted }]}>{date || emptyLabel}</Text>
        <Icon name="calendar-outline" size={20} color={palette.muted} />
      </Pressable>
      {open && getDeviceInfo().os === 'ios' && (
        <DateSheet
          Picker={Picker}
          title={label}
          value={date}
          allowEmpty={allowEmpty}
          onCommit={onChange}
          onClose={close}
        />
      )}
      {open && getDeviceInfo().os !== 'ios' && (
        <Picker
          // Android's date dialog keeps its first date, so each opening has a new key.
          key={`android-date-${openings}`}
          mode="date"
          display="calendar"
          value={getInitialCalendarDate(date)}
          onValueChange={(_event, picked) => {
            close();
            onChange(formatLocalYmd(picked));
          }}
          onDismiss={close}
          neutralButton={allowEmpty ? { label: 'Clear' } : undefined}
          onNeutralButtonPress={() => {
            close();
            if (allowEmpty) onChange('');
          }}
        />
      )}
    </>
  );
}

const layout = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: PREMIUM_SPACE.sm,
    paddingHorizontal: PREMIUM_SPACE.md,
  },
  date: { flex: 1, fontSize: 16 },
});
