import type { ListSlice } from '@/resource-list/contract/openList';
import { isNewVisit } from '@/resource-list/engine/isNewVisit';

export interface BankAccountListState {
  readonly bankAccountIncludeQa: boolean;
}

const NO_TESTS: BankAccountListState = { bankAccountIncludeQa: false };

export const bankAccountSlice: ListSlice<BankAccountListState> = {
  id: 'bankAccounts',
  createInitialState: () => NO_TESTS,
  follow: (_state, now, before) => (isNewVisit(now, before) ? NO_TESTS : {}),
};
