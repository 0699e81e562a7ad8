import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { selectedAriaProps } from '@/ui/buttons/selectedAriaProps';
import { useBackToClose } from '@/ui/dialogs/useBackToClose';
import { Icon } from '@/ui/icons/Icon';
import { buildFieldStyles } from '@/ui/inputs/fieldStyles';

interface Option {
  readonly id: string;
  readonly label: string;
}

interface ChoiceListProps {
  readonly open: boolean;
  readonly options: readonly Option[];
  readonly selected: string;
  onSelect(id: string): void;
}

/** This list pushes the fields below it down instead of covering them. */
export function ChoiceList({ open, options, selected, onSelect }: ChoiceListProps) {
  const styles = useStyles(buildStyles);
  if (!open) return null;
  return (
    <View style={styles.list}>
      {options.map(({ id, label }) => (
        <Pressable
          key={id}
          role="button"
          aria-label={label}
          {...selectedAriaProps(id === selected)}
          onPress={() => onSelect(id)}
          style={({ pressed }) => [styles.choice, pressed && styles.pressed]}
        >
          <Text style={[styles.text, id === selected && styles.selected]}>{label}</Text>
        </Pressable>
      ))}
    </View>
  );
}

interface ChoiceFieldProps extends Omit<ChoiceListProps, 'open'> {
  readonly label: string;
  /** Text of the selected option. */
  readonly shown: string;
}

export function ChoiceField({ label, shown, onSelect, ...list }: ChoiceFieldProps) {
  const field = useStyles(buildFieldStyles);
  const styles = useStyles(buildStyles);
  const { palette } = usePremiumTheme();
  const [open, setOpen] = useState(false);
  useBackToClose(() => setOpen(false), open);
  return (
    <View role="group" aria-label={label} style={field.field}>
      <Text style={field.caption}>{label}</Text>
      <Pressable
        role="button"
        aria-label={`${label}. ${shown}`}
        aria-expanded={open}
        onPress={() => setOpen(!open)}
        style={[field.box, styles.button]}
      >
        <Text style={[styles.text, styles.shown]}>{shown}</Text>
        <Icon name={open ? 'chevron-up' : 'chevron-down'} size={20} color={palette.muted} />
      </Pressable>
      <ChoiceList
        {...list}
        open={open}
        onSelect={(id) => {
          onSelect(id);
          setOpen(false);
        }}
      />
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    button: { flexDirection: 'row', alignItems: 'center', gap: PREMIUM_SPACE.sm, paddingHorizontal: PREMIUM_SPACE.md },
    shown: { flex: 1 },
    list: {
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    choice: { minHeight: 44, justifyContent: 'center', paddingHorizontal: PREMIUM_SPACE.md },
    pressed: { backgroundColor: palette.accentSoft },
    text: { fontSize: 16, color: palette.ink },
    selected: { fontWeight: '700', color: accentTextColour(palette) },
  });
