import { ExportButton } from '@/ui/buttons/ExportButton';

import type { TripPieceProps } from '../cards/pieceProps';
import { changeBeingSent } from '../forms/sendTripChange';
import { useTrips, useTripsViewModel } from '../screen/useTrips';
import { EXPORT_LABELS, exportTrip, tripExportName } from './exportTrip';

export function TripExportButtons({ trip }: Pick<TripPieceProps, 'trip'>) {
  const viewModel = useTripsViewModel();
  const exporting = useTrips((state) => state.exporting);
  const isChanging = useTrips((state) => changeBeingSent(state) !== '');
  return (['pdf', 'xlsx'] as const).map((kind) => (
    <ExportButton
      key={kind}
      label={exporting === tripExportName(trip, kind) ? 'Export…' : EXPORT_LABELS[kind]}
      aria-label={EXPORT_LABELS[kind]}
      busy={exporting !== ''}
      disabled={isChanging}
      onPress={() => void exportTrip(viewModel, trip, kind)}
    />
  ));
}
