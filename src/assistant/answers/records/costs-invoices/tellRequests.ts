import { tellList } from '@/assistant/answers/records/list-answers/tellList';
import { rowsOf } from '@/assistant/answers/records/recordList';
import type { RecordsAnswer, TellRecords } from '@/assistant/answers/records/recordsAnswer';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import type { Meaning } from '@/assistant/requests/meanings';
import { dieselRequests, payRequests } from './payRequests';

/** They say who asks and how it stands, and not for what. */
const OF_ANYTHING: readonly Meaning[] = [
  'requests',
  'drivers',
  'diesel',
  'waiting',
  'unapproved',
  'approved',
  'rejected',
  'that',
  'which',
  'who',
  'count',
];

/** Not every request has its day in the books: beside those of some days, the reply names the others. */
async function withUndated(told: RecordsAnswer, token: string, asked: AskedRecords): Promise<RecordsAnswer> {
  const { dayOf, lineOf, meant } = payRequests;
  const { period, periods, ...ofAnyDay } = meant?.(asked) ?? asked;
  if (!period || period.from === period.to) return told;
  const undated = (await rowsOf(payRequests, token, ofAnyDay)).filter((row) => !dayOf?.(row, asked.says));
  if (undated.length === 0) return told;
  const lines = undated.map((row) => `• ${lineOf(row, asked.says)}`);
  return { ...told, message: [told.message, '', 'Tarehe haijaandikwa:', ...lines].join('\n') };
}

/** Nothing that was said speaks of money, or of one kind of it. */
export const areOfAnything = ({ says, search, limit, currency, number }: AskedRecords) =>
  says.every((said) => OF_ANYTHING.some((each) => each === said) || said === 'file') &&
  [search, limit, currency, number].every((chosen) => chosen === undefined);

/** People ask for money and for diesel: whoever wants to know what they have asked for hears of both. */
export const tellRequests: TellRecords = async (token, asked) => {
  const told = await withUndated(await tellList(payRequests)(token, asked), token, asked);
  const diesel = areOfAnything(asked) ? await tellList(dieselRequests)(token, asked) : undefined;
  if (!diesel?.behind) return told;
  return told.behind ? { ...told, message: `${told.message}\n\n${diesel.message}`, beside: [diesel.behind] } : diesel;
};
