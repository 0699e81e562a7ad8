import { clausesOf } from '@/assistant/money/talk/clauses/clausesOf';
import { wrapped } from '@/core/text/wrapped';

const DEDUCTS = /(?<!\p{L})(?:\p{L}{0,6}kat(?:a|wa|we)|deduct\p{L}*|recover\p{L}*|offset|take \p{L}+ off)(?!\p{L})/iu;
const LATER = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      mbele(?:\s+ya\s+safari)?|baada(?:ye|e)|later|(?:mwezi|mwaka|wiki)\s+(?:ujao|ijayo)|mwisho\s+wa\s+mwezi|
      next\s+(?:month|year|week|payment)|end\s+of\s+(?:the\s+)?month|(?:mwezi\s+wa|in)\s+(?:januari|january|kwanza)
    )(?!\p{L})
  `,
  'iu',
);
/** "Usikate kwenye invoice", "don't touch the invoice", "andika diesel kwa gari tu", "just book the fuel" */
const NOT_OFF = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:u|i|zi|ya|m)si(?:i|zi|ya)?(?:kat|gus)(?:e|we|a)|(?:do\s+not|don['’]?t)\s+(?:deduct|touch|change|take\s+\p{L}+\s+off)|
      (?:andika|weka|rekodi|book|record|enter|put)\s+(?:(?:the|hizo|hizi|haya|kama)\s+)?(?:diesel|dizeli|mafuta|fuel|gharama|costs?|expenses?)
      (?:\s+\p{L}+){0,4}\s+(?:tu|only|pekee)|
      (?:just|only)\s+(?:book|record|enter|put)\s+(?:the\s+|in\s+)*(?:diesel|fuel|costs?|expenses?)
    )(?!\p{L})
  `,
  'iu',
);

/** "Weka kama diesel ya magari", "book it as fuel for the trucks" */
const AS_TRUCK_COST = new RegExp(
  wrapped`
    (?<!\p{L})(?:(?:i|zi|ya)?(?:andik|wek|rekodi)\p{L}*|book|record|enter|put)\s+(?:\p{L}+\s+){0,2}?(?:kama|as)\s+
    (?:diesel|dizeli|mafuta|fuel|gharama|matumizi|costs?|expenses?)\s+(?:[yz]a|of|for)\s+(?:(?:the|our)\s+)?
    (?:(?:ma)?(?:gari|lori)|trucks?|safari|trips?)(?!\p{L})
  `,
  'iu',
);
/** "Zikatwe kwenye invoice", "deduct it": now, where "watakata" only tells what the customer will do. */
const TAKE_OFF = /(?<!\p{L})(?:(?:i|zi|ya|u|tu)?kat(?:we|e)|kata|deduct|take)(?!\p{L})/iu;

/**
 * "Watakata mbele ya safari, we andika diesel kwa gari tu": what a customer has given is a cost of the trucks, and comes off no
 * invoice now.
 */
export const comesOffLater = (words: string) =>
  !words.includes('?') &&
  (NOT_OFF.test(words) ||
    (AS_TRUCK_COST.test(words) && !TAKE_OFF.test(words)) ||
    clausesOf(words).some((clause) => DEDUCTS.test(clause) && LATER.test(clause)));
