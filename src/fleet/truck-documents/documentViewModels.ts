import { createContext, use } from 'react';
import { useStore } from 'zustand';
import { useShallow } from 'zustand/react/shallow';

import type { ViewModelState } from '@/core/view-models/viewModel';
import type { TruckDocumentFilter } from '@/navigation/workspace/moduleTab';

import { createDocumentFormViewModel, type DocumentFormViewModel } from './documentFormViewModel';
import type { DocumentsState } from './documentsState';
import { createDocumentsViewModel, type DocumentsViewModel } from './documentsViewModel';
import { createRenewalViewModel, type RenewalViewModel } from './renewalViewModel';

export interface DocumentViewModels {
  readonly list: DocumentsViewModel;
  readonly form: DocumentFormViewModel;
  readonly renewals: RenewalViewModel;
}

export function createDocumentViewModels(
  token: string,
  truckId: string,
  filter: TruckDocumentFilter,
  truckLabel = '',
): DocumentViewModels {
  const list = createDocumentsViewModel(token, truckId, filter, truckLabel);
  return { list, form: createDocumentFormViewModel(list), renewals: createRenewalViewModel(list) };
}

export const DocumentViewModelsContext = createContext<DocumentViewModels | null>(null);

export function useDocumentViewModels(): DocumentViewModels {
  const viewModels = use(DocumentViewModelsContext);
  if (!viewModels) throw new Error('The truck documents are not open.');
  return viewModels;
}

/** Redraws the component only when one of the selected values changes. */
export function useDocumentsState<T>(select: (state: ViewModelState<DocumentsState>) => T): T {
  return useStore(useDocumentViewModels().list.store, useShallow(select));
}
