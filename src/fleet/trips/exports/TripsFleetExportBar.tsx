import { useActionGuard } from '@/core/actions/useActionGuard';
import { parseApiError } from '@/core/http/errorSentences';
import { isTruckOwnerRole } from '@/core/roles/roles';
import { useAuth } from '@/core/session/useAuth';
import { showAlert } from '@/platform/dialogs';
import { ExportButton } from '@/ui/buttons/ExportButton';

import { useTripsViewModel } from '../screen/useTripsState';
import { lazyTripFiles, TRIP_EXPORT_LABELS, type TripExportFormat } from './exportTrip';

/** Exports all trips that match the filters. Truck owners have their own reports instead. */
export function TripsFleetExportBar() {
  const viewModel = useTripsViewModel();
  const { currentRole } = useAuth();
  const [guard, isBusy] = useActionGuard();
  if (isTruckOwnerRole(currentRole)) return null;
  const share = (kind: TripExportFormat) =>
    guard(async () => {
      try {
        const { shareFleet } = await lazyTripFiles.load();
        await shareFleet(viewModel.token, viewModel.read().filters, kind);
      } catch (error) {
        void showAlert('Fleet export failed', parseApiError(error, 'The trip list could not be exported.'));
      }
    });
  return (['pdf', 'xlsx'] as const).map((kind) => (
    <ExportButton
      key={kind}
      label={TRIP_EXPORT_LABELS[kind]}
      aria-label={`Export fleet trips ${kind === 'pdf' ? 'PDF' : 'Excel'}`}
      busy={isBusy}
      onPress={() => void share(kind)}
    />
  ));
}
