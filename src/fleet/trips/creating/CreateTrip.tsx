import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { CreateButton } from '@/resource-list/forms/CreateButton';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { getRunningTripChange, updateTripForms } from '../forms/sendTripChange';
import { SAVING_NEW_TRIP } from '../forms/tripForms';
import { useTripsState, useTripsViewModel } from '../screen/useTripsState';

const CreateTripForm = createLazyComponent(async () => (await import('./CreateTripForm')).CreateTripForm);

export function CreateTrip() {
  const viewModel = useTripsViewModel();
  const isTripOpen = useTripsState(({ forms }) => forms.isTripOpen);
  const busy = useTripsState(getRunningTripChange);
  if (!isTripOpen)
    return <CreateButton label="Create Trip" onPress={() => updateTripForms(viewModel, { isTripOpen: true })} />;
  return (
    <View style={styles.open}>
      <ActionButton
        label="Close Create Trip"
        tone="plain"
        disabled={busy === SAVING_NEW_TRIP}
        style={styles.close}
        onPress={() => updateTripForms(viewModel, { isTripOpen: false })}
      />
      <CreateTripForm />
    </View>
  );
}

const styles = StyleSheet.create({
  open: { width: '100%', gap: PREMIUM_SPACE.sm, padding: PREMIUM_SPACE.md },
  close: { alignSelf: 'flex-start' },
});
