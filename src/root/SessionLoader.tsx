import { StyleSheet, Text, View } from 'react-native';

import { getAppDisplayName } from '@/core/environment/apiEnvironment';
import type { PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { getBuildSetting } from '@/platform/buildConfig';
import { Spinner } from '@/ui/icons/Spinner';

export function SessionLoader() {
  const styles = useStyles(buildStyles);
  return (
    <View role="status" style={styles.page}>
      <Spinner size="large" aria-hidden />
      <View style={styles.lines}>
        <Text style={styles.name}>{getAppDisplayName()}</Text>
        <Text style={styles.loading}>Loading your session / Inapakia akaunti…</Text>
        <Text style={styles.credit}>{getBuildSetting('loaderCreditLine')}</Text>
      </View>
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    page: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 12, backgroundColor: palette.canvas },
    lines: { gap: 6 },
    name: { fontSize: 12, fontWeight: '800', textAlign: 'center', color: palette.ink },
    loading: { fontSize: 13, fontWeight: '600', textAlign: 'center', color: palette.muted },
    credit: { fontSize: 10, fontWeight: '700', textAlign: 'center', color: palette.muted },
  });
