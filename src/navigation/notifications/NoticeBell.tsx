import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ChromeIconButton } from '@/navigation/chrome/ChromeIconButton';

interface NoticeBellProps {
  readonly unread: number;
  readonly open: boolean;
  onToggle(): void;
}

/** Opens and closes the notification panel. */
export function NoticeBell({ unread, open, onToggle }: NoticeBellProps) {
  const styles = useStyles(buildStyles);
  return (
    <View>
      <ChromeIconButton icon="notifications-outline" label="Notifications" expanded={open} onPress={onToggle} />
      {unread > 0 && (
        // The view lets presses through to the bell. A text alone wouldn't, because Android ignores its `pointerEvents`.
        <View style={styles.badge}>
          <Text style={styles.count}>{unread}</Text>
        </View>
      )}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    badge: {
      position: 'absolute',
      top: 2,
      right: 0,
      minWidth: 18,
      paddingHorizontal: PREMIUM_SPACE.xs,
      borderRadius: 9,
      backgroundColor: palette.danger,
      pointerEvents: 'none',
    },
    count: { fontSize: 11, lineHeight: 18, fontWeight: '700', textAlign: 'center', color: palette.card },
  });
