import { type ReactNode, useState } from 'react';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { LazyComponent } from '@/ui/lazy/LazyComponent';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { type DriverPanelName, type DriverPanelProps, driverPanels } from './driverPanels';
import { Waiting } from './Waiting';

interface DriverPanelSlotProps<Name extends DriverPanelName> {
  readonly name: Name;
  readonly props: DriverPanelProps[Name];
}

/** Shows one of the panels. If its code can't be loaded on a bad connection, the driver can retry. */
export function DriverPanel<Name extends DriverPanelName>({ name, props }: DriverPanelSlotProps<Name>): ReactNode {
  const { t } = useDriverLanguage();
  const [attempt, setAttempt] = useState(0);
  const source: (typeof driverPanels)[Name] = driverPanels[name];
  return (
    <LazyComponent
      key={`${name} ${attempt}`}
      source={source}
      props={props}
      whileLoading={<Waiting />}
      whenFailed={() => (
        <ReadFailure
          message={t(
            'Hatukuweza kufungua ukurasa huu. Angalia mtandao wako.',
            "Couldn't open this page. Check your connection.",
          )}
          retryLabel={t('Jaribu tena', 'Retry')}
          onRetry={() => setAttempt(attempt + 1)}
        />
      )}
    />
  );
}
