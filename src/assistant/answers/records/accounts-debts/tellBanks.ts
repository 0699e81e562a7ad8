import { tellList } from '@/assistant/answers/records/list-answers/tellList';
import type { RecordsAnswer, TellRecords } from '@/assistant/answers/records/recordsAnswer';
import { loadBanks } from '@/assistant/lists/moneyLists';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { askedAccounts, banks, beginningsOf, currencyOf } from './balances';
import { moves } from './moves';

const asName = ({ id, account_name }: JsonRecord) =>
  ({ kind: 'bank', name: fieldText(account_name), id: fieldText(id) }) as const;

export const tellBanks: TellRecords = async (token, asked) => {
  const tell = tellList(banks);
  const named = asked.currency ? await askedAccounts(token, asked) : [];
  // What was chosen by its currency stands beside accounts in another one.
  if (named.some((account) => currencyOf(account) !== asked.currency))
    return tell(token, { ...asked, names: named.map(asName), currency: undefined });
  if (!asked.currency || named.length > 0) return tell(token, asked);
  // "Na ya dola?" below an account in shillings means that of the same company.
  const accounts = (await loadBanks(token)).filter((account) => currencyOf(account) === asked.currency);
  const others = asked.names.flatMap(({ kind, name }) =>
    kind === 'bank'
      ? accounts.filter(({ account_name }) => beginningsOf(fieldText(account_name)).includes(ownerIn(name)))
      : [],
  );
  const names = others.map(asName);
  return tell(token, names.length > 0 ? { ...asked, names } : asked);
};

/** "QIM TRANSPORT collections" */
const ownerIn = (account: string) => account.split(' ').slice(0, -1).join(' ');

/** Banks call all that leaves an account a withdrawal: whoever asks for those of one hears what else went out, too. */
async function withAllThatLeft(told: RecordsAnswer, token: string, asked: AskedRecords): Promise<RecordsAnswer> {
  const says = asked.says.map((said) => (said === 'withdrawals' ? 'wentOut' : said));
  const all = await tellList(moves)(token, { ...asked, says });
  if (!all.behind || all.behind.rows.length === told.behind?.rows.length) return told;
  return { ...all, message: `${told.message}\n\n${all.message}` };
}

/** Money may lie in an account of which nobody has entered a line: what is there is told with that. */
export const tellMoves: TellRecords = async (token, asked) => {
  const told = await tellList(moves)(token, asked);
  const names = asked.names.filter(({ kind }) => kind === 'bank');
  if (asked.says.includes('withdrawals') && names.length > 0) return withAllThatLeft(told, token, asked);
  if (told.behind || asked.period || names.length === 0) return told;
  const { message } = await tellBanks(token, { says: ['balance'], names });
  return { ...told, message: `${told.message}\n\n${message}` };
};
