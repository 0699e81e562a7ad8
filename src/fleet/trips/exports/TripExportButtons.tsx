import { ActionButton } from '@/ui/buttons/ActionButton';

import type { TripPieceProps } from '../cards/pieceProps';
import { changeUnderWay } from '../forms/sendTripChange';
import { useTrips, useTripsDesk } from '../screen/useTrips';
import { EXPORT_LABELS, exportTrip, tripExportName } from './exportTrip';

/** Shares an opened trip. */
export function TripExportButtons({ trip }: Pick<TripPieceProps, 'trip'>) {
  const desk = useTripsDesk();
  const exporting = useTrips((state) => state.exporting);
  const isChanging = useTrips((state) => changeUnderWay(state) !== '');
  return (['pdf', 'xlsx'] as const).map((kind) => (
    <ActionButton
      key={kind}
      label={EXPORT_LABELS[kind]}
      tone="plain"
      busy={exporting === tripExportName(trip, kind)}
      disabled={isChanging || exporting !== ''}
      onPress={() => void exportTrip(desk, trip, kind)}
    />
  ));
}
