import { useEffect, useRef, useState } from 'react';
import { StyleSheet, Text, type TextInputInstance, type ViewInstance } from 'react-native';

import { useAuth } from '@/core/session/useAuth';
import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { getBuildSetting } from '@/platform/buildConfig';
import { ActionButton } from '@/ui/buttons/ActionButton';

import { LoginField } from './LoginField';
import { LoginHelp } from './LoginHelp';
import { KEYBOARD_SETTLE_MS } from './loginLayout';
import { PasswordField } from './PasswordField';
import { ServiceSwitch } from './ServiceSwitch';
import { useQuickSignInAvailable } from './useQuickSignInAvailable';
import { useSignIn } from './useSignIn';

interface SignInFormProps {
  /** Called with the row of the field that gets the focus, because the keyboard may cover it, and with null on blur. */
  onFocusedRow(row: ViewInstance | null): void;
}

export function SignInForm({ onFocusedRow }: SignInFormProps) {
  const styles = useStyles(buildStyles);
  const { user, token } = useAuth();
  const { signIn, quickSignIn, submitting, quickBusy, working } = useSignIn();
  const quickAvailable = useQuickSignInAvailable();
  const [identifier, setIdentifier] = useState('');
  const [password, setPassword] = useState('');
  const identifierRow = useRef<ViewInstance>(null);
  const passwordRow = useRef<ViewInstance>(null);
  const passwordInput = useRef<TextInputInstance>(null);

  useEffect(() => {
    if (!autofocusIdentifiers().includes(identifier)) return;
    const timer = setTimeout(() => passwordInput.current?.focus(), KEYBOARD_SETTLE_MS);
    return () => clearTimeout(timer);
  }, [identifier]);

  const send = () => signIn(identifier, password);
  return (
    <>
      {quickAvailable && (
        <ActionButton
          tone="plain"
          icon="finger-print"
          label="Face ID / alama ya kidole"
          busy={quickBusy}
          disabled={submitting}
          onPress={quickSignIn}
        />
      )}
      <ServiceSwitch disabled={submitting || working} />
      <LoginField
        rowRef={identifierRow}
        label="Simu au barua pepe / Phone or email"
        icon="person-outline"
        placeholder="0712345678 au ali@example.com"
        autoComplete="username"
        textContentType="username"
        returnKeyType="next"
        blurOnSubmit={false}
        value={identifier}
        onChangeText={setIdentifier}
        onSubmitEditing={() => passwordInput.current?.focus()}
        onFocus={() => onFocusedRow(identifierRow.current)}
        onBlur={() => onFocusedRow(null)}
      />
      <PasswordField
        inputRef={passwordInput}
        rowRef={passwordRow}
        returnKeyType="go"
        blurOnSubmit={false}
        value={password}
        onChangeText={setPassword}
        onSubmitEditing={send}
        onFocus={() => onFocusedRow(passwordRow.current)}
        onBlur={() => onFocusedRow(null)}
      />
      <ActionButton label="Ingia / Log in" busy={submitting} disabled={quickBusy} onPress={send} />
      {user?.role_name && !token ? <Text style={styles.role}>Jukumu lako / Your role: {user.role_name}</Text> : null}
      <LoginHelp />
    </>
  );
}

function autofocusIdentifiers(): readonly string[] {
  return getBuildSetting('autofocusIdentifiers')
    .split(/[\s,]+/)
    .filter(Boolean);
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    role: { fontSize: PREMIUM_TYPE.meta, fontWeight: '700', textAlign: 'center', color: accentTextColour(palette) },
  });
