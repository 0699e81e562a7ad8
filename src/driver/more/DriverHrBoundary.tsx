import type { PropsWithChildren } from 'react';
import { Text } from 'react-native';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CentredPage } from '@/ui/pages/CentredPage';
import { ErrorBoundary } from '@/ui/pages/ErrorBoundary';

import { buildDriverStyles } from '../driverStyles';

/** If an HR page crashes, the driver sees a message and stays signed in. */
export function DriverHrBoundary({ children }: PropsWithChildren) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  return (
    <ErrorBoundary
      name="DriverHrBoundary"
      whenFailed={(_, retry) => (
        <CentredPage>
          <Text role="heading" style={styles.title}>
            {t('HR yangu', 'My HR')}
          </Text>
          <Text style={styles.error}>
            {t(
              'Hatukuweza kufungua ukurasa huu. Bado umeingia kwenye app.',
              "Couldn't open this page. You are still signed in.",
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
