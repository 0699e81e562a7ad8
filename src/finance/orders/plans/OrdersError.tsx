import { ReadFailure } from '@/ui/pages/ReadFailure';

import { useOrderPlansContext } from './OrderPlansContext';

export function OrdersError() {
  const { state, viewModel } = useOrderPlansContext();
  return <ReadFailure message={state.ordersError} onRetry={() => viewModel.loadOrders()} />;
}
