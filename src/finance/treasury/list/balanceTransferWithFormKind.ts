import type { RecordKind } from '@/resource-list/contract/recordKind';

import { TransferForm, TransferPanels, TransferSearch, TransferSummary } from '../transfers/TransferViewModel';
import { balanceTransferKind } from './balanceTransferKind';
import { transferSlice } from './transferSlice';

/** The list of transfers together with its form. If the form loaded later than the rows, it would push them down. */
export const balanceTransferWithFormKind: RecordKind = {
  ...balanceTransferKind,
  header: {
    belowSearch: TransferSearch,
    createForm: TransferForm,
    panels: TransferPanels,
  },
  activeFilters: (list) => (list.read(transferSlice).transferIncludeQa ? 'Test transfers' : ''),
  summary: TransferSummary,
};
