import type { ListSlice } from '@/resource-list/contract/openList';

/** What is being done with transfers, deposits and withdrawals of the list just now. */
export interface BankFlowState {
  readonly balanceTransferMutating: boolean;
  /** By bank-flow id. */
  readonly bankFlowEditOpen: Readonly<Record<string, boolean>>;
  /** The transfer whose picture is being made; empty for none. */
  readonly voucherExportingTransferId: string;
}

export const bankFlowSlice: ListSlice<BankFlowState> = {
  id: 'bankFlows',
  first: () => ({ balanceTransferMutating: false, bankFlowEditOpen: {}, voucherExportingTransferId: '' }),
};
