import { fieldText } from '@/core/json/jsonRecord';

import { readMentionedAmounts } from '../reading/mentionedAmounts';
import { readOnlySubject } from '../requests/followUp';
import { readWithCompanyNames } from '../requests/readWithCompanyNames';
import type { PreviousQuestion } from '../turn/conversationMemory';
import { findOpenDraftSlots } from '../turn/draftSlots';
import type { AssistantSession } from '../turn/session';
import type { Turn } from '../turn/turn';

/** The verb has "them" in it: "waongezee laki 5" (add 500,000 for them). */
const TO_THEM =
  /^(?:(?:basi|sawa|ok|okay|sasa|haya|hebu|then)[\s,]+)*(?=(?:u|tu|ni)?wa(?:ongeze|weke|jazi|tumi)[ea]\s)/i;
const THEM = /^((?:(?:ok|okay|then|now|please)[\s,]+)*(?:give|send|add)\s+)them(?=\s)/i;

/** "To them", as in "hamishia 1m kwao" (transfer 1m to them). */
const TO_WHOM = /\b(?:kwao|kwake|to them)\b/i;

/** Replaces "them" by the supplier that the last answer was about. */
export function replaceSupplierPronouns(words: string, before: PreviousQuestion | undefined): string {
  const [supplier, another] = before?.names ?? [];
  if (supplier?.kind !== 'supplier' || another || readMentionedAmounts(words).length === 0) return words;
  return words
    .replace(TO_THEM, `${supplier.name} `)
    .replace(THEM, `$1${supplier.name}`)
    .replace(TO_WHOM, `kwenda ${supplier.name}`);
}

const ACCOUNTS = ['accountLabel', 'fromAccountLabel'];
const PARTIES = ['toSupplierLabel', 'supplierLabel', 'ownerLabel', 'invoiceLabel'];
const ASKS_ACCOUNT = /\b(?:akaunti|account|benki?|bank)\b/i;

/** What the open draft is about, for questions such as "salio lao ni ngapi?" (what's their balance?). */
export async function readDraftSubject(turn: Turn, session: AssistantSession): Promise<PreviousQuestion | undefined> {
  const [draft] = findOpenDraftSlots(session).map((slot) => session[slot]);
  const fields = ASKS_ACCOUNT.test(turn.typedText) ? ACCOUNTS : [...PARTIES, ...ACCOUNTS];
  const label = fields.map((field) => fieldText(draft?.[field])).find(Boolean);
  if (!label) return undefined;
  // The second part of a label is the name: "HC-0353 · Umoja Relief Logistics · salio …".
  const name = label.split(' · ')[1] ?? label;
  return readOnlySubject(await readWithCompanyNames({ ...turn, typedText: name, normalizedText: name }));
}

const SAME = '(?:(?:huyo|hiyo|hilo|yule|ile|lile)\\s*(?:huyo|hiyo|hilo|yule|ile|lile)|huyohuyo|hiyohiyo)';
/** "Mmiliki huyo huyo" (the same owner), and the fields of a draft that hold the name. */
const AS_BEFORE: readonly (readonly [RegExp, readonly string[]])[] = [
  [new RegExp(`\\b(?:(?:mmiliki|owner)\\s+${SAME}|(?:the )?same owner)\\b`, 'gi'), ['ownerLabel']],
  [new RegExp(`\\b(?:(?:akaunti|account|benki?)\\s+${SAME}|(?:the )?same (?:account|bank))\\b`, 'gi'), ACCOUNTS],
  [new RegExp(`\\b(?:supplier\\s+${SAME}|(?:the )?same supplier)\\b`, 'gi'), ['toSupplierLabel', 'supplierLabel']],
];

/** Replaces phrases such as "the same account" by the name from the last booking. */
export function replaceSameAsBefore(words: string, { lastOrder }: AssistantSession): string {
  return AS_BEFORE.reduce((said, [same, fields]) => {
    const label = fields.map((field) => fieldText(lastOrder?.draft[field])).find(Boolean);
    return label ? said.replace(same, label.split(' · ').at(-1) ?? label) : said;
  }, words);
}
