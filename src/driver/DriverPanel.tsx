import { type ReactNode, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text } from 'react-native';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { LazyComponent } from '@/ui/lazy/LazyComponent';

import { DriverReadFailure } from './DriverReadFailure';
import { type DriverPanelName, type DriverPanelProps, driverPanels } from './driverPanels';

interface DriverPanelSlotProps<Name extends DriverPanelName> {
  readonly name: Name;
  readonly props: DriverPanelProps[Name];
}

/** One of the panels. On a weak line its code may not arrive: then it is asked for again here. */
export function DriverPanel<Name extends DriverPanelName>({ name, props }: DriverPanelSlotProps<Name>): ReactNode {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildStyles);
  const [attempt, setAttempt] = useState(0);
  const source: (typeof driverPanels)[Name] = driverPanels[name];
  if (!source) {
    return <Text style={styles.note}>{t('Sehemu hii bado haijawa tayari.', 'This part is not ready yet.')}</Text>;
  }
  return (
    <LazyComponent
      key={`${name} ${attempt}`}
      source={source}
      props={props}
      whileLoading={<ActivityIndicator aria-label={t('Inafungua…', 'Opening…')} style={styles.wait} />}
      whenFailed={() => (
        <DriverReadFailure
          message={t(
            'Sehemu hii haikufunguka. Angalia mtandao.',
            'This part could not be opened. Check your connection.',
          )}
          onRetry={() => setAttempt(attempt + 1)}
        />
      )}
    />
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    note: { padding: PREMIUM_SPACE.lg, fontSize: PREMIUM_TYPE.body, lineHeight: 22, color: palette.ink },
    wait: { padding: PREMIUM_SPACE.xl },
  });
