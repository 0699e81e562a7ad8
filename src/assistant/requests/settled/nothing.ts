import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { type Settling, saysAny } from './settling';

/** What was never done, or what somebody lacks. */
export const OF_NOTHING: readonly Settling[] = [
  // "Do they have anything to carry back?": only who denies it speaks of nothing.
  {
    written:
      /^(?!.*(?:(?<!\p{L})ha(?:wa|i|zi|ya|li|tu)?(?:ja|na|ku)\p{L}*|(?<!\p{L})(?:si|bila|no|not|never|nobody|none|without|yet|who)(?!\p{L})|n['’]?t(?!\p{L}))).*(?<!\p{L})(?:anything|chochote)(?!\p{L})/iu,
    isSo: (says) => says.has('nothing'),
    drops: 'nothing',
  },
  // "Nani hana mdhamini?"
  { written: /./, isSo: (says) => says.has('without') && says.has('guarantors'), drops: 'without', adds: 'nothing' },
  // "Drivers who don't have a truck at all" only lack one.
  {
    written: /\bat all\b|\bchochote\b/i,
    isSo: (says) => says.has('nothing') && saysAny(says, ['noDriver', 'noTrailer', 'noTruck', 'noTrip']),
    drops: 'nothing',
  },
  // "Hajalipa chochote" asks for payments that there aren't, and not for debts.
  { written: /./, isSo: (says) => says.has('nothing') && says.has('owed'), drops: 'owed', adds: 'received' },
  {
    written: /./,
    isSo: (says) => says.has('nothing') && says.has('unpaid') && says.has('customers'),
    drops: 'unpaid',
    adds: 'received',
  },
  { written: /./, isSo: (says) => says.has('nothing') && says.has('owing'), drops: 'owing', adds: 'paidOut' },
  // "Ambao hawajalipa kitu Oktoba"
  {
    written: /\b(?:ambao|wasio\p{L}*)\b/iu,
    isSo: (says) => says.has('nothing') && says.has('received') && !saysAny(says, ['customers', 'who']),
    adds: 'who',
  },
  // "Lori gani haijaweka mafuta?"
  {
    written: /./,
    isSo: (says) => says.has('notPosted') && saysAny(says, COST_TYPES),
    drops: 'notPosted',
    adds: 'nothing',
  },
  // "Mteja gani hana invoice?"
  {
    written: /./,
    isSo: (says) => says.has('noInvoice') && says.has('customers') && !says.has('trips'),
    adds: 'nothing',
  },
  { written: /./, isSo: (says) => says.has('noInvoice') && says.has('nothing'), drops: 'noInvoice', adds: 'invoices' },
];
