import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { translateToSwahili } from '@/core/language/translateToSwahili';
import { SESSION_EXPIRED_SIGN_IN_AGAIN } from '@/core/session/sessionTexts';
import { premiumPaint } from '@/core/theme/paint';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { useFrameWithoutNotice, WindowFrameContext } from '@/ui/dialogs/windowFrame';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

const SignInAgainWindow = createLazyComponent(
  async () => (await import('./sign-in/SignInAgainWindow')).SignInAgainWindow,
);

interface SessionExpiredNoticeProps {
  /** Height of the device's status bar, or 0 if another banner is above this one. */
  readonly top: number;
}

/**
 * Appears above every screen and every window when the session has expired. Until the user signs in again, nothing can
 * be loaded or saved.
 */
export function SessionExpiredNotice({ top }: SessionExpiredNoticeProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildStyles);
  const frame = useFrameWithoutNotice();
  const [isAsking, setAsking] = useState(false);
  return (
    <View style={[styles.notice, { paddingTop: top + 6 }]}>
      <Text role="alert" style={styles.text}>
        {t(translateToSwahili(SESSION_EXPIRED_SIGN_IN_AGAIN), SESSION_EXPIRED_SIGN_IN_AGAIN)}
      </Text>
      <ActionButton label={t('Ingia tena', 'Sign in again')} onPress={() => setAsking(true)} />
      {isAsking && (
        <WindowFrameContext value={frame}>
          <SignInAgainWindow onClose={() => setAsking(false)} />
        </WindowFrameContext>
      )}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    notice: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      justifyContent: 'center',
      gap: PREMIUM_SPACE.sm,
      paddingBottom: 6,
      paddingHorizontal: PREMIUM_SPACE.md,
      backgroundColor: premiumPaint(palette, 'backgroundColor', '#FFF7ED'),
    },
    text: {
      flexShrink: 1,
      fontSize: PREMIUM_TYPE.meta,
      fontWeight: '700',
      color: premiumPaint(palette, 'color', '#9A3412'),
    },
  });
