import { StyleSheet, Text, View } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { premiumPaint } from '@/core/theme/paint';
import { PREMIUM_CHROME, PREMIUM_RADIUS, PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ChromePressable } from '@/navigation/chrome/ChromePressable';

import type { TruckDocumentExpiryCounts } from './load/dashboardData';
import type { OpenModuleFromHome } from './openModuleFromHome';

interface TruckDocumentsBannerProps {
  readonly counts: TruckDocumentExpiryCounts;
  readonly onOpen: OpenModuleFromHome;
}

/** Hidden if no truck documents are expired or expiring. */
export function TruckDocumentsBanner({ counts: { expiringCount, expiredCount }, onOpen }: TruckDocumentsBannerProps) {
  const styles = useStyles(buildStyles);
  if (expiringCount === 0 && expiredCount === 0) return null;
  const open = (filter: 'expiring' | 'expired') => () =>
    onOpen({ openModuleId: 'truck-documents', openTruckDocumentFilter: filter });
  return (
    <View style={styles.banner}>
      <Text role="heading" style={styles.title}>
        Truck documents need attention
      </Text>
      <View style={styles.counts}>
        {expiringCount > 0 && (
          <ChromePressable onPress={open('expiring')} style={styles.press}>
            <Text style={styles.expiring}>{`${expiringCount} expiring within 30 days`}</Text>
          </ChromePressable>
        )}
        {expiringCount > 0 && expiredCount > 0 && <Text style={styles.expiring}> · </Text>}
        {expiredCount > 0 && (
          <ChromePressable onPress={open('expired')} style={styles.press}>
            <Text style={styles.expired}>{`${expiredCount} expired`}</Text>
          </ChromePressable>
        )}
      </View>
      <ChromePressable
        aria-label="Open Truck Documents"
        onPress={open(expiredCount > 0 ? 'expired' : 'expiring')}
        style={styles.press}
      >
        <Text style={styles.link}>Open Truck Documents →</Text>
      </ChromePressable>
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) => {
  const warning = premiumPaint(palette, 'color', PREMIUM_CHROME.warning);
  return StyleSheet.create({
    banner: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      columnGap: PREMIUM_SPACE.lg,
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.sm,
      borderWidth: 1,
      borderColor: warning,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
    title: { fontSize: 15, fontWeight: '800', color: palette.ink },
    counts: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
    press: { minHeight: 44, justifyContent: 'center', borderRadius: PREMIUM_RADIUS.control },
    expiring: { fontSize: 14, fontWeight: '700', color: warning },
    expired: { fontSize: 14, fontWeight: '700', color: palette.danger },
    link: { fontSize: 14, fontWeight: '700', color: accentTextColour(palette) },
  });
};
