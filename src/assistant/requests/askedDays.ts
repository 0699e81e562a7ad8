import type { AskedBefore } from '../turn/conversationMemory';
import type { Meaning } from './meanings';
import type { ReadRequest } from './readRequest';

/** As it stands now, whatever time was spoken of. */
const STANDS: readonly Meaning[] = [
  'unpaid',
  'owed',
  'owing',
  'debt',
  'debtors',
  'balance',
  'isOpen',
  'where',
  'open',
  'requests',
  ...(['expired', 'expiring', 'papers', 'licences', 'contact', 'stock', 'free', 'late', 'underWay', 'noTrip'] as const),
];

const NOW = /\b(?:sasa|sa[ah]?i[zv]i|saa hi[iz]i?|kwa ujumla|now|currently|right now|overall)\b/i;

export const isOfNow = ({ words, says, numbers }: ReadRequest) =>
  numbers.length > 0 || NOW.test(words) || STANDS.some((said) => says.has(said));

/** "Ametuletea safari ngapi", "how many trips did they have" */
const HAPPENED = /\b(?:a|wa|tu|i|zi|ya|li)(?:li|me)[a-z]{3,}|\b(?:did|had|were|was)\b/i;
const ASKS_WHEN: readonly Meaning[] = ['when', 'last', 'howLong', 'began'];

/** The days of a message that names none: what happened is asked of those that were spoken of before it. */
export function daysAsked(read: ReadRequest, before: Pick<AskedBefore, 'periods'> | undefined): ReadRequest['periods'] {
  const isThen =
    read.periods.length === 0 &&
    HAPPENED.test(read.words) &&
    !isOfNow(read) &&
    !ASKS_WHEN.some((said) => read.says.has(said));
  return isThen ? (before?.periods ?? []) : read.periods;
}
