import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { appRelease } from '@/core/release/appRelease';
import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { AppScreen } from '@/navigation/screens/AppScreen';
import { ScreenNote } from '@/navigation/screens/ScreenNote';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';

import { buildDriverStyles } from '../driverStyles';
import { DriverHrBoundary } from './DriverHrBoundary';

export type SelfServiceView = 'hr' | 'fleet';

const VIEWS = [
  { view: 'hr', sw: 'HR yangu', en: 'My HR' },
  { view: 'fleet', sw: 'Gari langu', en: 'My vehicle' },
] as const;

/** The driver's salary, loans and leave, and the maintenance of his truck. */
export function DriverSelfServiceScreen({ startOn = 'hr' }: { readonly startOn?: SelfServiceView }) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const own = useStyles(buildStyles);
  const [view, setView] = useState<SelfServiceView>(startOn);
  const { label: versionLabel } = appRelease();
  return (
    <View style={own.page}>
      <View style={own.head}>
        {VIEWS.map((choice) => (
          <ChoiceChip
            key={choice.view}
            label={`${t(choice.sw, choice.en)}${choice.view === view ? ' ·' : ''}`}
            selected={choice.view === view}
            onPress={() => setView(choice.view)}
          />
        ))}
        <Text style={styles.muted}>{versionLabel}</Text>
      </View>
      {view === 'hr' ? (
        <DriverHrBoundary versionLabel={versionLabel}>
          <AppScreen name="DriverHrHome" props={{}} />
        </DriverHrBoundary>
      ) : (
        <AppScreen
          name="FleetMaintenanceScreen"
          props={{}}
          whileLoading={<ScreenNote text={t('Inafungua Gari langu…', 'Opening My vehicle…')} />}
          whenFailed={(_, retry) => (
            <ScreenNote text={t('Gari langu halikufunguka.', 'My vehicle could not be opened.')} onRetry={retry} />
          )}
        />
      )}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    page: { flex: 1, backgroundColor: palette.canvas },
    head: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      gap: PREMIUM_SPACE.sm,
      padding: PREMIUM_SPACE.md,
    },
  });
