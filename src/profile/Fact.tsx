import { StyleSheet, Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

interface FactProps {
  readonly label: string;
  readonly value: string;
  readonly hint?: string;
}

/** A value that can't be edited here. */
export function Fact({ label, value, hint }: FactProps) {
  const styles = useStyles(buildCardPageStyles);
  return (
    <View style={layout.fact}>
      <Text style={styles.strong}>{label}</Text>
      <Text style={styles.text}>{value}</Text>
      {hint && <Text style={styles.hint}>{hint}</Text>}
    </View>
  );
}

const layout = StyleSheet.create({ fact: { gap: 2, paddingVertical: 4 } });
