import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { parseApiError } from '@/core/http/errorSentences';
import { isTruckOwnerRole } from '@/core/roles/roles';
import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { showAlert } from '@/platform/dialogs';
import { ActionButton } from '@/ui/buttons/ActionButton';

import { useTripsDesk } from '../screen/useTrips';
import { EXPORT_LABELS, type ExportKind, tripFiles } from './exportTrip';

/** Shares all trips that match the filters. Owners of trucks have reports of their own. */
export function TripsFleetExportBar() {
  const desk = useTripsDesk();
  const { currentRole } = useAuth();
  const [guard, isBusy] = useActionGuard();
  const [last, setLast] = useState<ExportKind>('pdf');
  if (isTruckOwnerRole(currentRole)) return null;
  const share = (kind: ExportKind) =>
    guard(async () => {
      setLast(kind);
      try {
        const { shareFleet } = await tripFiles.load();
        await shareFleet(desk.token, desk.read().filters, kind);
      } catch (error) {
        void showAlert('Fleet export failed', parseApiError(error, 'The trip list could not be exported.'));
      }
    });
  return (['pdf', 'xlsx'] as const).map((kind) => (
    <ActionButton
      key={kind}
      label={EXPORT_LABELS[kind]}
      accessibilityLabel={`Export fleet trips ${kind === 'pdf' ? 'PDF' : 'Excel'}`}
      tone="quiet"
      busy={isBusy && last === kind}
      disabled={isBusy}
      onPress={() => void share(kind)}
      style={layout.button}
    />
  ));
}

const layout = StyleSheet.create({
  button: { minHeight: 44, paddingHorizontal: PREMIUM_SPACE.sm },
});
