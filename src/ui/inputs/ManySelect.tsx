import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { selectedStyle } from '@/core/theme/selectedStyle';
import { useStyles } from '@/core/theme/useStyles';
import { ButtonPressable } from '@/ui/buttons/ButtonPressable';
import { selectedAriaProps } from '@/ui/buttons/selectedAriaProps';

import { FormTextField } from './FormTextField';

interface ManyOption {
  readonly id: string | number;
  readonly label: string;
  readonly subtitle?: string;
}

interface ManySelectProps {
  readonly label: string;
  readonly placeholder: string;
  readonly query: string;
  onQueryChange(text: string): void;
  /** The options that match `query`, already sorted. */
  readonly options: readonly ManyOption[];
  /** In the order in which they were selected. */
  readonly selected: readonly ManyOption[];
  onToggle(option: ManyOption): void;
  readonly hint: string;
  /** Shown if there are no options. */
  readonly emptyText: string;
}

/** More rows would slow down every press. */
const MOST_ROWS = 80;

/** Selects several records from a searchable list, which stays open. */
export function ManySelect(props: ManySelectProps) {
  const { label, placeholder, query, onQueryChange, options, selected, onToggle, hint, emptyText } = props;
  const styles = useStyles(buildStyles);
  const picked = new Set(selected.map(({ id }) => id));
  return (
    <View style={styles.field}>
      <FormTextField
        label={label}
        placeholder={placeholder}
        autoCapitalize="none"
        autoCorrect={false}
        value={query}
        onChangeText={onQueryChange}
      />
      {selected.length > 0 && (
        <View role="group" aria-label={`Selected (${selected.length})`} style={styles.picked}>
          <Text style={styles.caption}>{`Selected (${selected.length})`}</Text>
          <ScrollView style={styles.chips} nestedScrollEnabled keyboardShouldPersistTaps="handled">
            <View style={styles.row}>
              {selected.map((option) => (
                <ButtonPressable
                  key={option.id}
                  aria-label={`Remove ${nameOf(option)}`}
                  onPress={() => onToggle(option)}
                  style={({ pressed }) => [styles.chip, pressed && styles.pressed]}
                >
                  <Text style={styles.chipText}>{nameOf(option)}</Text>
                  <Text style={styles.chipText}>×</Text>
                </ButtonPressable>
              ))}
            </View>
          </ScrollView>
        </View>
      )}
      <Text style={styles.hint}>{hint}</Text>
      {options.length === 0 && <Text style={styles.text}>{emptyText}</Text>}
      <ScrollView style={styles.options} nestedScrollEnabled keyboardShouldPersistTaps="handled">
        {options.slice(0, MOST_ROWS).map((option) => {
          const isPicked = picked.has(option.id);
          return (
            <Pressable
              key={option.id}
              role="button"
              aria-label={nameOf(option)}
              {...selectedAriaProps(isPicked)}
              onPress={() => onToggle(option)}
              style={({ pressed }) => [styles.option, isPicked && styles.isPicked, pressed && styles.pressed]}
            >
              <View style={styles.facts}>
                <Text style={styles.name}>{option.label}</Text>
                {option.subtitle && <Text style={styles.hint}>{option.subtitle}</Text>}
              </View>
              <Text style={styles.hint}>{isPicked ? '✓ Selected' : 'Tap to select'}</Text>
            </Pressable>
          );
        })}
      </ScrollView>
      {options.length > MOST_ROWS && (
        <Text style={styles.hint}>{`Showing first ${MOST_ROWS} matches — narrow your search to find more.`}</Text>
      )}
    </View>
  );
}

function nameOf({ label, subtitle }: ManyOption): string {
  return subtitle ? `${label} · ${subtitle}` : label;
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    field: { gap: PREMIUM_SPACE.sm },
    picked: {
      gap: 6,
      padding: PREMIUM_SPACE.md,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.canvas,
    },
    caption: { fontSize: PREMIUM_TYPE.meta, fontWeight: '700', color: palette.ink },
    chips: { maxHeight: 148 },
    row: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
    chip: {
      minHeight: 44,
      maxWidth: '100%',
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.sm,
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: 6,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    chipText: { flexShrink: 1, fontSize: PREMIUM_TYPE.meta, lineHeight: 18, fontWeight: '600', color: palette.ink },
    hint: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
    text: { fontSize: 14, lineHeight: 20, color: palette.ink },
    options: { maxHeight: 260 },
    option: {
      minHeight: 44,
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      justifyContent: 'space-between',
      columnGap: PREMIUM_SPACE.md,
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: 6,
      borderRadius: PREMIUM_RADIUS.control,
    },
    isPicked: { backgroundColor: selectedStyle(palette).backgroundColor },
    pressed: { opacity: 0.7 },
    facts: { flexGrow: 1, flexBasis: 120, maxWidth: '100%' },
    name: { fontSize: PREMIUM_TYPE.body, fontWeight: '600', color: palette.ink },
  });
