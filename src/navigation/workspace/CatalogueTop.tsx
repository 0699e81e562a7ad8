import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { languageProps, useDriverLanguage } from '@/core/language/DriverLanguage';
import { showMainScreens } from '@/core/navigation/navigationRef';
import { useAuth } from '@/core/session/useAuth';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ChromePressable } from '@/navigation/chrome/ChromePressable';
import { workspaceTabNames } from '@/navigation/roles/workspaces';
import { Icon } from '@/ui/icons/Icon';

interface CatalogueTopProps {
  /** The tabs of the open modules, if any. */
  readonly openTabs: ReactNode;
}

/** Above the module catalogue: its title, a button to the home screen, and the open modules. */
export function CatalogueTop({ openTabs }: CatalogueTopProps) {
  const { lang, t } = useDriverLanguage();
  const { palette } = usePremiumTheme();
  const styles = useStyles(buildStyles);
  const { top } = useSafeAreaInsets();
  const hasHome = workspaceTabNames(useAuth().currentRoles).includes('Dashboard');
  return (
    <>
      <View style={[styles.bar, { marginTop: Math.max(top, PREMIUM_SPACE.sm) }]}>
        {hasHome && (
          <ChromePressable aria-label="Go to Home" onPress={() => showMainScreens('Dashboard')} style={styles.home}>
            <Icon name="arrow-back" size={20} color={palette.ink} />
            <Text style={styles.homeText}>Home</Text>
          </ChromePressable>
        )}
        <Text {...languageProps(lang)} role="heading" style={styles.title}>
          {t('Moduli', 'Modules')}
        </Text>
      </View>
      {openTabs && (
        <View style={styles.openTabs}>
          <Text style={styles.hint}>Open module tabs — tap to return, × to close</Text>
          {openTabs}
        </View>
      )}
    </>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    bar: { flexDirection: 'row', alignItems: 'center', gap: PREMIUM_SPACE.md, paddingHorizontal: PREMIUM_SPACE.lg },
    home: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.xs,
      minWidth: 44,
      minHeight: 44,
      marginLeft: -PREMIUM_SPACE.xs,
      paddingHorizontal: PREMIUM_SPACE.xs,
      borderRadius: PREMIUM_RADIUS.control,
    },
    homeText: { fontSize: PREMIUM_TYPE.body, fontWeight: '600', color: palette.ink },
    title: { fontSize: PREMIUM_TYPE.title, fontWeight: '800', color: palette.ink },
    openTabs: { gap: PREMIUM_SPACE.xs, paddingHorizontal: PREMIUM_SPACE.lg, paddingVertical: PREMIUM_SPACE.sm },
    hint: { fontSize: PREMIUM_TYPE.caption, color: palette.muted },
  });
