import { ReadFailure } from '@/ui/pages/ReadFailure';

import { usePlansPanel } from './PlansDeskContext';

/** Why the orders aren't here, or aren't newer. */
export function OrdersError() {
  const { state, desk } = usePlansPanel();
  return <ReadFailure message={state.ordersError} onRetry={() => desk.loadOrders()} />;
}
