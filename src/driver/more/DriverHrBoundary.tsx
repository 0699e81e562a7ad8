import type { PropsWithChildren } from 'react';
import { Text } from 'react-native';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CentredPage } from '@/ui/pages/CentredPage';
import { ErrorBoundary } from '@/ui/pages/ErrorBoundary';

import { buildDriverStyles } from '../driverStyles';

interface DriverHrBoundaryProps extends PropsWithChildren {
  readonly versionLabel: string;
}

/** HR pages that can't be drawn leave the driver signed in, and say which release they are of. */
export function DriverHrBoundary({ versionLabel, children }: DriverHrBoundaryProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  return (
    <ErrorBoundary
      name="DriverHrBoundary"
      whenFailed={(error, retry) => (
        <CentredPage>
          <Text role="heading" style={styles.title}>
            {t('HR yangu', 'My HR')}
          </Text>
          <Text style={styles.muted}>{versionLabel}</Text>
          <Text style={styles.error}>
            {t(
              'Ukurasa huu haukufunguka. Bado umeingia kwenye app.',
              error.message || 'My HR failed to render. You are still signed in.',
            )}
          </Text>
          <ActionButton label={t('Jaribu tena', 'Retry')} onPress={retry} />
        </CentredPage>
      )}
    >
      {children}
    </ErrorBoundary>
  );
}
