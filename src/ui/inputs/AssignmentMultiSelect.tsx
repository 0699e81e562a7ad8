import { useId, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { premiumPaint } from '@/core/theme/paint';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ButtonPressable } from '@/ui/buttons/ButtonPressable';
import { findOptions } from '@/ui/typeahead/matching';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import type { TypeaheadOption } from '@/ui/typeahead/types';

interface AssignmentMultiSelectProps {
  readonly label: string;
  readonly placeholder: string;
  /** What one option is called, such as "location". */
  readonly noun?: string;
  readonly options: readonly TypeaheadOption[];
  readonly selectedIds: readonly string[];
  onChange(ids: readonly string[]): void;
  /** The search text, if the caller keeps it. */
  readonly query?: string;
  onQueryChange?(text: string): void;
  readonly error?: string | null;
}

/** Selects several records. Typed text alone selects nothing. */
export function AssignmentMultiSelect({
  label,
  placeholder,
  noun = 'location',
  options,
  selectedIds,
  onChange,
  query,
  onQueryChange,
  error,
}: AssignmentMultiSelectProps) {
  const styles = useStyles(buildStyles);
  const [ownQuery, setOwnQuery] = useState('');
  const text = query ?? ownQuery;
  const setText = onQueryChange ?? setOwnQuery;
  const unpicked = text.trim();
  const errorId = useId();
  const offered = options.filter(({ id }) => !selectedIds.includes(String(id)));
  const search = { options: offered, value: text, limit: 1, showInitialOnFocus: true, filtered: false };

  const pick = (option: TypeaheadOption) => {
    const id = String(option.id).trim();
    if (!id) return;
    onChange(selectedIds.includes(id) ? selectedIds : [...selectedIds, id]);
    setText('');
  };

  return (
    <View
      id={`mileage-field-${label}`}
      role="group"
      aria-label={label}
      {...(error && { 'aria-describedby': errorId })}
      style={styles.field}
    >
      <TypeaheadSelect
        label={label}
        placeholder={placeholder}
        value={text}
        onChangeText={setText}
        // Without options, the picker shows the hint below, which says more than "no match".
        options={findOptions(search).total > 0 ? offered : []}
        onSelect={pick}
        searchOnly
        showInitialOnFocus
        showLoadingWhenEmpty={false}
        emptyOptionsHint={options.length > 0 ? 'No matching record, or it is already selected.' : 'No records loaded.'}
        maxVisible={25}
        nativePresentation="inline"
        webPresentation="inline"
      />
      {unpicked !== '' && (
        <Text style={styles.unpicked}>
          {`Searching “${unpicked}”. This is not selected yet. Pick a ${noun} from the results.`}
        </Text>
      )}
      <View style={styles.chips}>
        {selectedIds.length === 0 && (
          <Text style={styles.none}>{`No ${noun} selected. Typed search does not count.`}</Text>
        )}
        {selectedIds.map((id) => (
          <Chip
            key={id}
            name={options.find((option) => String(option.id) === id)?.label ?? id}
            onRemove={() => onChange(selectedIds.filter((selected) => selected !== id))}
          />
        ))}
      </View>
      {error ? (
        <View id={errorId} aria-live="polite" style={styles.errorBox}>
          <Text style={styles.error}>{error}</Text>
        </View>
      ) : null}
    </View>
  );
}

function Chip({ name, onRemove }: { readonly name: string; onRemove(): void }) {
  const styles = useStyles(buildStyles);
  return (
    <View style={styles.chip}>
      <Text style={styles.chipText}>{`Selected: ${name}`}</Text>
      <ButtonPressable
        aria-label={`Remove ${name}`}
        onPress={onRemove}
        style={({ pressed }) => [styles.remove, pressed && styles.pressed]}
      >
        <Text style={styles.removeText}>Remove</Text>
      </ButtonPressable>
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    field: { gap: PREMIUM_SPACE.sm },
    unpicked: {
      fontSize: PREMIUM_TYPE.meta,
      lineHeight: 18,
      fontWeight: '600',
      color: premiumPaint(palette, 'color', '#C2410C'),
    },
    chips: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
    none: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
    chip: {
      maxWidth: '100%',
      flexDirection: 'row',
      alignItems: 'center',
      paddingLeft: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.success,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.successSoft,
    },
    chipText: { flexShrink: 1, fontSize: 14, fontWeight: '600', color: palette.success },
    remove: { minHeight: 44, justifyContent: 'center', paddingHorizontal: PREMIUM_SPACE.md },
    removeText: { fontSize: 14, fontWeight: '700', color: palette.danger },
    pressed: { opacity: 0.6 },
    errorBox: {
      padding: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: premiumPaint(palette, 'borderColor', '#FCD34D'),
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: premiumPaint(palette, 'backgroundColor', '#FFFBEB'),
    },
    error: { fontSize: 14, lineHeight: 20, color: premiumPaint(palette, 'color', '#92400E') },
  });
