import { DefaultTheme } from '@react-navigation/native';
import { type PropsWithChildren, useContext } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { initialWindowMetrics } from 'react-native-safe-area-context';
import { PremiumThemeContext, type PremiumThemeValue } from '@/core/theme/PremiumTheme';
import { premiumPaint } from '@/core/theme/paint';
import { type PremiumPalette, premiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ErrorBoundary } from '@/ui/pages/ErrorBoundary';

/** Used if the theme itself has failed. */
const PLAIN_THEME: PremiumThemeValue = {
  preference: 'system',
  palette: premiumPalette('light', 'qim'),
  navigationTheme: DefaultTheme,
  setPreference() {},
};

export function AppErrorBoundary({ children }: PropsWithChildren) {
  return (
    <ErrorBoundary
      name="[AppErrorBoundary]"
      whenFailed={(err, retry) => (
        <StandingTheme>
          <ErrorScreen err={err} onRetry={retry} />
        </StandingTheme>
      )}
    >
      {children}
    </ErrorBoundary>
  );
}

function StandingTheme({ children }: PropsWithChildren) {
  const theme = useContext(PremiumThemeContext) ?? PLAIN_THEME;
  return <PremiumThemeContext value={theme}>{children}</PremiumThemeContext>;
}

interface ErrorScreenProps {
  readonly err: Error;
  onRetry(): void;
}

function ErrorScreen({ err, onRetry }: ErrorScreenProps) {
  const styles = useStyles(buildStyles);
  return (
    <View style={styles.page}>
      <View style={styles.content}>
        <Text role="heading" style={styles.title}>
          Something went wrong
        </Text>
        <Text style={styles.hint}>
          A screen failed to update. Inapata tena: gonga “Jaribu tena / Try again”. Kama bado: funga na fungua app.
        </Text>
        <ActionButton label="Try again / Jaribu tena" accessibilityLabel="Try again" onPress={onRetry} />
        <ScrollView keyboardShouldPersistTaps="handled" style={styles.details}>
          <Text selectable style={styles.message}>
            {err.message}
          </Text>
          {err.stack ? (
            <Text selectable style={styles.stack}>
              {err.stack}
            </Text>
          ) : null}
        </ScrollView>
      </View>
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    page: {
      flex: 1,
      alignItems: 'center',
      padding: 24,
      paddingTop: 32 + (initialWindowMetrics?.insets.top ?? 0),
      backgroundColor: palette.canvas,
    },
    content: { flex: 1, width: '100%', maxWidth: 640, gap: 16 },
    title: { fontSize: 18, fontWeight: '800', color: premiumPaint(palette, 'color', '#991B1B') },
    hint: { fontSize: 14, lineHeight: 20, color: palette.muted },
    details: { flex: 1 },
    message: { fontSize: 14, lineHeight: 20, color: palette.danger },
    stack: { marginTop: 12, fontSize: 11, lineHeight: 16, color: palette.muted },
  });
