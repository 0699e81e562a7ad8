import { StyleSheet, Text, View } from 'react-native';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { getAppDisplayName } from '@/core/environment/apiEnvironment';
import { useAuth } from '@/core/session/useAuth';
import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ClosedSeatNote } from '@/navigation/tabs/ClosedSeatNote';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CentredPage } from '@/ui/pages/CentredPage';
import { ReadFailure } from '@/ui/pages/ReadFailure';

interface SignedInPageProps {
  onRetry(): void;
}

/** Appears when a profile tab can't be loaded. Shows who is signed in, and lets them log out. */
export function SignedInPage({ onRetry }: SignedInPageProps) {
  const { user, displayRole, logout } = useAuth();
  const [guard, leaving] = useActionGuard();
  const styles = useStyles(buildStyles);
  return (
    <CentredPage>
      <View style={styles.card}>
        <Text style={styles.app}>{getAppDisplayName()}</Text>
        <View style={styles.person}>
          <Text style={styles.caption}>Umeingia kama / Signed in as</Text>
          <Text role="heading" style={styles.name}>
            {user?.name || user?.email || user?.phone_number || '—'}
          </Text>
          {displayRole ? <Text style={styles.role}>{displayRole}</Text> : null}
        </View>
        <ClosedSeatNote />
        <ReadFailure message="Couldn't load the rest of your profile." onRetry={onRetry} />
        <ActionButton tone="plain" label="Ondoka / Log out" busy={leaving} onPress={() => guard(logout)} />
      </View>
    </CentredPage>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    card: {
      width: '100%',
      maxWidth: 440,
      gap: PREMIUM_SPACE.xl,
      padding: PREMIUM_SPACE.xl,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
    app: { fontSize: PREMIUM_TYPE.meta, fontWeight: '800', color: accentTextColour(palette) },
    person: { alignItems: 'flex-start', gap: PREMIUM_SPACE.xs },
    caption: { fontSize: PREMIUM_TYPE.meta, color: palette.muted },
    name: { fontSize: PREMIUM_TYPE.title, fontWeight: '800', color: palette.ink },
    role: {
      marginTop: PREMIUM_SPACE.xs,
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.xs,
      borderRadius: PREMIUM_RADIUS.pill,
      overflow: 'hidden',
      fontSize: PREMIUM_TYPE.meta,
      fontWeight: '700',
      color: accentTextColour(palette),
      backgroundColor: palette.accentSoft,
    },
  });
