import { StyleSheet, View } from 'react-native';

import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { ActionButton } from '@/ui/buttons/ActionButton';

import type { TripRecordProps } from '../cards/tripRecordProps';
import { ChangeDriverPanel } from '../driver-change/ChangeDriverPanel';
import { TripExportButtons } from '../exports/TripExportButtons';
import { lifecycleButtonLabel, tripLifecycleAction } from '../records/lifecycle';
import { useTripsState, useTripsViewModel } from '../screen/useTripsState';
import { confirmAndRunLifecycleAction } from './confirmAndRunLifecycleAction';
import { getRunningTripChange } from './sendTripChange';

const STATUS = fieldList('status', 'trip_status');

export function TripActions({ trip, tripId }: TripRecordProps) {
  const viewModel = useTripsViewModel();
  const { currentRole } = useAuth();
  const drivers = useTripsState(({ lists }) => lists.drivers);
  const busy = useTripsState(getRunningTripChange);
  const step = tripLifecycleAction(firstPresentText(trip, STATUS));
  return (
    <>
      <ChangeDriverPanel token={viewModel.token} role={currentRole} tripId={tripId} trip={trip} drivers={drivers} />
      <View style={layout.buttons}>
        {step && (
          <ActionButton
            label={lifecycleButtonLabel('trip', step)}
            tone="plain"
            busy={busy === `trip-${tripId}-${step}`}
            disabled={busy !== ''}
            onPress={() => void confirmAndRunLifecycleAction(viewModel, step, trip)}
          />
        )}
        <TripExportButtons trip={trip} />
      </View>
    </>
  );
}

const layout = StyleSheet.create({
  buttons: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: PREMIUM_SPACE.sm },
});
