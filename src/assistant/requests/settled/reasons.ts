import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { type Settling, saysAny } from './settling';

/** "… lini na kwa nini haijapakuliwa?": of what hasn't been done, no record says why. */
export const WHY_NOT =
  /(?<!\p{L})(?:kwa\s?nini|mbona|why)(?!\p{L})[^.?!]*?(?<!\p{L})(?:ha(?:i|li|zi|ya|wa|tu|ki|vi)?ja\p{L}{3,}|not|\p{L}+n['’]t)(?!\p{L})/iu;

/** Why something costs so much, or hasn't been done. */
export const OF_REASONS: readonly Settling[] = [
  // "Mbona gharama ni kubwa hivyo?": what they were for tells why.
  {
    written: /\b(?:mbona|kwa ?nini|why|sababu gani)\b/i,
    isSo: (says) => says.has('why') && says.has('expenses') && !says.has('or') && !saysAny(says, COST_TYPES),
    drops: 'why',
    adds: 'kinds',
  },
  {
    written: /\b(?:mbona|kwa ?nini|why|sababu gani)\b/i,
    isSo: (says) => says.has('kinds') && says.has('expenses') && says.has('most'),
    drops: 'most',
  },
  // "Why is the diesel so high?": so do its lines.
  {
    written: /\b(?:mbona|kwa ?nini|why|sababu gani)\b/i,
    isSo: (says) => says.has('why') && says.has('most') && saysAny(says, COST_TYPES),
    drops: 'why',
    adds: 'expenses',
  },
  {
    written: /\b(?:mbona|kwa ?nini|why|sababu gani)\b/i,
    isSo: (says) => says.has('expenses') && saysAny(says, COST_TYPES) && !says.has('why'),
    drops: 'most',
  },
  // "Mbona mafuta yamepanda, ni lita au ni bei?": from what to what, its figures tell.
  {
    written: /\b(?:mbona|kwa ?nini|why|sababu gani)\b/i,
    isSo: (says) => says.has('why') && says.has('changed') && saysAny(says, COST_TYPES),
    drops: 'why',
  },
  // "Jana zilitoka kiasi gani na kwa nini?": so do the lines of what went out.
  {
    written: /\b(?:kwa ?nini|why|sababu gani)\b/i,
    isSo: (says) => says.has('why') && says.has('wentOut') && saysAny(says, ['amount', 'money', 'banks']),
    drops: 'why',
  },
  // "Kwa nini Kopa Ridge hawajalipa?": what is open tells how it stands, and the reply adds that no record says why.
  {
    written: WHY_NOT,
    isSo: (says) => says.has('why') && saysAny(says, ['owed', 'owing', 'unpaid']),
    drops: 'why',
  },
  // "Why does he need that much?" is about what he wants, and not about whoever wants most.
  {
    written: /\b(?:that|so) (?:much|many)\b|\b(?:nyingi|mengi|kubwa)\s+hivyo\b/i,
    isSo: (says) => says.has('why') && says.has('most'),
    drops: 'most',
  },
];
