import { lazyPart } from '@/ui/lazy/lazyPart';

import { usePaymentDesk } from '../paymentDesk';

const SupplierPaymentDetailsPanel = lazyPart(
  async () => (await import('../../destinations/SupplierPaymentDetailsPanel')).SupplierPaymentDetailsPanel,
);

/** A supplier's saved accounts. The user can choose one for the supplier's requests. */
export function SupplierDestinations({ supplierId }: { readonly supplierId: string }) {
  const { desk, state } = usePaymentDesk();
  return (
    <SupplierPaymentDetailsPanel
      token={state.token}
      supplierId={supplierId}
      canEdit
      selectMode
      onSaved={() => void desk.load()}
      onSelect={(destination) => void desk.attachSupplierDestination(supplierId, destination)}
    />
  );
}
