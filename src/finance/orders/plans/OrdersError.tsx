import { ReadFailure } from '@/ui/pages/ReadFailure';

import { usePlansPanel } from './PlansViewModelContext';

export function OrdersError() {
  const { state, viewModel } = usePlansPanel();
  return <ReadFailure message={state.ordersError} onRetry={() => viewModel.loadOrders()} />;
}
