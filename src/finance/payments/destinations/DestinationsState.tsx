import { ActivityIndicator, View } from 'react-native';

import type { Loaded } from '@/core/actions/loaded';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FieldError } from '@/ui/inputs/FieldError';

import { buildPaymentStyles } from '../paymentStyles';

interface DestinationsStateProps {
  readonly list: Loaded<unknown>;
  onRetry(): void;
}

/** Tells a list of saved accounts that is on its way, or couldn't be read, from an empty one. */
export function DestinationsState({ list, onRetry }: DestinationsStateProps) {
  const styles = useStyles(buildPaymentStyles);
  const { palette } = usePremiumTheme();
  if (list.status === 'loading') return <ActivityIndicator aria-label="Loading" color={palette.muted} />;
  if (list.status === 'ready') return null;
  return (
    <View style={styles.head}>
      <View style={styles.shrinks}>
        <FieldError message={list.message} />
      </View>
      <ActionButton tone="plain" label="Retry" onPress={onRetry} />
    </View>
  );
}
