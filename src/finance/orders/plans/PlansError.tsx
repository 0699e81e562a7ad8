import { ReadFailure } from '@/ui/pages/ReadFailure';

import { usePlansPanel } from './PlansViewModelContext';

export function PlansError() {
  const { state, viewModel } = usePlansPanel();
  const message = state.plansError && `Imeshindwa kupakia — ${state.plansError}`;
  return <ReadFailure message={message} onRetry={() => viewModel.loadPlans()} />;
}
