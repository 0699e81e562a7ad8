/*
 * Puts an Edit and a Delete button side by side for one entry and leaves the work to the caller.
 */
import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { ActionButton } from '@/ui/buttons/ActionButton';

interface EntryButtonsProps {
  /** Title of the entry, for screen readers. */
  readonly entry: string;
  onEdit(): void;
  /**
   * Called as soon as the button is pressed, without a question first.
   */
  onDelete(): void;
}

export function EntryButtons({ entry, onEdit, onDelete }: EntryButtonsProps) {
  return (
    <View style={styles.row}>
      <ActionButton
        tone="plain"
        icon="pencil"
        label="Edit"
        accessibilityLabel={`Edit ${entry}`}
        onPress={onEdit}
        style={styles.button}
      />
      <ActionButton
        tone="danger"
        icon="trash"
        label="Delete"
        accessibilityLabel={`Delete ${entry}`}
        onPress={onDelete}
        style={styles.button}
      />
    </View>
  );
}

/**
 * Both buttons start from 120 points and share the remaining width equally. In a row narrower than
 * 240 points plus the gap, the second moves below the first.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
  button: { flexGrow: 1, flexBasis: 120, minHeight: 44, paddingVertical: PREMIUM_SPACE.sm },
});
