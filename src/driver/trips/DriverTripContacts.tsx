import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { fetchAuthedObjectQuiet } from '@/core/http/authedCalls';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { openOutside } from '@/platform/links';
import { ActionButton } from '@/ui/buttons/ActionButton';

import { buildDriverStyles, DRIVER_BUTTON_HEIGHT } from '../driverStyles';
import { FLEET_PHONES, joinPhones, phonesIn, TRIP_PHONES } from './contactPhones';
import type { DriverTripRow } from './tripRows';

interface DriverTripContactsProps {
  readonly token: string;
  readonly trip: DriverTripRow | null;
}

/** Calls the office and the mechanic. A number once found stays, also when the trip ends. */
export function DriverTripContacts({ token, trip }: DriverTripContactsProps) {
  const styles = useStyles(buildDriverStyles);
  const ofTrip = phonesIn(trip?.contacts, TRIP_PHONES);
  const [held, setHeld] = useState(ofTrip);
  const phones = joinPhones(ofTrip, held);
  if (phones.office !== held.office || phones.mechanic !== held.mechanic) setHeld(phones);

  const tripId = trip?.id;
  // biome-ignore lint/correctness/useExhaustiveDependencies: another trip may have another office
  useEffect(() => {
    let isWanted = true;
    void fetchAuthedObjectQuiet('/fleet/mine', token).then((fleet) => {
      if (isWanted) setHeld((known) => joinPhones(known, phonesIn(fleet, FLEET_PHONES)));
    });
    return () => {
      isWanted = false;
    };
  }, [token, tripId]);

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
      onPress={() => void openOutside(`tel:${phone}`).catch(() => {})}
    />
  );
}

const layout = StyleSheet.create({
  block: { gap: PREMIUM_SPACE.sm },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
  button: { flexGrow: 1, minHeight: DRIVER_BUTTON_HEIGHT },
});
