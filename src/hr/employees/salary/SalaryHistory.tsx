/*
 * Shows one line of text for each entry of the salary history, in the order given, or a hint if
 * there are none. The lines are selectable, so their text can be copied.
 */
import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { type SalaryProfile, salaryHistoryText } from './salaryProfile';

export function SalaryHistory({ history }: Pick<SalaryProfile, 'history'>) {
  const styles = useStyles(buildCardPageStyles);
  return (
    <View>
      {history.length === 0 && <Text style={styles.hint}>No salary history yet.</Text>}
      {history.map((entry, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two entries may say the same
        <Text key={index} selectable style={styles.hint}>
          {salaryHistoryText(entry)}
        </Text>
      ))}
    </View>
  );
}
