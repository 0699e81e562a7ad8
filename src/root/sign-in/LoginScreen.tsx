import { useEffect, useRef, useState } from 'react';
import { Image, Pressable, ScrollView, StyleSheet, Text, type TextInput, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { isOwnerHarboApp } from '@/core/edition/buildVariant';
import { getAppDisplayName } from '@/core/environment/apiEnvironment';
import { authenticateAndReadQuickLogin } from '@/core/session/quickSignIn';
import { useAuth } from '@/core/session/useAuth';
import { errorText } from '@/core/text/errorText';
import { accentText } from '@/core/theme/accentText';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { buildSetting } from '@/platform/buildConfig';
import { deviceInfo } from '@/platform/deviceInfo';
import { showAlert } from '@/platform/dialogs';
import { onKeyboardHeight } from '@/platform/keyboard';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { Icon } from '@/ui/icons/Icon';

import { LoginField } from './LoginField';
import { LoginHelp } from './LoginHelp';
import { loginFieldScrollY, loginScrollPadding } from './loginLayout';
import { ServiceSwitch } from './ServiceSwitch';
import { useQuickSignInAvailable } from './useQuickSignInAvailable';

/** Lets a focus change and the keyboard's first movement settle. */
const SETTLE_MS = 80;

export function LoginScreen() {
  const { login, submitting, user, token } = useAuth();
  const { palette } = usePremiumTheme();
  const { loginCardMaxWidth, isCompact } = useLayoutBreakpoint();
  const styles = useStyles(buildStyles);

  const [identifier, setIdentifier] = useState('');
  const [password, setPassword] = useState('');
  const [passwordShown, setPasswordShown] = useState(false);
  const [keyboardHeight, setKeyboardHeight] = useState(0);
  const [quickBusy, setQuickBusy] = useState(false);
  const [guard, working] = useActionGuard();
  const quickAvailable = useQuickSignInAvailable();

  const scroll = useRef<ScrollView>(null);
  const content = useRef<View>(null);
  const passwordRow = useRef<View>(null);
  const passwordInput = useRef<TextInput>(null);
  const scrollTimer = useRef<ReturnType<typeof setTimeout>>(undefined);

  useEffect(() => onKeyboardHeight(setKeyboardHeight), []);
  useEffect(() => () => clearTimeout(scrollTimer.current), []);

  useEffect(() => {
    if (!autofocusIdentifiers().includes(identifier)) return;
    const timer = setTimeout(() => passwordInput.current?.focus(), SETTLE_MS);
    return () => clearTimeout(timer);
  }, [identifier]);

  const bringPasswordIntoView = () => {
    clearTimeout(scrollTimer.current);
    scrollTimer.current = setTimeout(() => {
      if (!content.current) return;
      passwordRow.current?.measureLayout(content.current, (_left, top) =>
        scroll.current?.scrollTo({ y: loginFieldScrollY(top), animated: true }),
      );
    }, SETTLE_MS);
  };

  const signIn = () => {
    if (submitting) return;
    guard(async () => {
      if (!identifier.trim() || !password.trim()) {
        showAlert(
          'Taarifa hazijakamilika / Missing details',
          'Weka nambari ya simu au barua pepe, na nenosiri / Please enter phone or email and password.',
        );
        return;
      }
      try {
        await login(identifier.trim(), password, { suggestBiometricSave: true });
      } catch (error) {
        showAlert('Imeshindikana kuingia / Login failed', errorText(error, 'Login failed.'));
      }
    });
  };

  const quickSignIn = () => {
    if (submitting) return;
    guard(async () => {
      setQuickBusy(true);
      try {
        const saved = await authenticateAndReadQuickLogin();
        if (saved) await login(saved.identifier, saved.password);
      } catch (error) {
        showAlert('Quick sign-in failed', errorText(error, 'Sign-in failed.'));
      } finally {
        setQuickBusy(false);
      }
    });
  };

  return (
    <SafeAreaView edges={['top', 'bottom']} style={styles.page}>
      <ScrollView
        ref={scroll}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="none"
        showsVerticalScrollIndicator={false}
      >
        <View
          ref={content}
          role="main"
          collapsable={false}
          style={[
            styles.content,
            !isCompact && styles.roomyContent,
            { paddingBottom: loginScrollPadding(deviceInfo().os, keyboardHeight) },
          ]}
        >
          <View style={styles.hero}>
            <Image
              source={require('../../../assets/images/harbo-logo.png')}
              accessibilityLabel="HARBO"
              resizeMode="contain"
              style={styles.logo}
            />
            <Text role="heading" style={styles.title}>
              {isOwnerHarboApp() ? 'Truck Owner HARBO' : getAppDisplayName()}
            </Text>
          </View>

          <View role="form" style={[styles.card, { maxWidth: loginCardMaxWidth }]}>
            {quickAvailable && (
              <ActionButton
                tone="plain"
                icon="finger-print"
                label="Face ID / alama ya kidole"
                accessibilityLabel="Sign in with Face ID or fingerprint"
                busy={quickBusy}
                disabled={submitting}
                onPress={quickSignIn}
              />
            )}
            <ServiceSwitch disabled={submitting || working} />
            <LoginField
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
            />
            <LoginField
              label="Nenosiri / Password"
              icon="lock-closed-outline"
              inputRef={passwordInput}
              rowRef={passwordRow}
              placeholder="Nenosiri / Password"
              autoComplete="current-password"
              textContentType="password"
              secureTextEntry={!passwordShown}
              returnKeyType="go"
              blurOnSubmit={false}
              value={password}
              onChangeText={setPassword}
              onSubmitEditing={signIn}
              onFocus={bringPasswordIntoView}
            >
              <Pressable
                role="button"
                aria-label={passwordShown ? 'Hide password' : 'Show password'}
                hitSlop={12}
                onPress={() => setPasswordShown(!passwordShown)}
                style={styles.eye}
              >
                <Icon name={passwordShown ? 'eye-off-outline' : 'eye-outline'} size={22} color={palette.muted} />
              </Pressable>
            </LoginField>
            <ActionButton
              label="Ingia / Log in"
              accessibilityLabel="Log in"
              busy={submitting}
              disabled={quickBusy}
              onPress={signIn}
            />
            {user?.role_name && !token ? (
              <Text style={styles.role}>Jukumu lako / Your role: {user.role_name}</Text>
            ) : null}
            <LoginHelp />
          </View>
        </View>
      </ScrollView>
    </SafeAreaView>
  );
}

function autofocusIdentifiers(): readonly string[] {
  return buildSetting('autofocusIdentifiers')
    .split(/[\s,]+/)
    .filter(Boolean);
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    page: { flex: 1, backgroundColor: palette.canvas },
    content: { alignItems: 'center', gap: PREMIUM_SPACE.xl, padding: PREMIUM_SPACE.lg, paddingTop: PREMIUM_SPACE.xl },
    roomyContent: { paddingTop: 56 },
    hero: { alignItems: 'center', gap: PREMIUM_SPACE.xs },
    logo: { width: 160, height: 64 },
    title: { fontSize: PREMIUM_TYPE.title, fontWeight: '800', textAlign: 'center', color: palette.ink },
    card: {
      width: '100%',
      gap: PREMIUM_SPACE.lg,
      padding: PREMIUM_SPACE.lg,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
    eye: { minWidth: 44, minHeight: 44, alignItems: 'center', justifyContent: 'center' },
    role: { fontSize: PREMIUM_TYPE.meta, fontWeight: '700', textAlign: 'center', color: accentText(palette) },
  });
