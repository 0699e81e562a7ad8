import { ActionButton } from '@/ui/buttons/ActionButton';
import { lazyPart } from '@/ui/lazy/lazyPart';

import type { RoutePieceProps } from '../cards/pieceProps';
import { routeDirectionWord } from '../cards/routeCardValues';
import { changeBeingSent } from '../forms/sendTripChange';
import { useTrips, useTripsViewModel } from '../screen/useTrips';
import { closeInvoiceForm, openInvoiceForm } from './invoiceWrites';

export const InvoiceForm = lazyPart(async () => (await import('./InvoiceForm')).InvoiceForm);

export function NewInvoice({ route, routeId }: RoutePieceProps) {
  const viewModel = useTripsViewModel();
  const isOpen = useTrips(({ forms }) => forms.isInvoiceOpen && forms.invoicedRouteId === routeId);
  const isBusy = useTrips((state) => changeBeingSent(state) !== '');
  return (
    <>
      <ActionButton
        label={`${isOpen ? 'Cancel' : 'Create'} ${routeDirectionWord(route)} Invoice`}
        tone="plain"
        disabled={isBusy}
        style={{ alignSelf: 'flex-start' }}
        onPress={() => (isOpen ? closeInvoiceForm(viewModel) : openInvoiceForm(viewModel, routeId))}
      />
      {isOpen && <InvoiceForm route={route} routeId={routeId} />}
    </>
  );
}
