import { useState } from 'react';
import { Pressable, StyleSheet } from 'react-native';

import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { Icon } from '@/ui/icons/Icon';

import { LoginField, type LoginFieldProps } from './LoginField';

export function PasswordField(props: Omit<LoginFieldProps, 'label' | 'icon' | 'children'>) {
  const { palette } = usePremiumTheme();
  const [isShown, setIsShown] = useState(false);
  return (
    <LoginField
      {...props}
      label="Nenosiri / Password"
      icon="lock-closed-outline"
      placeholder="Nenosiri / Password"
      autoComplete="current-password"
      textContentType="password"
      secureTextEntry={!isShown}
    >
      <Pressable
        role="button"
        aria-label={isShown ? 'Hide password' : 'Show password'}
        hitSlop={12}
        onPress={() => setIsShown(!isShown)}
        style={styles.eye}
      >
        <Icon name={isShown ? 'eye-off-outline' : 'eye-outline'} size={22} color={palette.muted} />
      </Pressable>
    </LoginField>
  );
}

const styles = StyleSheet.create({
  eye: { minWidth: 44, minHeight: 44, alignItems: 'center', justifyContent: 'center' },
});
