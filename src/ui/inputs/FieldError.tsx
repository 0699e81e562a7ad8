import { Text } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';

import { buildFieldStyles } from './fieldStyles';

interface FieldErrorProps {
  readonly message: string | null | undefined;
  /** By which its field names it. */
  readonly id?: string;
}

/** For the field itself: a screen reader says what is wrong together with its name. */
export function refusedFor(errorId: string, message: string | null | undefined): object | undefined {
  return message ? { 'aria-invalid': true, 'aria-describedby': errorId } : undefined;
}

/** Stands under the field that it is about, and is read out when it appears. */
export function FieldError({ message, id }: FieldErrorProps) {
  const styles = useStyles(buildFieldStyles);
  return message ? (
    <Text id={id} aria-live="polite" style={styles.error}>
      {message}
    </Text>
  ) : null;
}
