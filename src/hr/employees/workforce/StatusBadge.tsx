/*
 * Shows a status as a small coloured label, with the colours taken from the current palette.
 */
import { StyleSheet, Text } from 'react-native';

import { PREMIUM_RADIUS, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';

import type { WorkforceStatus } from './workforceRules';

export function StatusBadge({ status }: { readonly status: WorkforceStatus }) {
  const styles = useStyles(buildStyles);
  // Without this, a status with an empty label would still draw a coloured, padded box.
  if (!status.label) return null;
  // The tone is the name of a style below, so a new tone needs a style with the same name.
  return <Text style={[styles.badge, styles[status.tone]]}>{status.label}</Text>;
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    badge: {
      alignSelf: 'flex-start',
      paddingHorizontal: 8,
      paddingVertical: 2,
      borderRadius: PREMIUM_RADIUS.control,
      fontSize: PREMIUM_TYPE.caption,
      fontWeight: '700',
      overflow: 'hidden',
    },
    ready: { color: palette.success, backgroundColor: palette.successSoft },
    warn: { color: palette.warning, backgroundColor: palette.warningSoft },
    alert: { color: palette.danger, backgroundColor: palette.dangerSoft },
  });
