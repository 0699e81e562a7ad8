import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FieldError } from '@/ui/inputs/FieldError';

interface ReadFailureProps {
  /** If there is no message, nothing is shown. */
  readonly message: string | null | undefined;
  onRetry(): unknown;
  /** A retry is running. */
  readonly busy?: boolean;
  readonly retryLabel?: string;
  readonly style?: StyleProp<ViewStyle>;
}

/** Says why something couldn't be loaded or reloaded, with a button to retry. */
export function ReadFailure({ message, onRetry, busy, retryLabel = 'Retry', style }: ReadFailureProps) {
  if (!message) return null;
  return (
    <View role="alert" style={[styles.line, style]}>
      <View style={styles.words}>
        <FieldError message={message} />
      </View>
      <ActionButton label={retryLabel} tone="plain" busy={busy} onPress={() => void onRetry()} />
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: PREMIUM_SPACE.sm },
  words: { flexShrink: 1 },
});
