import { ReadFailure } from '@/ui/pages/ReadFailure';

import { usePlansPanel } from './PlansDeskContext';

/** Why the plans aren't here, or aren't newer. */
export function PlansError() {
  const { state, desk } = usePlansPanel();
  const message = state.plansError && `Imeshindwa kupakia — ${state.plansError}`;
  return <ReadFailure message={message} onRetry={() => desk.loadPlans()} />;
}
