import { readNamedAmounts } from '../reading/namedAmounts';
import type { AskedBefore } from '../turn/conversationMemory';

/** "Waongezee laki 5", "sawa tuwatumie 2m": they are whoever the talk was about. */
const TO_THEM =
  /^(?:(?:basi|sawa|ok|okay|sasa|haya|hebu|then)[\s,]+)*(?=(?:u|tu|ni)?wa(?:ongeze|weke|jazi|tumi)[ea]\s)/i;
const THEM = /^((?:(?:ok|okay|then|now|please)[\s,]+)*(?:give|send|add)\s+)them(?=\s)/i;

/** An order for the supplier that the last answer told of, with the name in its place. */
export function withSupplierSpokenOf(words: string, before: AskedBefore | undefined): string {
  const [supplier, another] = before?.names ?? [];
  if (supplier?.kind !== 'supplier' || another || readNamedAmounts(words).length === 0) return words;
  return words.replace(TO_THEM, `${supplier.name} `).replace(THEM, `$1${supplier.name}`);
}
