import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';

interface ChoiceRowProps<Value extends string> {
  /** What is chosen, for whoever hears it. */
  readonly label: string;
  readonly choices: readonly { readonly value: Value; readonly label: string }[];
  readonly chosen: Value;
  onChoose(value: Value): void;
}

/** One out of a few, all in sight. */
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
  // A long one takes two lines.
  choice: { maxWidth: '100%' },
});
