import { StyleSheet, Text } from 'react-native';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { workspaceTabNames } from '@/navigation/roles/workspaces';

/** For the profile: says why somebody has no other tab. */
export function ClosedSeatNote() {
  const { currentRoles } = useAuth();
  const { t } = useDriverLanguage();
  const styles = useStyles(buildStyles);
  if (workspaceTabNames(currentRoles).some((tab) => tab !== 'Profile')) return null;
  return (
    <Text style={styles.note}>
      {t(
        'Akaunti yako haina jukumu linalofungua sehemu yoyote ya programu: mwombe msimamizi akupe moja.',
        'Your account has no role that opens any part of the app: ask an administrator to give you one.',
      )}
    </Text>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({ note: { fontSize: PREMIUM_TYPE.body, lineHeight: 22, color: palette.ink } });
