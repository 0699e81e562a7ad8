import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ChromePressable } from '@/navigation/chrome/ChromePressable';
import type { HrScreenProps } from '@/navigation/screens/appScreens';
import { Icon } from '@/ui/icons/Icon';

import { LazyHrScreen } from './LazyHrScreen';

interface EmployeeHomeProps extends HrScreenProps {
  readonly unreadNotices: number;
  /** The open notification panel, if any. It replaces the HR pages. */
  readonly notices: ReactNode;
  onToggleNotices(): void;
}

/** Employees see their own HR pages instead of the module catalogue. */
export function EmployeeHome({ unreadNotices, notices, onToggleNotices, ...hr }: EmployeeHomeProps) {
  const { palette } = usePremiumTheme();
  const styles = useStyles(buildStyles);
  const { top } = useSafeAreaInsets();
  return (
    <>
      <ChromePressable
        aria-label="Notifications"
        aria-expanded={Boolean(notices)}
        onPress={onToggleNotices}
        style={[styles.bar, { marginTop: top }]}
      >
        <Icon name="notifications-outline" size={20} color={palette.ink} />
        <Text style={styles.text}>{notices ? 'My HR' : 'Notifications'}</Text>
        {unreadNotices > 0 && (
          <View style={styles.badge}>
            <Text style={styles.count}>{unreadNotices}</Text>
          </View>
        )}
      </ChromePressable>
      {notices || <LazyHrScreen {...hr} />}
    </>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    bar: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.sm,
      minHeight: 48,
      paddingHorizontal: PREMIUM_SPACE.lg,
      borderBottomWidth: 1,
      borderBottomColor: palette.line,
    },
    text: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    badge: {
      minWidth: 22,
      height: 22,
      alignItems: 'center',
      justifyContent: 'center',
      paddingHorizontal: PREMIUM_SPACE.xs,
      borderRadius: 11,
      backgroundColor: palette.danger,
    },
    count: { fontSize: PREMIUM_TYPE.caption, fontWeight: '800', color: palette.card },
  });
