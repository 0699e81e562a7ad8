import type { ListSlice } from '@/resource-list/contract/openList';

export interface BankAccountListState {
  readonly bankAccountIncludeQa: boolean;
}

export const bankAccountSlice: ListSlice<BankAccountListState> = {
  id: 'bankAccounts',
  first: () => ({ bankAccountIncludeQa: false }),
};
