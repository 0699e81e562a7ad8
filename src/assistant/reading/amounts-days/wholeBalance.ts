import { anywhere, wholly } from '@/assistant/language/phrases';
import { normalizeAssistantText } from '@/records/matching/assistantText';

/** What is still owed, whatever was said before. */
export const WHOLE_BALANCE = [
  ...['yote', 'zote', 'lote', 'lipa yote', 'lipa zote', 'lipa lote', 'salio lote', 'deni lote', 'yote iliyobaki'],
  ...['full', 'full amount', 'in full', 'pay in full', 'pay all', 'the whole amount'],
];
const ASKS_FOR_WHOLE = wholly(WHOLE_BALANCE.join(','));
const NAMES_WHOLE = anywhere(
  'yote, lote, all of it, all of that, the rest, full amount, in full, full, the balance, salio lake, kiasi kilichobaki, kilichobaki, iliyobaki, lililobaki',
);

/** "Wamemaliza", "amemaliza deni lake" */
const PAID_OFF = /^(?:(?:wa|a)me|(?:wa|a)li)maliz\w*(?: (?:deni|kulipa|kila kitu)(?: (?:lake|lao|lote|yote|zote))?)?$/;
/** "Wamelipa zote" */
const THEY_PAID = /^(?:(?:wa|a)me|(?:wa|a)li)lipa (?=\w)/;

/** A reply that says nothing else. */
export function asksForWhole(reply: string): boolean {
  const said = normalizeAssistantText(reply);
  return PAID_OFF.test(said) || ASKS_FOR_WHOLE.test(said.replace(THEY_PAID, ''));
}

/** "HL-0382 imelipwa yote kwa benki ya Pwani": where an order says so. */
export function wholeIn(words: string): { readonly from: number; readonly to: number } | null {
  const found = NAMES_WHOLE.exec(words);
  return found && { from: found.index, to: found.index + found[0].length };
}
