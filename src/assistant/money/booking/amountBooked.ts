import { recordedIn } from '@/assistant/turn/trail';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { wrapped } from '@/core/text/wrapped';

const FIGURE = String.raw`\d[\d.,]*\s?(?:k|m|elfu|laki|mil\p{L}*)?`;

/** Nothing but how much, or how often: whoever names somebody, or what is left, asks for something else. */
const ASKS_AMOUNT = new RegExp(
  wrapped`
    ^(?=.*(?<!\p{L})(?:\p{L}*ngapi|kiasi gani|how (?:much|often|many times)|${FIGURE}\s+(?:au|ama|or)\s+${FIGURE}|(?:moja|once)\s+(?:au|ama|or)))
    (?:
      \W*(?:
        je|sasa|kwa|hiyo|hivyo|basi|so|ok|sawa|ni|ilikuwa|it|is|was|that|au|ama|or|kiasi|shilingi|milioni|tzs|usd|dola|gani|\p{L}*ngapi|
        how|much|many|times|often|did|have|you|we|i|just|now|mara|moja|mbili|once|twice|hapo|hapa|
        (?:u|ni|tu|i)(?:me|li)(?:sha)?(?:rekodi|andik|wek|ingi|hifadhi|post)\p{L}*|
        book(?:ed)?|record(?:ed)?|enter(?:ed)?|post(?:ed)?|save[d]?|${FIGURE}
      )(?!\p{L})
    )+\W*$
  `,
  'iu',
);

/** "Kwa hiyo ni 2.7 au 5.4m?", "how much did you just book?", right behind a booking */
export function tellAmountBooked({ words, session }: Turn): AssistantTurnResult | null {
  const { slot, isNew, isBooked } = session.lastOrder ?? {};
  const [newest] = recordedIn(session.auditTrail);
  const isOfOne = isNew && isBooked && slot !== 'expenseImport';
  return isOfOne && newest && ASKS_AMOUNT.test(words)
    ? { message: `Nimerekodi mara moja: ${newest.command}.`, session }
    : null;
}
