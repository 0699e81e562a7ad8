import { tellList } from '@/assistant/answers/records/list-answers/tellList';
import type { TellRecords } from '@/assistant/answers/records/recordsAnswer';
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

/** Drivers ask for money and for diesel: whoever wants to know what they, or who else for diesel, have asked for hears of both. */
export const tellRequests: TellRecords = async (token, asked) => {
  const told = await tellList(payRequests)(token, asked);
  const isOfBoth =
    ['drivers', 'diesel'].some((of) => asked.says.some((said) => said === of)) &&
    asked.says.every((said) => OF_ANYTHING.some((each) => each === said) || said === 'file') &&
    [asked.search, asked.limit, asked.currency, asked.number].every((chosen) => chosen === undefined);
  const diesel = isOfBoth ? await tellList(dieselRequests)(token, asked) : undefined;
  if (!diesel?.behind) return told;
  return told.behind ? { ...told, message: `${told.message}\n\n${diesel.message}`, beside: [diesel.behind] } : diesel;
};
