import { createContext, useContext } from 'react';

import { type BatchInvoices, createBatchInvoices } from './batchInvoices';
import { createLegInvoice, type LegInvoice } from './legInvoice';
import { createLegsViewModel, type LegsViewModel } from './legsViewModel';
import { createPersonList } from './personLists';

export interface InvoicingViewModel {
  readonly legs: LegsViewModel;
  readonly single: LegInvoice;
  readonly batch: BatchInvoices;
}

export function createInvoicingViewModel(): InvoicingViewModel {
  const legs = createLegsViewModel();
  const loadPersons = createPersonList();
  const single = createLegInvoice(legs, loadPersons);
  return { legs, single, batch: createBatchInvoices(legs, single, loadPersons) };
}

export const InvoicingViewModelContext = createContext<InvoicingViewModel | null>(null);

export function useInvoicingViewModel(): InvoicingViewModel {
  const viewModel = useContext(InvoicingViewModelContext);
  if (!viewModel) throw new Error('useInvoicingViewModel must be used within its screen');
  return viewModel;
}
