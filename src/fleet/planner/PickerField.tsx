/*
 * Provides the date and time fields of the planner as one component that is configured by a
 * FieldKind. A press on the field opens a panel with shortcuts and either the phone's own picker
 * or a typed field. Every choice goes straight to the parent through onChange, so the parent
 * always holds the current value. The field itself remembers only the value from before the panel
 * opened, which "Cancel" puts back.
 */
import { type ComponentType, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { type DateTimePickerProps, loadDateTimePicker } from '@/platform/datePicker';
import { getDeviceInfo } from '@/platform/deviceInfo';
import { dismissKeyboard } from '@/platform/keyboard';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { useBackToClose } from '@/ui/dialogs/useBackToClose';
import { Icon, type IconName } from '@/ui/icons/Icon';
import { buildFieldStyles } from '@/ui/inputs/fieldStyles';
import { getInitialCalendarDate } from '@/ui/inputs/pickedDate';
import { TypedDate } from '@/ui/inputs/TypedDate';

import {
  dateShortcut,
  friendlyDate,
  friendlyTime,
  isIsoDate,
  isIsoTime,
  isoFromLocalDate,
  localDateFromTime,
  timeFromLocalDate,
  timeShortcut,
} from './taskClock';

interface Shortcut {
  readonly label: string;
  /**
   * A function and not a fixed string, so "Now" or "Today" is worked out at the moment of the
   * press, not when the module loads.
   */
  value(): string;
}

/** Everything that differs between a date field and a time field. */
interface FieldKind {
  readonly mode: 'date' | 'time';
  readonly icon: IconName;
  readonly choose: string;
  readonly none: string;
  readonly openPicker: string;
  readonly shortcuts: readonly Shortcut[];
  /**
   * Guards say: a value is put into words only after it has passed this check. Other values count
   * as not chosen.
   */
  isValid(value: string): boolean;
  say(value: string): string;
  /**
   * Must return a date for any string, also an empty one, because the phone's picker can't be
   * drawn without a value.
   */
  startOfPicker(value: string): Date;
  /**
   * Null means that the date can't be used, and the field then keeps what it had.
   */
  readPicked(date: Date): string | null;
}

const DATE: FieldKind = {
  mode: 'date',
  icon: 'calendar-outline',
  choose: 'Choose date',
  none: 'No date yet',
  openPicker: 'Open calendar',
  shortcuts: [
    { label: 'Today', value: () => dateShortcut('today') },
    { label: 'Tomorrow', value: () => dateShortcut('tomorrow') },
    { label: 'This Friday', value: () => dateShortcut('friday') },
    { label: 'Next Week', value: () => dateShortcut('next_week') },
  ],
  isValid: isIsoDate,
  say: friendlyDate,
  startOfPicker: getInitialCalendarDate,
  readPicked: isoFromLocalDate,
};

const TIME: FieldKind = {
  mode: 'time',
  icon: 'time-outline',
  choose: 'Choose time',
  none: 'No time yet',
  openPicker: 'Open clock',
  // Only the time changes. If "In 1 Hour" is after midnight, the date stays the same.
  shortcuts: [
    { label: 'Now', value: () => timeShortcut('now').time },
    { label: 'In 30 Minutes', value: () => timeShortcut('30m').time },
    { label: 'In 1 Hour', value: () => timeShortcut('1h').time },
    { label: 'Morning', value: () => timeShortcut('morning').time },
    { label: 'Afternoon', value: () => timeShortcut('afternoon').time },
    { label: 'Evening', value: () => timeShortcut('evening').time },
  ],
  isValid: isIsoTime,
  say: friendlyTime,
  // An empty or unreadable time falls back to 08:00, which is the time the clock then shows. This
  // is also why "Done" on an untouched, empty iOS field yields 08:00. The current time is a last
  // resort that keeps the result from being null.
  startOfPicker: (value) => localDateFromTime(value) ?? localDateFromTime('08:00') ?? new Date(),
  readPicked: timeFromLocalDate,
};

interface PickerFieldProps {
  readonly label: string;
  readonly value: string;
  onChange(value: string): void;
}

export function DateField(props: PickerFieldProps) {
  return <PickerField kind={DATE} {...props} />;
}

export function TimeField(props: PickerFieldProps) {
  return <PickerField kind={TIME} {...props} />;
}

function PickerField({ kind, label, value, onChange }: PickerFieldProps & { readonly kind: FieldKind }) {
  const field = useStyles(buildFieldStyles);
  const styles = useStyles(buildStyles);
  const { palette } = usePremiumTheme();
  /** The value that "Cancel" restores. Null while the panel is closed. */
  const [before, setBefore] = useState<string | null>(null);
  // Serves as text and as flag: an empty string means that the value is missing or invalid, and
  // the field shows its "Choose" text instead.
  const said = kind.isValid(value) ? kind.say(value) : '';
  // An invalid value is remembered as an empty string, so "Cancel" clears it and doesn't bring it
  // back.
  const open = () => {
    dismissKeyboard();
    setBefore(said ? value : '');
  };
  // The parent hears of a change only if the kept value differs from the current one. Opening an
  // empty or valid field and cancelling at once therefore calls nothing.
  const close = (kept: string) => {
    if (kept !== value) onChange(kept);
    setBefore(null);
  };
  // A press on the box counts only while the panel is closed. A second open would overwrite the
  // remembered value with the edited one, and "Cancel" would have nothing to go back to. "Done"
  // keeps a valid value. Otherwise it takes what the inline picker shows. Without such a picker,
  // an empty value stays empty, and an invalid one gives way to the earlier value: if 09:15 was
  // set before, 09:15 returns.
  return (
    <View role="group" aria-label={label} style={field.field}>
      <Text style={field.caption}>{label}</Text>
      <Pressable
        role="button"
        aria-label={`${label}. ${said || kind.choose}`}
        aria-expanded={before !== null}
        onPress={() => before === null && open()}
        style={[field.box, styles.button]}
      >
        <Text style={[styles.value, !said && styles.empty]}>{said || kind.choose}</Text>
        <Icon name={kind.icon} size={20} color={palette.muted} />
      </Pressable>
      {before !== null && (
        <Panel
          kind={kind}
          label={label}
          value={value}
          onChange={onChange}
          onCancel={() => close(before)}
          onDone={() => close(said ? value : (readInlinePicker(kind, value) ?? (value && before)))}
        />
      )}
    </View>
  );
}

/** On an iPhone, the picker in the panel always shows a value, also if the field is empty. Null on other devices. */
function readInlinePicker(kind: FieldKind, value: string): string | null {
  // Both conditions matter. Without a native picker the panel shows a typed field, so there is no
  // displayed date or time that could be taken over.
  const isInline = getDeviceInfo().os === 'ios' && loadDateTimePicker() !== null;
  return isInline ? kind.readPicked(kind.startOfPicker(value)) : null;
}

interface PanelProps extends PickerFieldProps {
  readonly kind: FieldKind;
  onCancel(): void;
  onDone(): void;
}

/** Each choice takes effect at once. "Cancel" restores the old value. */
function Panel({ kind, label, value, onChange, onCancel, onDone }: PanelProps) {
  const field = useStyles(buildFieldStyles);
  const styles = useStyles(buildStyles);
  // Null if there is no native picker, in which case TypedDate is drawn. Going back is wired to
  // onCancel, so leaving the panel that way undoes the choices, just as the button does.
  const Picker = loadDateTimePicker();
  useBackToClose(onCancel);
  return (
    <View style={styles.panel}>
      <Text style={field.caption}>Selected</Text>
      <Text style={styles.value}>{kind.isValid(value) ? kind.say(value) : kind.none}</Text>
      <View style={styles.row}>
        {kind.shortcuts.map((shortcut) => (
          <ChoiceChip key={shortcut.label} label={shortcut.label} onPress={() => onChange(shortcut.value())} />
        ))}
      </View>
      {Picker ? (
        <PhonePicker kind={kind} value={value} onChange={onChange} Picker={Picker} />
      ) : (
        <TypedDate kind={kind.mode} label={label} emptyLabel={kind.choose} value={value} onChange={onChange} />
      )}
      <View style={[styles.row, styles.end]}>
        <ActionButton label="Cancel" tone="plain" onPress={onCancel} />
        <ActionButton label="Done" onPress={onDone} />
      </View>
    </View>
  );
}

interface PhonePickerProps extends Omit<PickerFieldProps, 'label'> {
  readonly kind: FieldKind;
  readonly Picker: ComponentType<DateTimePickerProps>;
}

/**
 * The phone's own calendar or clock. On Android it's a dialog that closes after a choice, on an iPhone part of the
 * panel.
 */
function PhonePicker({ kind, value, onChange, Picker }: PhonePickerProps) {
  const { palette } = usePremiumTheme();
  // Starts as true, so on Android the dialog appears together with the panel. The state is lost
  // when the panel closes, and the next opening shows the dialog again.
  const [isShown, setShown] = useState(true);
  const staysOpen = getDeviceInfo().os === 'ios';
  if (!isShown) return <ChoiceChip label={kind.openPicker} onPress={() => setShown(true)} />;
  // The inline and spinner displays can stay in the panel, while calendar and clock are the forms
  // of the Android dialog. The kind's mode then picks one of the pair.
  const displays = staysOpen
    ? ({ date: 'inline', time: 'spinner' } as const)
    : ({ date: 'calendar', time: 'clock' } as const);
  return (
    <Picker
      mode={kind.mode}
      display={displays[kind.mode]}
      is24Hour={false}
      themeVariant={palette.scheme}
      accentColor={accentTextColour(palette)}
      value={kind.startOfPicker(value)}
      onValueChange={(_event, date) => {
        // On Android this hides the picker before the new value causes a render, so the dialog
        // isn't shown a second time. On iOS it sets true again and changes nothing.
        setShown(staysOpen);
        // A picked date that can't be read gives null and is dropped, so the parent never receives
        // an empty value from the picker.
        const picked = kind.readPicked(date);
        if (picked) onChange(picked);
      }}
      onDismiss={() => setShown(false)}
      onNeutralButtonPress={() => setShown(false)}
    />
  );
}

/**
 * In the button, value grows to fill the row and so pushes the icon to the far edge.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    button: { flexDirection: 'row', alignItems: 'center', gap: PREMIUM_SPACE.sm, paddingHorizontal: PREMIUM_SPACE.md },
    value: { flexGrow: 1, fontSize: 16, color: palette.ink },
    empty: { color: palette.muted },
    panel: {
      gap: PREMIUM_SPACE.sm,
      padding: PREMIUM_SPACE.md,
      borderRadius: 12,
      backgroundColor: palette.canvas,
    },
    row: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
    end: { justifyContent: 'flex-end' },
  });
