import { type ReactNode, useState } from 'react';
import { ActivityIndicator, StyleSheet } from 'react-native';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { PREMIUM_SPACE } from '@/core/theme/palette';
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
  const [attempt, setAttempt] = useState(0);
  const source: (typeof driverPanels)[Name] = driverPanels[name];
  return (
    <LazyComponent
      key={`${name} ${attempt}`}
      source={source}
      props={props}
      whileLoading={<ActivityIndicator aria-label={t('Inafungua…', 'Opening…')} style={layout.wait} />}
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

const layout = StyleSheet.create({ wait: { padding: PREMIUM_SPACE.xl } });
