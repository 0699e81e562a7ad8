import { ReadFailure } from '@/ui/pages/ReadFailure';

import { usePlansPanel } from './PlansDeskContext';

export function PlansError() {
  const { state, desk } = usePlansPanel();
  const message = state.plansError && `Imeshindwa kupakia — ${state.plansError}`;
  return <ReadFailure message={message} onRetry={() => desk.loadPlans()} />;
}
