import type { Meaning } from '../meanings';
import { type Settling, saysAny } from './settling';

/** "Jumla ya magari", "total drivers" */
const COUNTS_THEM =
  /\b(?:jumla ya|total(?: number)?(?: of)?)\s+(?:our\s+)?(?:magari|malori|madereva|wateja|wafanyakazi|safari|trucks|lorries|drivers|customers|employees|trips)\b/i;

/** "Tuna wateja wangapi jumla?" */
const HOW_MANY_IN_ALL = /ngapi\b.*\bjumla\b|\bjumla\b.*ngapi\b|\bhow many\b.*\b(?:in total|altogether)\b/i;

/** Is "jumla" how many there are, and not what they come to? */
export const countsThem = (words: string, says: ReadonlySet<Meaning>) =>
  COUNTS_THEM.test(words) || (says.has('count') && HOW_MANY_IN_ALL.test(words));

const OF_MONEY: readonly Meaning[] = [
  ...(['expenses', 'income', 'profit', 'invoices', 'received', 'paidOut', 'payments', 'salaries', 'money'] as const),
  ...(['debt', 'owed', 'owing', 'unpaid', 'paid', 'balance', 'diesel', 'allowance'] as const),
];

/** Numbers that are none of a phone. */
export const OF_NUMBERS: readonly Settling[] = [
  // "Jumla ya magari yaliyopo mpakani": they are counted, and have no price there.
  {
    written: COUNTS_THEM,
    isSo: (says) => says.has('amount') && !saysAny(says, OF_MONEY),
    drops: 'amount',
    adds: 'count',
  },
  {
    written: HOW_MANY_IN_ALL,
    isSo: (says) => says.has('count') && !saysAny(says, OF_MONEY),
    drops: 'amount',
  },
  // "Namba yake ni ipi?" of an invoice is no phone number.
  {
    written: /^(?!.*\b(?:simu|phone|e-?mail|contacts?|mawasiliano|tin|vrn)\b)/is,
    isSo: (says) =>
      says.has('contact') &&
      saysAny(says, ['invoices', 'orders', 'trips', 'trucks', 'trailers']) &&
      !saysAny(says, ['drivers', 'customers', 'suppliers', 'owners', 'staff']),
    drops: 'contact',
  },
  // "Inatumia account number ipi?", "which number does he use?": nothing was spent.
  {
    written: /\b(?:a|i|wa|zi|tu)natumia\b/i,
    isSo: (says) => says.has('contact'),
    drops: 'expenses',
  },
  // "Account number ya QIM" is no phone number.
  {
    written: /\b(?:acc(?:ount)?|akaunti|swift|tawi|branch)\b/i,
    isSo: (says) => says.has('contact'),
    adds: 'banks',
  },
];
