import { useEffect, useRef } from 'react';
import { Text, type TextInstance } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { registerFieldError } from '@/ui/keyboard/registerFieldError';

import { buildFieldStyles } from './fieldStyles';

interface FieldErrorProps {
  readonly message: string | null | undefined;
  /** The field refers to its error by this id. */
  readonly id?: string;
}

/** Makes screen readers read the error together with the field's name. */
export function invalidFieldProps(errorId: string, message: string | null | undefined): object | undefined {
  return message ? { 'aria-invalid': true, 'aria-describedby': errorId } : undefined;
}

/** An error below a field. Screen readers announce it. If it follows a press on a button, the page scrolls to it. */
export function FieldError({ message, id }: FieldErrorProps) {
  const styles = useStyles(buildFieldStyles);
  const text = useRef<TextInstance>(null);
  // An error from the start isn't the result of a press.
  const told = useRef(message);
  useEffect(() => {
    const isNew = message !== told.current;
    told.current = message;
    if (text.current && isNew) return registerFieldError(text.current);
  }, [message]);
  return message ? (
    <Text ref={text} id={id} accessibilityLiveRegion="polite" style={styles.error}>
      {message}
    </Text>
  ) : null;
}
