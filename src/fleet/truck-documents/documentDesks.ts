import { createContext, use } from 'react';
import { useStore } from 'zustand';
import { useShallow } from 'zustand/react/shallow';

import type { DeskState } from '@/core/desks/desk';
import type { TruckDocumentFilter } from '@/navigation/workspace/moduleTab';

import { createDocumentFormDesk, type DocumentFormDesk } from './documentFormDesk';
import { createDocumentsDesk, type DocumentsDesk } from './documentsDesk';
import type { DocumentsState } from './documentsState';
import { createRenewalDesk, type RenewalDesk } from './renewalDesk';

export interface DocumentDesks {
  readonly list: DocumentsDesk;
  readonly form: DocumentFormDesk;
  readonly renewals: RenewalDesk;
}

export function createDocumentDesks(
  token: string,
  truckId: string,
  filter: TruckDocumentFilter,
  truckLabel = '',
): DocumentDesks {
  const list = createDocumentsDesk(token, truckId, filter, truckLabel);
  return { list, form: createDocumentFormDesk(list), renewals: createRenewalDesk(list) };
}

export const DocumentDesksContext = createContext<DocumentDesks | null>(null);

export function useDocumentDesks(): DocumentDesks {
  const desks = use(DocumentDesksContext);
  if (!desks) throw new Error('The truck documents are not open.');
  return desks;
}

/** Redraws the component only when one of the selected values changes. */
export function useDocuments<T>(select: (state: DeskState<DocumentsState>) => T): T {
  return useStore(useDocumentDesks().list.store, useShallow(select));
}
