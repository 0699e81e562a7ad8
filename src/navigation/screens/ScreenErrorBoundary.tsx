import { Component, type ErrorInfo, type PropsWithChildren } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { premiumPaint } from '@/core/theme/paint';
import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { log } from '@/platform/log';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CentredPage } from '@/ui/pages/CentredPage';

interface ScreenErrorBoundaryProps extends PropsWithChildren {
  /** The name of what it wraps. */
  readonly label?: string;
}

interface ErrorState {
  readonly err: Error | null;
}

/** Keeps a screen that can't be drawn from taking the rest of the app with it. */
export class ScreenErrorBoundary extends Component<ScreenErrorBoundaryProps, ErrorState> {
  override state: ErrorState = { err: null };

  static getDerivedStateFromError(thrown: unknown): ErrorState {
    return { err: thrown instanceof Error ? thrown : new Error(String(thrown)) };
  }

  override componentDidCatch(thrown: unknown, { componentStack }: ErrorInfo) {
    const message = thrown instanceof Error ? thrown.message : String(thrown);
    log.error(`[ScreenErrorBoundary] ${this.props.label || 'screen'} ${message}${componentStack ?? ''}`);
  }

  override render() {
    const { err } = this.state;
    if (!err) return this.props.children;
    return <FailedScreen label={this.props.label} err={err} onRetry={() => this.setState({ err: null })} />;
  }
}

interface FailedScreenProps {
  readonly label?: string;
  readonly err: Error;
  onRetry(): void;
}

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
