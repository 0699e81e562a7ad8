import type { RecordKind } from '@/resource-list/contract/recordKind';

import {
  TestTransfersChip,
  TransferExport,
  TransferForm,
  TransferSearch,
  TransferSummary,
} from '../transfers/TransferDesk';
import { balanceTransferKind } from './balanceTransferKind';

/** The transfers with their form, which comes with them: loaded after the rows, it would push them down. */
export const transferDeskKind: RecordKind = {
  ...balanceTransferKind,
  header: {
    createForm: TransferForm,
    pickers: TransferSearch,
    filters: TestTransfersChip,
    panels: TransferExport,
  },
  summary: TransferSummary,
};
