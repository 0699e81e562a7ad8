import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { usePaymentViewModel } from '../paymentViewModel';

const SupplierPaymentDetailsPanel = createLazyComponent(
  async () => (await import('../../destinations/SupplierPaymentDetailsPanel')).SupplierPaymentDetailsPanel,
);

/** A supplier's saved accounts. The user can choose one for the supplier's requests. */
export function SupplierDestinations({ supplierId }: { readonly supplierId: string }) {
  const { viewModel, state } = usePaymentViewModel();
  return (
    <SupplierPaymentDetailsPanel
      token={state.token}
      supplierId={supplierId}
      canEdit
      selectMode
      onSaved={() => void viewModel.load()}
      onSelect={(destination) => void viewModel.attachSupplierDestination(supplierId, destination)}
    />
  );
}
