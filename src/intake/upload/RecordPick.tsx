/*
 * Renders one record field: a typeahead with a status line under it that tells whether a record is
 * confirmed, merely suggested or still open. The parent holds the value, so a pick leaves through
 * `onChange` and returns as `value`. Once locked, a plain label replaces the typeahead, while the
 * status line still names the chosen record.
 */
import { Text, View } from 'react-native';

import type { Loaded } from '@/core/actions/loaded';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ChoicePick } from '@/ui/typeahead/ChoicePick';
import type { PickerChoice } from '@/ui/typeahead/choicePickerProps';

interface RecordPickProps {
  readonly label: string;
  readonly value: PickerChoice;
  readonly options: Loaded<readonly PickerChoice[]>;
  /** What the server suggests. The user still has to choose a record. */
  readonly suggested?: readonly string[];
  readonly isLocked: boolean;
  onChange(value: PickerChoice): void;
}

/** Chooses a record that the document is posted to. Clearing the field removes the choice. */
export function RecordPick({ label, value, options, suggested = [], isLocked, onChange }: RecordPickProps) {
  const styles = useStyles(buildCardPageStyles);
  // An empty id is what counts as no choice, whatever the label says. With suggestions A and B, an
  // unlocked empty field reads "Suggested only: A, B." and a locked one reads "Not confirmed".
  const isChosen = value.id !== '';
  return (
    <View style={[styles.field, { gap: PREMIUM_SPACE.xs }]}>
      {isLocked ? (
        <Text style={styles.strong}>{label}</Text>
      ) : (
        <ChoicePick label={label} value={value} options={options} onChange={onChange} />
      )}
      {!isChosen && !isLocked && suggested.length > 0 ? (
        <Text style={styles.message}>{`Suggested only: ${suggested.join(', ')}. Confirm the real record.`}</Text>
      ) : (
        <Text style={styles.hint}>{isChosen ? `Confirmed: ${value.label}` : 'Not confirmed'}</Text>
      )}
    </View>
  );
}
