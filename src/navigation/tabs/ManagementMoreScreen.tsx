import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useAuth } from '@/core/session/useAuth';
import { accentTextColour } from '@/core/theme/accentTextColour';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ChromePressable } from '@/navigation/chrome/ChromePressable';
import { filterCeoSideNav } from '@/navigation/chrome/sideNav';
import { navigateCeoChromeAction } from '@/navigation/opening/openModule';
import { appWorkspace, workspaceTabNames } from '@/navigation/roles/workspaces';
import { Icon } from '@/ui/icons/Icon';

/** All entries of the sidebar, for windows that have a tab bar instead. */
export function ManagementMoreScreen() {
  const styles = useStyles(buildStyles);
  const { palette } = usePremiumTheme();
  const { currentRoles } = useAuth();
  const { bottom } = useSafeAreaInsets();
  const rows = filterCeoSideNav(appWorkspace(currentRoles), new Set(workspaceTabNames(currentRoles)));
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      aria-label="More"
      style={styles.page}
      contentContainerStyle={[styles.content, { paddingBottom: Math.max(16, bottom) + 24 }]}
    >
      <Text role="heading" style={styles.title}>
        Menu
      </Text>
      {rows.map((row) => (
        <View key={row.id} style={styles.card}>
          <ChromePressable
            aria-label={row.labelEn}
            onPress={() => navigateCeoChromeAction(row.action, row)}
            style={styles.row}
          >
            <View style={styles.well}>
              <Icon name={row.icon} size={22} color={accentTextColour(palette)} />
            </View>
            <View style={styles.texts}>
              <Text style={styles.label}>{row.labelEn}</Text>
              <Text style={styles.swahili}>{row.labelSw}</Text>
            </View>
            <Icon name="chevron-forward" size={18} color={palette.muted} />
          </ChromePressable>
        </View>
      ))}
    </ScrollView>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    page: { flex: 1, backgroundColor: palette.canvas },
    content: { width: '100%', maxWidth: 720, alignSelf: 'center', gap: PREMIUM_SPACE.sm, padding: PREMIUM_SPACE.lg },
    title: { paddingBottom: PREMIUM_SPACE.sm, fontSize: PREMIUM_TYPE.title, fontWeight: '800', color: palette.ink },
    card: {
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
    row: {
      minHeight: 72,
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.md,
      paddingHorizontal: PREMIUM_SPACE.md,
      borderRadius: PREMIUM_RADIUS.card,
    },
    well: {
      width: 44,
      height: 44,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.canvas,
    },
    texts: { flex: 1, minWidth: 0 },
    label: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    swahili: { fontSize: PREMIUM_TYPE.meta, color: palette.muted },
  });
