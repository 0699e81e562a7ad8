import { createContext, useContext } from 'react';

import { type BatchInvoices, createBatchInvoices } from './batchInvoices';
import { createLegInvoice, type LegInvoice } from './legInvoice';
import { createLegsDesk, type LegsDesk } from './legsDesk';
import { createPersonList } from './personLists';

export interface InvoicingDesk {
  readonly legs: LegsDesk;
  readonly single: LegInvoice;
  readonly batch: BatchInvoices;
}

export function createInvoicingDesk(): InvoicingDesk {
  const legs = createLegsDesk();
  const loadPersons = createPersonList();
  const single = createLegInvoice(legs, loadPersons);
  return { legs, single, batch: createBatchInvoices(legs, single, loadPersons) };
}

export const InvoicingDeskContext = createContext<InvoicingDesk | null>(null);

export function useInvoicingDesk(): InvoicingDesk {
  const desk = useContext(InvoicingDeskContext);
  if (!desk) throw new Error('useInvoicingDesk must be used within its screen');
  return desk;
}
