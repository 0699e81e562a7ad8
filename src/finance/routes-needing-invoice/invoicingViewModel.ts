import { createContext, useContext } from 'react';

import { type BatchInvoiceViewModel, createBatchInvoiceViewModel } from './batchInvoiceViewModel';
import { createInvoicePersonLoader } from './invoicePersonLoader';
import { createLegInvoiceViewModel, type LegInvoiceViewModel } from './legInvoiceViewModel';
import { createLegsViewModel, type LegsViewModel } from './legsViewModel';

export interface InvoicingViewModel {
  readonly legs: LegsViewModel;
  readonly single: LegInvoiceViewModel;
  readonly batch: BatchInvoiceViewModel;
}

export function createInvoicingViewModel(): InvoicingViewModel {
  const legs = createLegsViewModel();
  const loadPersons = createInvoicePersonLoader();
  const single = createLegInvoiceViewModel(legs, loadPersons);
  return { legs, single, batch: createBatchInvoiceViewModel(legs, single, loadPersons) };
}

export const InvoicingViewModelContext = createContext<InvoicingViewModel | null>(null);

export function useInvoicingViewModel(): InvoicingViewModel {
  const viewModel = useContext(InvoicingViewModelContext);
  if (!viewModel) throw new Error('useInvoicingViewModel must be used within its screen');
  return viewModel;
}
