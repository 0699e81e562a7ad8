import { coerceBankAccountIdForApi } from '@/core/http/identifiers';
import type { CardPlaces } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';

export const bankAccountCard: CardPlaces = {
  rowId: readBankAccountId,
  header: (_account, list) => ({
    actions: list.opening().rights.canMutate
      ? [
          { name: 'openBankAccountQuickDeposit', label: 'Deposit' },
          { name: 'openBankAccountQuickWithdraw', label: 'Withdraw' },
          { name: 'openBankAccountTransfer', label: 'Transfer' },
        ]
      : [],
  }),
};

/** The first id that the server takes for an account; empty when there is none. */
export function readBankAccountId({ id, uuid, bank_account_id, account_id }: Row): string {
  return [id, uuid, bank_account_id, account_id].map(coerceBankAccountIdForApi).find(Boolean) ?? '';
}
