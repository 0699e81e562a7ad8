import { ReadFailure } from '@/ui/pages/ReadFailure';

import { useOrderPlansContext } from './OrderPlansContext';

export function PlansError() {
  const { state, viewModel } = useOrderPlansContext();
  const message = state.plansError && `Imeshindwa kupakia — ${state.plansError}`;
  return <ReadFailure message={message} onRetry={() => viewModel.loadPlans()} />;
}
