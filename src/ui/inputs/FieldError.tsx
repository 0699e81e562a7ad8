import { Text } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';

import { buildFieldStyles } from './fieldStyles';

/** Stands under the field that it is about, and is read out when it appears. */
export function FieldError({ message }: { readonly message: string | null | undefined }) {
  const styles = useStyles(buildFieldStyles);
  return message ? (
    <Text aria-live="polite" style={styles.error}>
      {message}
    </Text>
  ) : null;
}
