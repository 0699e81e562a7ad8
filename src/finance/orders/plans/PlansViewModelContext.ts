import { createContext, useContext } from 'react';
import { useStore } from 'zustand';

import type { OrderPlansViewModel } from './orderPlansViewModel';
import type { PlansState } from './plansState';
import type { PlansHost } from './postingPlans';

/** What all steps of the panel share. */
export interface PlansPanel {
  readonly viewModel: OrderPlansViewModel;
  readonly host: PlansHost;
  readonly canMutate: boolean;
  /** Today in the company's time zone, as YYYY-MM-DD. */
  readonly today: string;
}

export const PlansPanelContext = createContext<PlansPanel | null>(null);

export function usePlansPanel(): PlansPanel & { readonly state: PlansState } {
  const panel = useContext(PlansPanelContext);
  if (!panel) throw new Error('usePlansPanel must be used within OrderPaymentPlansPanel');
  return { ...panel, state: useStore(panel.viewModel.store) };
}
