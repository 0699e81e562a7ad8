import { fieldText } from '@/core/json/jsonRecord';

import { spokenOf } from '../requests/followUp';
import { readMessage } from '../requests/readMessage';
import type { AskedBefore } from '../turn/conversationMemory';
import { openDrafts } from '../turn/draftSlots';
import type { AssistantSession } from '../turn/session';
import type { Turn } from '../turn/turn';

const ACCOUNTS = ['accountLabel', 'fromAccountLabel'];
const PARTIES = ['toSupplierLabel', 'supplierLabel', 'ownerLabel', 'invoiceLabel'];
const ASKS_ACCOUNT = /\b(?:akaunti|account|benki?|bank)\b/i;

/** Whom an open draft is about: "salio lao ni ngapi?", "hiyo akaunti ina kiasi gani?" */
export async function spokenOfInDraft(turn: Turn, session: AssistantSession): Promise<AskedBefore | undefined> {
  const [draft] = openDrafts(session).map((slot) => session[slot]);
  const fields = ASKS_ACCOUNT.test(turn.words) ? ACCOUNTS : [...PARTIES, ...ACCOUNTS];
  const label = fields.map((field) => fieldText(draft?.[field])).find(Boolean);
  if (!label) return undefined;
  // "HC-0353 · Umoja Relief Logistics · salio …", "Benki ya Pwani · SALARY ACCOUNT"
  const name = label.split(' · ')[1] ?? label;
  return spokenOf(await readMessage({ ...turn, words: name, text: name }));
}
