import { StyleSheet, Text } from 'react-native';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { workspaceTabNames } from '@/navigation/roles/workspaces';

/** Explains on the profile page why a user has no other tabs. */
export function ClosedSeatNote() {
  const { currentRoles } = useAuth();
  const { t } = useDriverLanguage();
  const styles = useStyles(buildStyles);
  if (workspaceTabNames(currentRoles).some((tab) => tab !== 'Profile')) return null;
  return (
    <Text style={styles.note}>
      {t(
        'Akaunti yako bado haina ruhusa ya kufungua sehemu yoyote ya app. Mwombe admin akupe ruhusa.',
        "Your account isn't allowed to open any part of the app yet. Ask an administrator to give you access.",
      )}
    </Text>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({ note: { fontSize: PREMIUM_TYPE.body, lineHeight: 22, color: palette.ink } });
