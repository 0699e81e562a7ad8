import { Text } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { DriverPanel } from '../DriverPanel';
import { buildDriverStyles } from '../driverStyles';
import { useModuleLinks } from './moduleLinks';

/** The driver's mileage, in the tab where office staff have their modules. */
export function DriverMileageScreen() {
  const { token } = useAuth();
  const { t } = useDriverLanguage();
  const page = useStyles(buildCardPageStyles);
  const styles = useStyles(buildDriverStyles);
  const { top } = useSafeAreaInsets();
  useModuleLinks();
  return (
    <FormScrollView style={page.screen} contentContainerStyle={[styles.column, { paddingTop: top + PREMIUM_SPACE.lg }]}>
      <Text role="heading" style={styles.title}>
        Mileage
      </Text>
      {token ? (
        <DriverPanel key={token} name="DriverTripAllowancePanel" props={{ token, kind: 'mileage' }} />
      ) : (
        <Text style={[styles.card, styles.text]}>
          {t('Ingia tena ili kuomba mileage.', 'Sign in again to request mileage.')}
        </Text>
      )}
      <Text style={styles.muted}>
        {t(
          'Safari, lori na dereva vinatoka kwenye assignment. Huwezi kujipa idhini wala kujilipa.',
          'Trip, truck and driver come from your assignment. You cannot approve or pay yourself.',
        )}
      </Text>
    </FormScrollView>
  );
}
