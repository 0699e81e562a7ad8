import { StyleSheet, Text, View } from 'react-native';
import { useDelayedTrue } from '@/core/actions/useDelayedTrue';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { Spinner } from '@/ui/icons/Spinner';
import { buildDriverStyles } from './driverStyles';

const SLOW_MS = 1_500;

/** Shown while something loads. On a slow connection it says that the driver can do something else meanwhile. */
export function Waiting() {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const isSlow = useDelayedTrue(true, SLOW_MS);
  return (
    <View style={layout.block}>
      <Spinner aria-label={t('Inafungua…', 'Loading…')} />
      {isSlow && (
        <Text role="status" style={styles.muted}>
          {slowConnectionMessage(t)}
        </Text>
      )}
    </View>
  );
}

export function slowConnectionMessage(t: (sw: string, en: string) => string): string {
  return t(
    'Mtandao ni wa polepole. Ukurasa huu bado unafunguka. Unaweza kuendelea na mambo mengine.',
    'Your connection is slow. This page is still loading. You can do something else meanwhile.',
  );
}

const layout = StyleSheet.create({ block: { gap: PREMIUM_SPACE.sm, padding: PREMIUM_SPACE.md } });
