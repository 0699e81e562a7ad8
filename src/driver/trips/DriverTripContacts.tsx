import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { openExternalUrl } from '@/platform/links';
import { ActionButton } from '@/ui/buttons/ActionButton';

import { buildDriverStyles, DRIVER_BUTTON_HEIGHT } from '../driverStyles';
import { type ContactsSource, useContactPhones } from './useContactPhones';

export function DriverTripContacts(source: ContactsSource) {
  const styles = useStyles(buildDriverStyles);
  const phones = useContactPhones(source);
  if (!phones.office && !phones.mechanic) return null;
  return (
    <View style={layout.block}>
      <Text style={styles.muted}>Wasiliana / Contact</Text>
      <View style={layout.buttons}>
        {phones.office !== '' && <CallButton label="Ofisi / Office" phone={phones.office} />}
        {phones.mechanic !== '' && <CallButton label="Mekanika / Mechanic" phone={phones.mechanic} />}
      </View>
    </View>
  );
}

function CallButton({ label, phone }: { readonly label: string; readonly phone: string }) {
  return (
    <ActionButton
      tone="plain"
      icon="call"
      label={label}
      style={layout.button}
      onPress={() => void openExternalUrl(`tel:${phone}`).catch(() => {})}
    />
  );
}

const layout = StyleSheet.create({
  block: { gap: PREMIUM_SPACE.sm },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
  button: { flexGrow: 1, minHeight: DRIVER_BUTTON_HEIGHT },
});
