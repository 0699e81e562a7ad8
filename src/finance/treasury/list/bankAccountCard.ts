import { coerceBankAccountIdForApi } from '@/core/http/identifiers';
import { fieldList, fieldTexts, joinFilled } from '@/core/json/recordFields';
import { formatBankAccountListBalance } from '@/records/treasury/bankAccountLabels';
import type { CardHeader } from '@/resource-list/contract/cardHeader';
import type { CardDefinition } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';

const NAME = fieldList('account_name', 'bank_name');

export const bankAccountCard: CardDefinition = {
  header: balanceBelowName,
};

/** Shows the balance with its currency on a separate line below the account's name. */
function balanceBelowName(account: Row): Partial<CardHeader> {
  const balance = formatBankAccountListBalance(account);
  const name = joinFilled(fieldTexts(account, NAME), ' · ');
  return balance && name ? { primary: name, amountAfterPrimary: balance } : {};
}

/** The first id that the server accepts for an account, or empty. */
export function readBankAccountId({ id, uuid, bank_account_id, account_id }: Row): string {
  return [id, uuid, bank_account_id, account_id].map(coerceBankAccountIdForApi).find(Boolean) ?? '';
}
