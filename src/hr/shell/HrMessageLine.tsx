import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { sessionExpiry } from '@/core/http/sessionExpiry';
import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ChromeIconButton } from '@/navigation/chrome/ChromeIconButton';
import { useKeyboardCoveredInset } from '@/ui/keyboard/overlapStore';

import { useHrShell, useHrState } from './hrShellContext';

/** The result of the last press. Below the scrolling page, so that it is visible wherever the button is. */
export function HrMessageLine() {
  const styles = useStyles(buildStyles);
  const { onMessage } = useHrShell();
  const message = useHrState((state) => state.message);
  const isGood = useHrState((state) => state.tone === 'ok');
  const isRead = useHrState((state) => state.isMessageRead);
  const keyboard = useKeyboardCoveredInset();
  // Removes the message that the session has ended, once the user has signed in again.
  const forget = useEffectEvent(() => {
    if (!isGood) onMessage('');
  });
  useEffect(() => sessionExpiry.subscribe((now) => now.isExpired || forget()), []);
  if (!message) return null;
  // A new message appears above the keyboard. Later, the keyboard may cover it, because fields and lists need the room.
  const place = { marginBottom: isRead ? 0 : keyboard };
  return (
    <View role={isGood ? 'status' : 'alert'} style={[styles.line, isGood ? styles.good : styles.bad, place]}>
      <Text style={[styles.text, isGood ? styles.goodText : styles.badText]}>{message}</Text>
      <ChromeIconButton icon="close" label="Close message" onPress={() => onMessage('')} />
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    line: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.sm,
      paddingLeft: PREMIUM_SPACE.md,
      borderTopWidth: 1,
    },
    text: { flex: 1, paddingVertical: PREMIUM_SPACE.sm, fontSize: 14, lineHeight: 20, fontWeight: '700' },
    good: { borderTopColor: palette.success, backgroundColor: palette.successSoft },
    goodText: { color: palette.success },
    bad: { borderTopColor: palette.danger, backgroundColor: palette.dangerSoft },
    badText: { color: palette.danger },
  });
