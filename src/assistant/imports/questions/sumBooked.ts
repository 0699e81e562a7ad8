/*
 * Tells the total of the costs that were just booked, when a message asks for nothing but that. It
 * reads them from the draft kept with the last order and hands the session back unchanged.
 */
import { importIn } from '@/assistant/imports/importState';
import { isRowAlreadyPosted } from '@/assistant/imports/importTypes';

import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';

/**
 * The whole message must be made of the listed words, with one for a sum and one that asks among
 * them. Any other word, such as a supplier's name, makes it fail.
 */
const ASKS_SUM = new RegExp(
  wrapped`
    ^(?=.*\b(?:jumla|total|altogether|in all|yote|zote)\b)(?=.*\b(?:\w*ngapi|gani|how much|what)\b)(?:
      \W*(?:
        je|sasa|na|so|hiyo|hizo|hii|hapo|kwa|basi|ok|sawa|jumla|yake|yote|zote|ya|ni|(?:i|zi|ya)(?:me|li|na)?ku(?:w)?a|
        (?:i|zi|ya|u)(?:me|li)(?:kuwa|fika|ingia|weka|andika|rekodi|post)|shilingi|\w*ngapi|gani|kiasi|total|how|much|what|was|is|s|
        did|does|that|it|they|this|the|in|all|altogether|come|to|you|book|record
      )\b
    )+\W*$
  `,
  'i',
);

/** "Jumla imekuwa ngapi?", right behind the costs that were booked: whoever names nobody asks for these. */
export function tellSumBooked({ words, session }: Turn): AssistantTurnResult | null {
  const { slot, isNew, isBooked, draft = null } = session.lastOrder ?? {};
  if (slot !== 'expenseImport' || !isNew || !isBooked || !ASKS_SUM.test(words)) return null;
  // The draft is put in a copy of the session just for reading. Rows that were already in the
  // books before are left out, unless they are payments; those booked from this draft count.
  const lines = (importIn({ ...session, expenseImport: draft })?.rows ?? []).filter(
    (row) => !row.isSkipped && (row.isBooked || row.isPayment || !isRowAlreadyPosted(row)),
  );
  const sum = lines.reduce((all, { file }) => all + file.total, 0);
  return { message: `Jumla iliyorekodiwa: ${formatMoneyWhole(sum)} · mistari ${lines.length}.`, session };
}
