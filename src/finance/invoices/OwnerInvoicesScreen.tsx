import { StyleSheet, Text } from 'react-native';

import { apiPath } from '@/core/http/apiPath';
import { fieldText } from '@/core/json/jsonRecord';
import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { AppScreen } from '@/navigation/screens/AppScreen';
import type { AppScreenProps } from '@/navigation/screens/appScreens';
import { CentredPage } from '@/ui/pages/CentredPage';

const TITLE = 'My Invoices';

/** The invoices of the truck owner who is signed in. */
export function OwnerInvoicesScreen({ onEmbeddedModuleActions }: AppScreenProps['OwnerInvoicesScreen']) {
  const styles = useStyles(buildStyles);
  const ownerId = fieldText(useAuth().user?.id);
  if (!ownerId) {
    return (
      <CentredPage>
        <Text role="heading" style={styles.title}>
          {TITLE}
        </Text>
        <Text style={styles.text}>Your account is not linked to a truck owner yet. Ask the office to link it.</Text>
      </CentredPage>
    );
  }
  return (
    <AppScreen
      name="ResourceListScreen"
      props={{
        title: TITLE,
        endpoint: apiPath`/invoices/owners/all/${ownerId}`,
        primaryKey: 'invoice_number',
        secondaryKey: 'invoice_date',
        embedInModuleChrome: true,
        onEmbeddedModuleActions,
      }}
    />
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    title: { fontSize: PREMIUM_TYPE.section, fontWeight: '800', color: palette.ink },
    text: { fontSize: PREMIUM_TYPE.body, lineHeight: 22, textAlign: 'center', color: palette.muted },
  });
