import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import type { Meaning } from '../meanings';
import { ASKS, type Settling, saysAny, saysOnly } from './settling';

/** Of these, the worst is the one with the most. */
const BAD: readonly Meaning[] = [
  ...(['owed', 'owing', 'debt', 'debtors', 'unpaid', 'late', 'standing', 'expenses', 'loss', 'broken'] as const),
  ...COST_TYPES,
];

const COUNTED = 'invoices?|ankara|orders?|oda|malipo|payments?';

const LARGE = String.raw`\b(?:(?:m|wa)?kubwa|juu(?! ya)|nyingi|wengi|mengi|bora|top|best|most|highest|largest|biggest)\b`;
const SMALL = String.raw`\b(?:(?:n|m|wa)?dogo|chini(?! ya)|mwisho(?! [wy]a)|chache|bottom|worst|(?<!at )least|lowest|smallest|fewest)\b`;
const AND = String.raw`.*(?:,|\b(?:na|n|and)\b).*`;
const TWO_ENDS = `(?:${LARGE}${AND}${SMALL}|${SMALL}${AND}${LARGE})`;
/** "Tatu kubwa na tatu ndogo", "our best and worst customers" */
const BOTH_ENDS = new RegExp(TWO_ENDS, 'isu');
/** "Dogo zaidi" */
const ONE_END = new RegExp(`^(?!.*${TWO_ENDS})`, 'isu');
const WORST = new RegExp(String.raw`^(?!.*${TWO_ENDS}).*\b(?:worst|mbaya)\b`, 'isu');

/** The best, the worst and the oldest of them. */
export const OF_RANKS: readonly Settling[] = [
  { written: ONE_END, isSo: (says) => says.has('least') && says.has('most'), drops: 'most' },
  { written: BOTH_ENDS, isSo: (says) => says.has('most'), adds: 'least' },
  // "Mteja mwenye invoice nyingi", "the fewest orders": so many, whatever they come to.
  {
    written: new RegExp(String.raw`\b(?:${COUNTED})\s+(?:nyingi|chache)\b|\b(?:most|fewest)\s+(?:${COUNTED})\b`, 'i'),
    isSo: (says) => saysAny(says, ['most', 'least']) && !saysAny(says, ['money', 'amount']),
    adds: 'often',
  },
  // "Tuna oda nyingi hazijalipwa, ni ngapi hasa?": that they are many is only told.
  ...(['most', 'often'] as const).map(
    (drops): Settling => ({
      written:
        /\b(?:nyingi|mengi|wengi|many|a lot of)\b[^?]*[,.;]\s*(?:ni\s+)?(?:\p{L}+\s+)?(?:kiasi gani|\w*ngapi|how (?:much|many))/iu,
      isSo: (says) => saysAny(says, ['count', 'amount']) && !says.has('who'),
      drops,
    }),
  ),
  // "Mteja gani ni mzuri kwetu?"
  {
    written: /\b(?:gani|yupi|ipi|nani|which|who)\b.*\b(?:m?zuri|good)\b/i,
    isSo: (says) => saysAny(says, ['customers', 'trucks']) && saysOnly(says, ['customers', 'trucks', ...ASKS]),
    adds: 'most',
  },
  // The worst customer brings least, the worst debtor owes most.
  {
    written: WORST,
    isSo: (says) => says.has('most') && !saysAny(says, BAD),
    drops: 'most',
    adds: 'least',
  },
  {
    written: /\b(?:worst|mbaya)\b/i,
    isSo: (says) => says.has('least') && saysAny(says, BAD),
    drops: 'least',
    adds: 'most',
  },
  // "Nani kapungua sana?", "who dropped the most?"
  {
    written: /\b\p{L}*(?:pungu|shuk)\p{L}*\b|\b(?:fell|fallen|dropp?\p{L}*|declin\p{L}*|decreas\p{L}*)\b/iu,
    isSo: (says) => says.has('changed') && says.has('most'),
    drops: 'most',
    adds: 'least',
  },
  // "Ya zamani zaidi" is the oldest, and not the largest.
  { written: /\b(?:zamani|kale)\s+(?:zaidi|kabisa)\b/i, isSo: (says) => says.has('longest'), drops: 'most' },
  // "The biggest debts, and how old is the oldest invoice of each?": each line tells its age.
  ...(['longest', 'howLong', 'when'] as const).map(
    (drops): Settling => ({
      written:
        /\b(?:biggest|largest|highest|top|most|kubwa|wakubwa|zaidi|sana)\b.*\b(?:na|and|with)\b.*\b(?:oldest|older|old|zamani|kale|muda mrefu)\b/i,
      isSo: (says) =>
        says.has('most') && saysAny(says, ['customers', 'debtors']) && saysAny(says, ['debt', 'owed', 'unpaid']),
      drops,
    }),
  ),
  // "Gari bora", "the best truck": nothing else tells what it is best at.
  {
    written: /\b(?:best|worst|bora|mbaya)\b/i,
    isSo: (says) => says.has('trucks') && saysOnly(says, ['trucks', 'most', 'least', 'companies', ...ASKS]),
    adds: 'profit',
  },
  // "Nina swali kidogo"
  {
    written: /\bkidogo\b(?!\s+(?:kabisa|zaidi))/i,
    isSo: (says) => says.has('least') && !saysAny(says, ['which', 'who', 'each']),
    drops: 'least',
  },
  // "Naomba haraka kidogo", "nisaidie kidogo, nani anadaiwa?": it asks politely, and for no smallest one.
  {
    written: /\b(?:haraka|\w*saidie|\w*sikilize|naomba|subiri|ngoja|samahani|swali)\s+kidogo\b/i,
    isSo: (says) => says.has('least'),
    drops: 'least',
  },
];
