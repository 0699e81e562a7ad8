import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { lazyPart } from '@/ui/lazy/lazyPart';

import { changeUnderWay, writeForms } from '../forms/sendTripChange';
import { NEW_TRIP } from '../forms/tripForms';
import { useTrips, useTripsDesk } from '../screen/useTrips';

const CreateTripForm = lazyPart(async () => (await import('./CreateTripForm')).CreateTripForm);

/** Stands at the foot of the filters. */
export function CreateTrip() {
  const desk = useTripsDesk();
  const isTripOpen = useTrips(({ forms }) => forms.isTripOpen);
  const busy = useTrips(changeUnderWay);
  return (
    <View style={styles.place}>
      <ActionButton
        label={isTripOpen ? 'Close Create Trip' : 'Create Trip'}
        tone={isTripOpen ? 'plain' : 'primary'}
        disabled={busy === NEW_TRIP}
        style={styles.toggle}
        onPress={() => writeForms(desk, { isTripOpen: !isTripOpen })}
      />
      {isTripOpen && <CreateTripForm />}
    </View>
  );
}

const styles = StyleSheet.create({
  place: { gap: PREMIUM_SPACE.sm, padding: PREMIUM_SPACE.md },
  toggle: { alignSelf: 'flex-start' },
});
