import { normalizeAssistantText } from '@/records/matching/assistantText';

import { anywhere, wholly } from '../language/phrases';

/** Replies that ask to pay the full balance. */
export const WHOLE_BALANCE = [
  ...['yote', 'zote', 'lote', 'lipa yote', 'lipa zote', 'lipa lote', 'salio lote', 'deni lote', 'yote iliyobaki'],
  ...['full', 'full amount', 'in full', 'pay in full', 'pay all', 'the whole amount'],
];
const ASKS_FOR_WHOLE = wholly(WHOLE_BALANCE.join(','));
const NAMES_WHOLE = anywhere(
  'yote, lote, full amount, in full, full, the balance, salio lake, kiasi kilichobaki, kilichobaki, iliyobaki, lililobaki',
);

export function asksForWhole(reply: string): boolean {
  return ASKS_FOR_WHOLE.test(normalizeAssistantText(reply));
}

/** Where an order asks for the full balance, such as "yote" (all of it) in "HL-0382 imelipwa yote". */
export function wholeIn(words: string): { readonly from: number; readonly to: number } | null {
  const found = NAMES_WHOLE.exec(words);
  return found && { from: found.index, to: found.index + found[0].length };
}
