import { StyleSheet, View } from 'react-native';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { AppScreen } from '@/navigation/screens/AppScreen';
import { ScreenNote } from '@/navigation/screens/ScreenNote';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';

import { DriverHrBoundary } from './DriverHrBoundary';

export type SelfServiceView = 'hr' | 'fleet';

export interface SelfServiceProps {
  readonly view: SelfServiceView;
  onView(view: SelfServiceView): void;
}

const VIEWS = [
  { view: 'hr', sw: 'HR yangu', en: 'My HR' },
  { view: 'fleet', sw: 'Gari langu', en: 'My vehicle' },
] as const;

/** The driver's salary, loans and leave, and the maintenance of the truck. */
export function DriverSelfServiceScreen({ view, onView }: SelfServiceProps) {
  const { t } = useDriverLanguage();
  const own = useStyles(buildStyles);
  return (
    <View style={own.page}>
      <View style={own.head}>
        {VIEWS.map((choice) => (
          <ChoiceChip
            key={choice.view}
            label={t(choice.sw, choice.en)}
            selected={choice.view === view}
            onPress={() => onView(choice.view)}
          />
        ))}
      </View>
      {view === 'hr' ? (
        <DriverHrBoundary>
          <AppScreen name="DriverHrHome" props={{}} />
        </DriverHrBoundary>
      ) : (
        <AppScreen
          name="FleetMaintenanceScreen"
          props={{}}
          whileLoading={<ScreenNote text={t('Inafungua Gari langu…', 'Opening My vehicle…')} />}
          whenFailed={(_, retry) => (
            <ScreenNote
              text={t('Hatukuweza kufungua ukurasa wa "Gari langu".', "Couldn't open My vehicle.")}
              onRetry={retry}
            />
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
