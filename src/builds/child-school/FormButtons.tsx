/*
 * Draws a row with a save button that grows to fill it and, while editing is true, a plain Cancel
 * button beside it. It keeps no state, so what either press does is up to the callbacks it is
 * given.
 */
import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { ActionButton } from '@/ui/buttons/ActionButton';
import type { IconName } from '@/ui/icons/Icon';

interface FormButtonsProps {
  readonly icon: IconName;
  readonly saveLabel: string;
  readonly editing: boolean;
  onSave(): void;
  onCancel(): void;
}

export function FormButtons({ icon, saveLabel, editing, onSave, onCancel }: FormButtonsProps) {
  return (
    <View style={styles.row}>
      <ActionButton icon={icon} label={saveLabel} onPress={onSave} style={styles.save} />
      {editing && <ActionButton tone="plain" label="Cancel" onPress={onCancel} />}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
  save: { flexGrow: 1 },
});
