import { ExportButton } from '@/ui/buttons/ExportButton';

import type { TripRecordProps } from '../cards/tripRecordProps';
import { getRunningTripChange } from '../forms/sendTripChange';
import { useTripsState, useTripsViewModel } from '../screen/useTripsState';
import { exportTrip, TRIP_EXPORT_LABELS, tripExportKey } from './exportTrip';

export function TripExportButtons({ trip }: Pick<TripRecordProps, 'trip'>) {
  const viewModel = useTripsViewModel();
  const exporting = useTripsState((state) => state.exporting);
  const isChanging = useTripsState((state) => getRunningTripChange(state) !== '');
  return (['pdf', 'xlsx'] as const).map((kind) => (
    <ExportButton
      key={kind}
      label={exporting === tripExportKey(trip, kind) ? 'Export…' : TRIP_EXPORT_LABELS[kind]}
      aria-label={TRIP_EXPORT_LABELS[kind]}
      busy={exporting !== ''}
      disabled={isChanging}
      onPress={() => void exportTrip(viewModel, trip, kind)}
    />
  ));
}
