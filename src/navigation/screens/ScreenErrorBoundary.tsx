/*
 * Catches errors thrown while the children are drawn and puts a message with a Retry button in
 * their place. `ErrorBoundary` does the catching and hands the error and a retry function to
 * `FailedScreen`, which shows the error's own text. Pressing Retry draws the children again, and
 * if they still throw, the message comes back.
 */
import type { PropsWithChildren } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { premiumPaint } from '@/core/theme/paint';
import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CentredPage } from '@/ui/pages/CentredPage';
import { ErrorBoundary } from '@/ui/pages/ErrorBoundary';

interface ScreenErrorBoundaryProps extends PropsWithChildren {
  /** Name of the screen, for the error message. */
  readonly label?: string;
}

/** Shows an error message instead of a screen that crashes. The rest of the app keeps working. */
export function ScreenErrorBoundary({ label, children }: ScreenErrorBoundaryProps) {
  // `||` rather than `??`, so an empty label is also replaced, both in the name given to the
  // boundary and in the heading.
  return (
    <ErrorBoundary
      name={`[ScreenErrorBoundary] ${label || 'screen'}`}
      whenFailed={(err, retry) => <FailedScreen label={label} err={err} onRetry={retry} />}
    >
      {children}
    </ErrorBoundary>
  );
}

interface FailedScreenProps {
  readonly label?: string;
  readonly err: Error;
  onRetry(): void;
}

/**
 * Drawn in place of the children, so it can't use anything they provide. An error thrown in here
 * isn't caught by the same boundary but goes to the next one above.
 */
function FailedScreen({ label, err, onRetry }: FailedScreenProps) {
  const styles = useStyles(buildStyles);
  return (
    <CentredPage testID="screen-error-boundary">
      <View style={styles.content}>
        <Text role="heading" style={styles.title}>
          {`${label || 'This screen'} failed to open`}
        </Text>
        <Text style={styles.hint}>
          You are still signed in. Bottom tabs stay available. Nothing was paid or posted.
        </Text>
        <Text selectable style={styles.message}>
          {err.message}
        </Text>
        <ActionButton label="Retry / Jaribu tena" accessibilityLabel="Retry" onPress={onRetry} />
      </View>
    </CentredPage>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    content: { width: '100%', maxWidth: 480, gap: PREMIUM_SPACE.md },
    title: { fontSize: 18, fontWeight: '800', color: premiumPaint(palette, 'color', '#991B1B') },
    hint: { fontSize: 14, lineHeight: 20, color: palette.muted },
    message: { fontSize: 14, lineHeight: 20, color: palette.danger },
  });
