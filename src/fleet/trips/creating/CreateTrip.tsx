import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { CreateButton } from '@/resource-list/forms/CreateButton';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { lazyPart } from '@/ui/lazy/lazyPart';

import { changeBeingSent, writeForms } from '../forms/sendTripChange';
import { NEW_TRIP } from '../forms/tripForms';
import { useTrips, useTripsViewModel } from '../screen/useTrips';

const CreateTripForm = lazyPart(async () => (await import('./CreateTripForm')).CreateTripForm);

export function CreateTrip() {
  const viewModel = useTripsViewModel();
  const isTripOpen = useTrips(({ forms }) => forms.isTripOpen);
  const busy = useTrips(changeBeingSent);
  if (!isTripOpen)
    return <CreateButton label="Create Trip" onPress={() => writeForms(viewModel, { isTripOpen: true })} />;
  return (
    <View style={styles.open}>
      <ActionButton
        label="Close Create Trip"
        tone="plain"
        disabled={busy === NEW_TRIP}
        style={styles.close}
        onPress={() => writeForms(viewModel, { isTripOpen: false })}
      />
      <CreateTripForm />
    </View>
  );
}

const styles = StyleSheet.create({
  open: { width: '100%', gap: PREMIUM_SPACE.sm, padding: PREMIUM_SPACE.md },
  close: { alignSelf: 'flex-start' },
});
