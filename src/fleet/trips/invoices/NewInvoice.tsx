/*
 * Shows the button on a route that opens or closes its invoice form, with the form below it while
 * open. Whether it's open is read from the view model, so other code can open it too.
 */
import { ActionButton } from '@/ui/buttons/ActionButton';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import { routeDirectionWord } from '../cards/routeCardValues';
import type { RouteRecordProps } from '../cards/tripRecordProps';
import { getRunningTripChange } from '../forms/sendTripChange';
import { useTripsState, useTripsViewModel } from '../screen/useTripsState';
import { closeInvoiceForm, openInvoiceForm } from './invoiceFormActions';

/**
 * Loads the form's module on demand. Import the form from here, since a direct import would load
 * it at once.
 */
export const InvoiceForm = createLazyComponent(async () => (await import('./InvoiceForm')).InvoiceForm);

export function NewInvoice({ route, routeId }: RouteRecordProps) {
  const viewModel = useTripsViewModel();
  // There is one invoice draft for all routes, so opening another route's form closes this one.
  const isOpen = useTripsState(({ forms }) => forms.isInvoiceOpen && forms.invoicedRouteId === routeId);
  const isBusy = useTripsState((state) => getRunningTripChange(state) !== '');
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
