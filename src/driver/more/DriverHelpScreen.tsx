import { Text } from 'react-native';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { useAuth } from '@/core/session/useAuth';
import { useStyles } from '@/core/theme/useStyles';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { buildDriverStyles } from '../driverStyles';
import { DriverTripContacts } from '../trips/DriverTripContacts';

export function DriverHelpScreen() {
  const { token } = useAuth();
  const { t } = useDriverLanguage();
  const page = useStyles(buildCardPageStyles);
  const styles = useStyles(buildDriverStyles);
  return (
    <FormScrollView style={page.screen} contentContainerStyle={styles.column}>
      <Text style={styles.text}>
        {t(
          'HARBO ni programu ya kazi ya kampuni. Dereva anaona safari na mileage alizopewa. Ofisi ndiyo inayoidhinisha na kulipa.',
          'HARBO is a company operations app. A driver sees assigned trips and mileage. The office approves and pays.',
        )}
      </Text>
      <Text style={styles.text}>
        {t(
          'Kama huna safari au ombi limekataliwa, piga ofisi. Usijaribu kulipa au kuidhinisha mwenyewe.',
          'If you have no trip or a request was rejected, call the office. Do not try to approve or pay yourself.',
        )}
      </Text>
      {token && <DriverTripContacts token={token} trip={null} />}
    </FormScrollView>
  );
}
