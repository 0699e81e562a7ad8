import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { useAuth } from '@/core/session/useAuth';
import { accentTextColour } from '@/core/theme/accentTextColour';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ChromePressable } from '@/navigation/chrome/ChromePressable';
import { type RoleNavShortcut, roleNavShortcuts } from '@/navigation/modules/roleShortcuts';
import { appWorkspace } from '@/navigation/roles/workspaces';
import type { OpenModule } from '@/navigation/workspace/moduleTab';
import { Icon } from '@/ui/icons/Icon';

interface RoleWorkQueueProps {
  readonly onOpen: OpenModule;
}

/** Large cards that open the daily work of the user's role. */
export function RoleWorkQueue({ onOpen }: RoleWorkQueueProps) {
  const styles = useStyles(buildStyles);
  const { t } = useDriverLanguage();
  const { currentRoles, user } = useAuth();
  const { width } = useWindowDimensions();
  const roles = currentRoles.length > 0 ? currentRoles : user?.role_name || user?.role || '';
  const shortcuts = roleNavShortcuts(appWorkspace(roles));
  if (shortcuts.length === 0) return null;
  return (
    <View role="group" aria-label={t('Kazi ya leo', "Today's work")} style={styles.queue}>
      <Text role="heading" style={styles.title}>
        {t('Kazi yako sasa', 'Your work now')}
      </Text>
      <View style={styles.cards}>
        {shortcuts.map((shortcut) => (
          <WorkCard key={shortcut.id} shortcut={shortcut} basis={cardBasis(width)} onOpen={onOpen} />
        ))}
      </View>
    </View>
  );
}

interface WorkCardProps extends RoleWorkQueueProps {
  readonly shortcut: RoleNavShortcut;
  readonly basis: `${number}%`;
}

function WorkCard({ shortcut, basis, onOpen }: WorkCardProps) {
  const styles = useStyles(buildStyles);
  const { palette } = usePremiumTheme();
  const { t } = useDriverLanguage();
  const { moduleId, titleSw, titleEn, detailSw, detailEn, query, invoiceFilter, truckDocumentFilter } = shortcut;
  const title = t(titleSw, titleEn);
  return (
    <View style={[styles.card, { flexBasis: basis }]}>
      <ChromePressable
        aria-label={title}
        onPress={() => onOpen(moduleId, { query, invoiceFilter, truckDocumentFilter, isNewVisit: true })}
        style={styles.press}
      >
        <View style={styles.head}>
          <Icon name="arrow-forward-circle" size={22} color={accentTextColour(palette)} />
          <Text style={styles.cardTitle}>{title}</Text>
        </View>
        <Text style={styles.detail}>{t(detailSw, detailEn)}</Text>
      </ChromePressable>
    </View>
  );
}

/** The minimum width of a card, for one, two or three cards in a row. */
function cardBasis(windowWidth: number): `${number}%` {
  if (windowWidth >= 1100) return '31%';
  return windowWidth >= 700 ? '47%' : '100%';
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    queue: { gap: PREMIUM_SPACE.sm },
    title: { fontSize: PREMIUM_TYPE.section, fontWeight: '800', color: palette.ink },
    cards: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
    card: {
      flexGrow: 1,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
    press: {
      flexGrow: 1,
      gap: PREMIUM_SPACE.xs,
      padding: PREMIUM_SPACE.md,
      borderRadius: PREMIUM_RADIUS.card,
    },
    head: { flexDirection: 'row', alignItems: 'center', gap: PREMIUM_SPACE.sm },
    cardTitle: { flexShrink: 1, fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    detail: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
  });
