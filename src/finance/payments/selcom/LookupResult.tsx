import { Pressable, Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';

import { buildPaymentStyles } from '../paymentStyles';
import type { SelcomRecipientLookup } from './payoutLookup';

interface LookupResultProps {
  readonly lookup: SelcomRecipientLookup;
  readonly isConfirmed: boolean;
  onConfirm(): void;
}

/** Selcom's answer about an account. The user has to confirm that it is the right person. */
export function LookupResult({ lookup, isConfirmed, onConfirm }: LookupResultProps) {
  const styles = useStyles(buildPaymentStyles);
  const confirmText = isConfirmed ? 'Recipient confirmed' : `Confirm intended recipient: ${lookup.name}`;
  return (
    <View role="group" aria-label="Look-up result" style={styles.innerBox}>
      {lookup.label !== '' && <Text style={styles.text}>{lookup.label}</Text>}
      {lookup.name !== '' && (
        <Pressable role="button" aria-label={confirmText} hitSlop={12} onPress={onConfirm}>
          <Text style={isConfirmed ? styles.success : styles.link}>{confirmText}</Text>
        </Pressable>
      )}
      {lookup.figures.map((figure) => (
        <Text key={figure} style={styles.hint}>
          {figure}
        </Text>
      ))}
    </View>
  );
}
