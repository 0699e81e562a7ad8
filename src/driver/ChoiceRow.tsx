import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';

interface ChoiceRowProps<Value extends string> {
  /** Name of the group for screen readers. */
  readonly label: string;
  readonly choices: readonly { readonly value: Value; readonly label: string }[];
  readonly chosen: Value;
  onChoose(value: Value): void;
}

/** Lets the user choose one of a few options, all visible at once. */
export function ChoiceRow<Value extends string>({ label, choices, chosen, onChoose }: ChoiceRowProps<Value>) {
  return (
    <View role="group" aria-label={label} style={styles.row}>
      {choices.map((choice) => (
        <View key={choice.value} style={styles.choice}>
          <ChoiceChip label={choice.label} selected={choice.value === chosen} onPress={() => onChoose(choice.value)} />
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
  // Lets a long label wrap.
  choice: { maxWidth: '100%' },
});
