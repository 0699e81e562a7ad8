import { useState } from 'react';
import { Pressable, StyleSheet } from 'react-native';

import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { Icon } from '@/ui/icons/Icon';

import { FormTextField, type FormTextFieldProps } from './FormTextField';

/** Hides the password until the user presses the eye. */
export function PasswordField(props: Omit<FormTextFieldProps, 'children' | 'number'>) {
  const [isShown, setShown] = useState(false);
  const { palette } = usePremiumTheme();
  return (
    <FormTextField {...props} secureTextEntry={!isShown} autoCapitalize="none" autoCorrect={false}>
      <Pressable
        role="button"
        aria-label={isShown ? 'Hide password' : 'Show password'}
        onPress={() => setShown(!isShown)}
        style={styles.eye}
      >
        <Icon name={isShown ? 'eye-off-outline' : 'eye-outline'} size={22} color={palette.muted} />
      </Pressable>
    </FormTextField>
  );
}

const styles = StyleSheet.create({ eye: { width: 44, alignItems: 'center', justifyContent: 'center' } });
