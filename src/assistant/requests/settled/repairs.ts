import { wrapped } from '@/core/text/wrapped';
import type { Meaning } from '../meanings';
import { ASKS, type Settling, saysAny, saysOnly } from './settling';

const OF_GARAGES: readonly Meaning[] = ['repair', 'expenses', 'trips', 'suppliers', 'that', ...ASKS];

/** What is broken, and what was mended. */
export const OF_REPAIRS: readonly Settling[] = [
  // "Gari gani zimesimama kwa ubovu?"
  { written: /./, isSo: (says) => says.has('broken') && says.has('trucks'), drops: 'standing' },
  // "Magari yaliyo gereji": they stand there, and cost nothing yet.
  {
    written: /\b(?:ya|li|i|zi)(?:li(?:yo|zo|lo|o)(?:ko|po)?|ko|po)\s+(?:kwenye\s+)?(?:gereji|garage|workshop)\b/i,
    isSo: (says) => says.has('repair') && !says.has('amount'),
    drops: 'repair',
    adds: 'broken',
  },
  // "Gari gani zinahitaji matengenezo?": what is broken, and wasn't mended yet.
  {
    written: /\b(?:i|zi|ya|li)na(?:hitaji|takiwa)\b|(?<!\b(?:i|we) )\bneeds?\b/i,
    isSo: (says) => says.has('repair') && !saysAny(says, ['money', 'amount', 'expenses']),
    drops: 'repair',
    adds: 'broken',
  },
  // "Magari yanatengenezwa kwenye gereji zipi?"
  {
    written: /\b(?:garage|gereji) (?:gani|ipi|zipi)\b/i,
    isSo: (says) => says.has('broken') && !says.has('where'),
    drops: 'broken',
    adds: 'repair',
  },
  // "Garage ipi imekula hela nyingi?", "by garage" holds those who mend against each other, and not what was mended.
  {
    written:
      /\b(?:garage|gereji|fundi|workshop) (?:gani|ipi|zipi|yupi)\b|\b(?:which|by|per|kwa|kila) (?:garages?|gereji|workshops?)\b/i,
    isSo: (says) => says.has('repair'),
    adds: 'suppliers',
  },
  // "Gereji zetu", "the garages we use": they themselves are asked for, and no repairs.
  {
    written: /\b(?:garages?|gereji|workshops?)\b.*\b(?:we use|\w*natumia|\w*tunazo\w*)\b/i,
    isSo: (says) => says.has('repair') && saysOnly(says, OF_GARAGES),
    drops: 'expenses',
  },
  {
    written:
      /\b(?:garages|workshops|(?:garage|gereji)\s+(?:zetu|zote|tu\w+))\b|\b(?:majina|orodha|list) (?:ya|za) (?:garage|gereji)\b/i,
    isSo: (says) => says.has('repair') && saysOnly(says, OF_GARAGES),
    adds: 'suppliers',
  },
  // "Nani anatengeneza magari yetu Iringa?"
  ...(['who', 'trucks'] as const).map(
    (drops): Settling => ({
      written: /^\W*(?:nani|who)\s+(?:\p{L}*tengenez|(?:usually )?(?:repairs?|fix(?:es)?|mends?|services?)\b)/iu,
      isSo: (says) => says.has('repair') && saysOnly(says, [...OF_GARAGES, 'trucks']),
      drops,
      adds: 'suppliers',
    }),
  ),
  // "Engine inachemka, imeripotiwa?"
  {
    written: /\b[a-z]+(?:me(?:sha)?|li)ripotiwa\b|\breported\b/i,
    isSo: (says) => saysOnly(says, ['trucks', 'drivers', 'that', 'when', ...ASKS]),
    adds: 'broken',
  },
  // "T 748 DUG imetengeneza invoice za ngapi?" was no repair.
  // "T 321 DVG alibadilisha tairi lini?": of a truck, and not of what stands in the books about it
  {
    written:
      /\b(?:a|i|li|tu)(?:li|me(?:sha)?)(?:badili(?:sha)?|change)\s+(?:ma)?(?:tairi|tyres?|tires?|oil|brake|betri|battery|spea)\b/i,
    isSo: (says) => says.has('edited') && !says.has('who'),
    drops: 'edited',
  },
  { written: /tengenez/i, isSo: (says) => says.has('repair') && says.has('invoices'), drops: 'repair', adds: 'made' },
  // "Tulitumia ngapi kwenye matengenezo?" speaks of no truck that is there.
  {
    written: /\bkwenye (?:matengenezo|garage|gereji|workshop)\b/i,
    isSo: (says) => says.has('broken') && saysAny(says, ['expenses', 'paidOut']),
    drops: 'broken',
    adds: 'repair',
  },
  // "Has T 125 DEF been in the garage this month?": it was mended there.
  {
    written: new RegExp(
      wrapped`
        \b(?:been|was|were|went)\s+(?:in|to|at)\s+(?:the\s+)?(?:garage|workshop)\b|
        \b(?:i|li|zi|ya)(?:me(?:sha)?|li)(?:enda|ingia|pelekwa)\s+(?:kwenye\s+)?(?:garage|gereji|workshop)\b
      `,
      'i',
    ),
    isSo: (says) => says.has('broken'),
    drops: 'broken',
    adds: 'repair',
  },
  // "Gari gani inatusumbua kwa repair, kwa pesa?" asks for costs, and not for what was reported.
  {
    written: /./,
    isSo: (says) =>
      says.has('broken') && says.has('repair') && saysAny(says, ['money', 'amount', 'expenses', 'paidOut']),
    drops: 'broken',
    adds: 'expenses',
  },
  // "Imetengeneza faida ngapi?"
  { written: /tengenez/i, isSo: (says) => says.has('repair') && says.has('profit'), drops: 'repair' },
  // "Gari zilizotengenezwa" were mended.
  {
    written: /tengenezw|repairi?w/i,
    isSo: (says) => says.has('made') && !saysAny(says, ['invoices', 'orders', 'payments', 'income']),
    drops: 'made',
    adds: 'repair',
  },
];
