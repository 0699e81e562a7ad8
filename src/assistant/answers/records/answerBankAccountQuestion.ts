import { fieldText } from '@/core/json/jsonRecord';

import { loadBanks } from '../../lists/moneyLists';
import { accountNamePrefixes, banks, loadRequestedAccounts, readAccountCurrency } from './balances';
import { createListQuestionHandler } from './createListQuestionHandler';
import type { RecordQuestionHandler } from './recordsAnswer';

/**
 * "Na ya dola?" (and in dollars?) after a question about a shilling account means the dollar account of the same
 * company.
 */
export const answerBankAccountQuestion: RecordQuestionHandler = async (token, asked) => {
  const tell = createListQuestionHandler(banks);
  if (!asked.currency || (await loadRequestedAccounts(token, asked)).length > 0) return tell(token, asked);
  const accounts = (await loadBanks(token)).filter((account) => readAccountCurrency(account) === asked.currency);
  const others = asked.names.flatMap(({ kind, name }) =>
    kind === 'bank'
      ? accounts.filter(({ account_name }) => accountNamePrefixes(fieldText(account_name)).includes(ownerIn(name)))
      : [],
  );
  const names = others.map(({ id, account_name }) => ({
    kind: 'bank' as const,
    name: fieldText(account_name),
    id: fieldText(id),
  }));
  return tell(token, names.length > 0 ? { ...asked, names } : asked);
};

/** Returns the company in the name of an account such as "QIM TRANSPORT collections". */
const ownerIn = (account: string) => account.split(' ').slice(0, -1).join(' ');
