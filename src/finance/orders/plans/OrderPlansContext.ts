import { createContext, useContext } from 'react';
import { useStore } from 'zustand';
import { getShownForm, getShownSelection, type OrderPlansState } from './orderPlansState';
import type { OrderPlansViewModel } from './orderPlansViewModel';
import type { OrderPlansPanelOptions } from './runPlanAction';

/** What all steps of the panel share. */
export interface OrderPlansContextValue {
  readonly viewModel: OrderPlansViewModel;
  readonly host: OrderPlansPanelOptions;
  readonly canMutate: boolean;
  /** Today in the company's time zone, as YYYY-MM-DD. */
  readonly today: string;
}

export const OrderPlansContext = createContext<OrderPlansContextValue | null>(null);

/** `state.selection` and `state.form` are only about orders that are shown. */
export function useOrderPlansContext(): OrderPlansContextValue & { readonly state: OrderPlansState } {
  const panel = useContext(OrderPlansContext);
  if (!panel) throw new Error('usePlansPanel must be used within OrderPaymentPlansPanel');
  const state = useStore(panel.viewModel.store);
  return { ...panel, state: { ...state, selection: getShownSelection(state), form: getShownForm(state) } };
}
