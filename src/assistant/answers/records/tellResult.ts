import type { AskedRecords } from '../../requests/assistantAction';
import { expenses } from './expenses';
import { invoices } from './invoices';
import { personalExpenses, personalRevenues } from './movements';
import type { TellRecords } from './recordsAnswer';
import { result } from './result';
import { tellList } from './tellList';

/** What owners spent and brought in themselves is no profit of their trucks, but counts for whoever pays them. */
async function ownMoneyOf(token: string, { names, period }: AskedRecords): Promise<readonly string[]> {
  if (names.length === 0 || names.some(({ kind }) => kind !== 'owner')) return [];
  const asked = { says: [], names, period };
  const told = await Promise.all([tellList(personalExpenses)(token, asked), tellList(personalRevenues)(token, asked)]);
  const lines = told.flatMap(({ behind, message }) => (behind ? `• ${message.split('\n', 1)}` : []));
  return lines.length > 0 ? ['', 'Haimo kwenye faida hii:', ...lines] : [];
}

/** A trip without an invoice has no result yet, but costs. */
export const tellResult: TellRecords = async (token, asked) => {
  const told = await tellList(result)(token, asked);
  if (told.behind) return { ...told, message: [told.message, ...(await ownMoneyOf(token, asked))].join('\n') };
  if (!asked.number) return told;
  const whole = { ...asked, says: [] };
  const [billed, spent] = await Promise.all([tellList(invoices)(token, whole), tellList(expenses)(token, whole)]);
  return spent.behind ? { ...spent, message: `${billed.message}\n\n${spent.message}` } : told;
};
