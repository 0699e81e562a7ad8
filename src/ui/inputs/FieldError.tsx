import { useEffect, useRef } from 'react';
import { Text } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { followRefusal } from '@/ui/keyboard/refusals';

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

/** Stands under the field that it is about. When it appears, it is read out, and scrolled to if a press led to it. */
export function FieldError({ message, id }: FieldErrorProps) {
  const styles = useStyles(buildFieldStyles);
  const text = useRef<Text>(null);
  // What stood there from the start answers no press.
  const told = useRef(message);
  useEffect(() => {
    const isNew = message !== told.current;
    told.current = message;
    if (text.current && isNew) return followRefusal(text.current);
  }, [message]);
  return message ? (
    <Text ref={text} id={id} aria-live="polite" style={styles.error}>
      {message}
    </Text>
  ) : null;
}
