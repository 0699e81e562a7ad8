import { fieldText } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { supplierDisplayName } from '@/records/matching/suppliers';
import { fetchSupplierFunds } from '@/records/suppliers/supplierFunds';

import { loadBanks } from '../../lists/moneyLists';
import { firstLines, sumOf, tzs } from '../reading/answerTexts';
import { readList } from '../reading/companyLists';
import { type RecordsAnswer, rowsBehind, type TellRecords } from './recordsAnswer';

/** What lies in the banks, or in those that are named. */
export const tellBanks: TellRecords = async (token, { names, currency: asked }) => {
  const wanted = names.map(({ name }) => name);
  const accounts = (await loadBanks(token)).filter(
    ({ bank_name, account_name, currency }) =>
      (wanted.length === 0 || wanted.includes(fieldText(bank_name)) || wanted.includes(fieldText(account_name))) &&
      (!asked || (fieldText(currency) || 'TZS') === asked),
  );
  const sums = new Map<string, number>();
  const lines = accounts.map(({ bank_name, account_name, current_balance, currency }) => {
    const [amount, money] = [readableAmount(current_balance), fieldText(currency) || 'TZS'];
    sums.set(money, (sums.get(money) ?? 0) + amount);
    return `• ${fieldText(bank_name)} · ${fieldText(account_name)}: ${formatMoneyWhole(amount, money)}`;
  });
  const total = [...sums].map(([money, sum]) => formatMoneyWhole(sum, money)).join(' + ');
  const title = `Salio la benki${wanted.length > 0 ? ` — ${wanted.join(', ')}` : ''}`;
  return {
    message: [`${title}: ${total || 'hakuna akaunti'}`, ...(lines.length > 1 || wanted.length > 0 ? lines : [])].join(
      '\n',
    ),
    ...rowsBehind('banks', title, accounts, '/bank-accounts'),
  };
};

/** What is left of the money that lies with suppliers. */
export const tellSupplierFunds: TellRecords = async (token, { names, says }) => {
  if (names.length === 0) return tellAllFunds(token, says.includes('least'));
  const funds = await Promise.all(
    names.map(async ({ id, name }) => ({ name, ...(await fetchSupplierFunds(token, id)) })),
  );
  const money = (amount: number | null) => (amount === null ? 'haijulikani' : tzs(amount));
  return {
    message: funds
      .map(({ name, available_amount, total_amount, used_amount }) =>
        [
          `Salio la ${name}: ${money(available_amount)}`,
          `• Jumla iliyowekwa: ${money(total_amount)} · imetumika: ${money(used_amount)}`,
        ].join('\n'),
      )
      .join('\n'),
  };
};

async function tellAllFunds(token: string, isLeastFirst: boolean): Promise<RecordsAnswer> {
  const rows = await readList('/supplier-balances', token);
  const funds = rows
    .map((row) => ({ name: supplierDisplayName(row), left: readableAmount(row.available_amount) }))
    .sort((a, b) => (isLeastFirst ? a.left - b.left : b.left - a.left));
  const title = `Salio la suppliers: ${tzs(sumOf(funds, ({ left }) => left))}`;
  const lines = funds.map(({ name, left }) => `• ${name}: ${tzs(left)}`);
  return { message: [title, ...firstLines(lines, 10)].join('\n'), ...rowsBehind('supplier-balances', title, rows) };
}
