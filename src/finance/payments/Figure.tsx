/*
 * Shows a name and its value as two separately styled texts, with a space after the name to keep
 * them apart.
 */
import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';

import { buildPaymentWorkspaceStyles } from './workspace/paymentWorkspaceStyles';

export function Figure({ name, value }: { readonly name: string; readonly value: string }) {
  const styles = useStyles(buildPaymentWorkspaceStyles);
  return (
    <View style={styles.figure}>
      <Text style={styles.figureName}>{`${name} `}</Text>
      <Text style={styles.figureValue}>{value}</Text>
    </View>
  );
}
