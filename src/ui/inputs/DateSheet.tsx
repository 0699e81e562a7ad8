import { type ComponentType, use, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { formatLocalYmd } from '@/core/time/deviceDay';
import type { DateTimePickerProps } from '@/platform/datePicker';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { BACKDROP_COLOUR, OverlayWindow } from '@/ui/dialogs/OverlayWindow';

import { commitPickedDate, getInitialCalendarDate } from './pickedDate';

interface DateSheetProps {
  readonly Picker: ComponentType<DateTimePickerProps>;
  readonly title?: string;
  readonly value: string;
  readonly allowEmpty: boolean;
  onCommit(ymd: string): void;
  onClose(): void;
}

/** The calendar on iPhones, where the date picker comes without a dialog. */
export function DateSheet({ Picker, title, value, allowEmpty, onCommit, onClose }: DateSheetProps) {
  const styles = useStyles(buildStyles);
  const { palette } = usePremiumTheme();
  const bottom = use(SafeAreaInsetsContext)?.bottom ?? 0;
  const [picked, setPicked] = useState(() => getInitialCalendarDate(value));

  const commit = (pickedText: string) => {
    const date = commitPickedDate('', pickedText, allowEmpty, value);
    if (date !== null) onCommit(date);
    onClose();
  };

  return (
    <OverlayWindow animationType="fade" aria-label={title ?? 'Calendar'} onRequestClose={onClose}>
      <View style={styles.page}>
        <Pressable aria-hidden tabIndex={-1} onPress={onClose} style={styles.shade} />
        <View style={[styles.sheet, { paddingBottom: PREMIUM_SPACE.lg + bottom }]}>
          {title ? (
            <Text role="heading" style={styles.title}>
              {title}
            </Text>
          ) : null}
          <Picker
            mode="date"
            display="inline"
            themeVariant={palette.scheme}
            accentColor={accentTextColour(palette)}
            value={picked}
            onValueChange={(_event, date) => setPicked(date)}
          />
          <View style={styles.actions}>
            {allowEmpty && <ActionButton tone="quiet" label="Clear" onPress={() => commit('')} style={styles.action} />}
            <ActionButton tone="plain" label="Cancel" onPress={onClose} style={styles.action} />
            <ActionButton label="Done" onPress={() => commit(formatLocalYmd(picked))} style={styles.action} />
          </View>
        </View>
      </View>
    </OverlayWindow>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    page: { flex: 1, justifyContent: 'flex-end', alignItems: 'center' },
    shade: { ...StyleSheet.absoluteFill, backgroundColor: BACKDROP_COLOUR },
    sheet: {
      width: '100%',
      maxWidth: 480,
      gap: PREMIUM_SPACE.md,
      padding: PREMIUM_SPACE.lg,
      borderTopLeftRadius: PREMIUM_RADIUS.card,
      borderTopRightRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
    title: { fontSize: 18, fontWeight: '800', color: palette.ink },
    actions: { flexDirection: 'row', gap: PREMIUM_SPACE.sm },
    action: { flex: 1 },
  });
