import { ReadFailure } from '@/ui/pages/ReadFailure';

import { usePlansPanel } from './PlansDeskContext';

export function OrdersError() {
  const { state, desk } = usePlansPanel();
  return <ReadFailure message={state.ordersError} onRetry={() => desk.loadOrders()} />;
}
