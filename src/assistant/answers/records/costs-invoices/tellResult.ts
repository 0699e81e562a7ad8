import { tellList } from '@/assistant/answers/records/list-answers/tellList';
import { personalExpenses, personalRevenues } from '@/assistant/answers/records/movements';
import type { Said } from '@/assistant/answers/records/recordList';
import type { TellRecords } from '@/assistant/answers/records/recordsAnswer';
import { tellTrips } from '@/assistant/answers/records/trucks-trips/tellTrips';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import { expenses } from './expenses';
import { invoices } from './invoices';
import { result } from './result';

/** What owners spent and brought in themselves is no profit of their trucks, but counts for whoever pays them. */
async function ownMoneyOf(token: string, { names, period }: AskedRecords): Promise<readonly string[]> {
  if (names.length === 0 || names.some(({ kind }) => kind !== 'owner')) return [];
  const asked = { says: [], names, period };
  const told = await Promise.all([tellList(personalExpenses)(token, asked), tellList(personalRevenues)(token, asked)]);
  const lines = told.flatMap(({ behind, message }) => (behind ? `• ${message.split('\n', 1)}` : []));
  return lines.length > 0 ? ['', 'Haimo kwenye faida hii:', ...lines] : [];
}

const FIGURES: Said = ['trips', 'income', 'expenses'];

/** "How is December: trips, sales and costs?" asks for all of that month, and not what single trips have earned. */
const asksForFigures = ({ says, period, number }: AskedRecords) =>
  period !== undefined &&
  number === undefined &&
  FIGURES.every((said) => says.includes(said)) &&
  says.every((said) => [...FIGURES, 'count', 'amount', 'companies'].includes(said));

/** A trip without an invoice has no result yet, but costs. */
export const tellResult: TellRecords = async (token, asked) => {
  if (asksForFigures(asked)) {
    const says = asked.says.filter((said) => said !== 'trips' && said !== 'count');
    const [money, driven] = await Promise.all([
      tellResult(token, { ...asked, says }),
      tellTrips(token, { ...asked, says: ['trips', 'count'] }),
    ]);
    return { ...money, message: `${money.message}\n\n${driven.message.split('\n', 1)}` };
  }
  const told = await tellList(result)(token, asked);
  if (told.behind) return { ...told, message: [told.message, ...(await ownMoneyOf(token, asked))].join('\n') };
  if (!asked.number) return told;
  const whole = { ...asked, says: [] };
  const [billed, spent] = await Promise.all([tellList(invoices)(token, whole), tellList(expenses)(token, whole)]);
  return spent.behind ? { ...spent, message: `${billed.message}\n\n${spent.message}` } : told;
};
