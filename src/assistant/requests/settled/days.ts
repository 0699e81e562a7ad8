import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { type Settling, saysAny } from './settling';

/** Days, months, and how long something takes. */
export const OF_DAYS: readonly Settling[] = [
  // "Half a month" is no part that was paid.
  {
    written: /\b(?:nusu (?:ya )?|half (?:of )?(?:an? |the )?)(?:mwezi|mwaka|month|year)\b/i,
    isSo: (says) => says.has('half'),
    drops: 'half',
    adds: 'other',
  },
  // "Nani ana invoice za zamani?": whoever asks so wants them paid.
  {
    written: /./,
    isSo: (says) => says.has('invoices') && says.has('longest') && !saysAny(says, ['paid', 'received', 'closed']),
    adds: 'unpaid',
  },
  // "How old is the oldest one?": its line tells.
  {
    written: /\b(?:oldest|zamani)\b/i,
    isSo: (says) => says.has('longest') && says.has('howLong') && !says.has('invoices'),
    drops: 'howLong',
  },
  // "Gari ipi ilitumia diesel zaidi kila mwezi?" asks for no monthly expenses.
  ...(['drops', 'adds'] as const).map(
    (change): Settling => ({
      written: /(?<!\b(?:[zy]a|gharama|matumizi)\s+)\bkila mwezi\b/i,
      isSo: (says) =>
        (says.has('most') && saysAny(says, ['trucks', 'expenses'])) ||
        // "Tumetumia ngapi kwa matairi kila mwezi?"
        (saysAny(says, ['most', 'count', 'amount']) && saysAny(says, COST_TYPES)),
      [change]: change === 'adds' ? 'months' : 'monthly',
    }),
  ),
  // "Siku gani tulitumia pesa nyingi?" holds the days against each other.
  {
    written: /\bsiku (?:gani|ipi)\b|\b(?:which|what) day\b/i,
    isSo: (says) => says.has('when') && saysAny(says, ['most', 'least']),
    drops: 'when',
    adds: 'days',
  },
];
