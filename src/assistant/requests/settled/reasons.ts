import { type Settling, saysAny } from './settling';

/** Why something costs so much. */
export const OF_REASONS: readonly Settling[] = [
  // "Mbona gharama ni kubwa hivyo?": what they were for tells why.
  {
    written: /\b(?:mbona|kwa ?nini|why|sababu gani)\b/i,
    isSo: (says) => says.has('why') && says.has('expenses') && !says.has('or'),
    drops: 'why',
    adds: 'kinds',
  },
  {
    written: /\b(?:mbona|kwa ?nini|why|sababu gani)\b/i,
    isSo: (says) => says.has('kinds') && says.has('expenses') && says.has('most'),
    drops: 'most',
  },
  // "Jana zilitoka kiasi gani na kwa nini?": so do the lines of what went out.
  {
    written: /\b(?:kwa ?nini|why|sababu gani)\b/i,
    isSo: (says) => says.has('why') && says.has('wentOut') && saysAny(says, ['amount', 'money', 'banks']),
    drops: 'why',
  },
];
