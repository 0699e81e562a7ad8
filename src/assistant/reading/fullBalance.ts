import { normalizeAssistantText } from '@/records/matching/assistantText';

import { createExactPhraseRegex, createPhraseRegex } from '../language/phrases';

/** Replies that ask to pay the full balance. */
export const FULL_BALANCE_REPLIES = [
  ...['yote', 'zote', 'lote', 'lipa yote', 'lipa zote', 'lipa lote', 'salio lote', 'deni lote', 'yote iliyobaki'],
  ...['full', 'full amount', 'in full', 'pay in full', 'pay all', 'the whole amount'],
];
const ASKS_FOR_WHOLE = createExactPhraseRegex(FULL_BALANCE_REPLIES.join(','));
const NAMES_WHOLE = createPhraseRegex(
  'yote, lote, full amount, in full, full, the balance, salio lake, kiasi kilichobaki, kilichobaki, iliyobaki, lililobaki',
);

export function isFullBalanceReply(reply: string): boolean {
  return ASKS_FOR_WHOLE.test(normalizeAssistantText(reply));
}

/** Where an order asks for the full balance, such as "yote" (all of it) in "HL-0382 imelipwa yote". */
export function findFullBalanceRange(words: string): { readonly from: number; readonly to: number } | null {
  const found = NAMES_WHOLE.exec(words);
  return found && { from: found.index, to: found.index + found[0].length };
}
