import type { PropsWithChildren } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { selectedStyle, selectedTextColour } from '@/core/theme/selectedStyle';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { Icon, type IconName } from '@/ui/icons/Icon';
import { SideScroll } from '@/ui/lists/SideScroll';

import { selectedAriaProps } from './selectedAriaProps';

interface FilterChipProps {
  readonly label: string;
  /** Number of records, such as 12, or "500+" while more are loading. */
  readonly count?: number | string;
  readonly selected?: boolean;
  /** Use "tab" for chips inside a tab list. */
  readonly role?: 'button' | 'tab';
  /** The filter has no effect at the moment. */
  readonly disabled?: boolean;
  onPress(): void;
}

/** Looks small, but a finger can press a larger area around it. */
export function FilterChip({
  label,
  count,
  selected = false,
  role = 'button',
  disabled = false,
  onPress,
}: FilterChipProps) {
  const styles = useStyles(buildStyles);
  const { isWide } = useLayoutBreakpoint();
  const text = count === undefined ? label : `${label} (${count})`;
  return (
    <Pressable
      role={role}
      aria-label={text}
      {...(role === 'tab' ? { 'aria-selected': selected } : selectedAriaProps(selected))}
      disabled={disabled}
      onPress={onPress}
      style={[styles.target, isWide && styles.pointed, disabled && styles.disabled]}
    >
      {({ pressed }) => (
        <View style={[styles.chip, isWide && styles.slim, selected && styles.selected, pressed && styles.pressed]}>
          <Text style={[styles.text, selected && styles.selectedText]}>{text}</Text>
        </View>
      )}
    </Pressable>
  );
}

interface FilterChipRowProps extends PropsWithChildren {
  /** Tells screen readers what the chips choose. */
  readonly label: string;
  /** Wraps onto several lines, instead of one that scrolls sideways. */
  readonly wraps?: boolean;
  /** For a page that has margins itself. The first chip then lines up with the text above. */
  readonly withoutMargin?: boolean;
  /** Distinguishes two rows that begin with the same label. */
  readonly icon?: IconName;
}

export function FilterChipRow({ label, wraps = false, withoutMargin = false, icon, children }: FilterChipRowProps) {
  const styles = useStyles(buildStyles);
  const { palette } = usePremiumTheme();
  if (wraps) {
    return (
      <View role="group" aria-label={label} style={[styles.row, styles.wrapping, withoutMargin && styles.flush]}>
        {children}
      </View>
    );
  }
  return (
    <SideScroll label={label} style={[styles.line, withoutMargin && styles.wide]} contentStyle={styles.row}>
      {icon && <Icon name={icon} size={18} color={palette.muted} />}
      {children}
    </SideScroll>
  );
}

interface FilterChipsProps<Value extends string> extends Omit<FilterChipRowProps, 'children'> {
  readonly choices: readonly { readonly value: Value; readonly label: string; readonly count?: number | string }[];
  readonly chosen: Value;
  onChoose(value: Value): void;
}

/** Chips above a list, one of which is selected. */
export function FilterChips<Value extends string>({ choices, chosen, onChoose, ...row }: FilterChipsProps<Value>) {
  return (
    <FilterChipRow {...row}>
      {choices.map(({ value, label, count }) => (
        <FilterChip
          key={value}
          label={label}
          count={count}
          selected={value === chosen}
          onPress={() => onChoose(value)}
        />
      ))}
    </FilterChipRow>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    line: { flexGrow: 0 },
    // Chips that are scrolled away disappear at the edge of the page.
    wide: { marginHorizontal: -PREMIUM_SPACE.md },
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      columnGap: PREMIUM_SPACE.sm,
      paddingHorizontal: PREMIUM_SPACE.md,
    },
    wrapping: { flexWrap: 'wrap', maxWidth: '100%' },
    flush: { paddingHorizontal: 0 },
    target: { minWidth: 44, minHeight: 44, justifyContent: 'center' },
    // A mouse needs less room than a finger.
    pointed: { minHeight: 38 },
    chip: {
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: 7,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.pill,
      backgroundColor: palette.card,
    },
    slim: { paddingHorizontal: 10, paddingVertical: 6 },
    selected: selectedStyle(palette),
    pressed: { opacity: 0.7 },
    disabled: { opacity: 0.5 },
    text: { fontSize: PREMIUM_TYPE.meta, fontWeight: '600', textAlign: 'center', color: palette.ink },
    selectedText: { fontWeight: '700', color: selectedTextColour(palette) },
  });
