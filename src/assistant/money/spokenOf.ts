import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';

import { spokenOf } from '../requests/followUp';
import { readMessage } from '../requests/readMessage';
import type { AskedBefore } from '../turn/conversationMemory';
import type { Turn } from '../turn/turn';

const PARTIES = ['toSupplierLabel', 'supplierLabel', 'ownerLabel', 'invoiceLabel', 'accountLabel', 'fromAccountLabel'];

/** Whom an order is about, for what names nobody itself: "salio lao ni ngapi?", "bado wanadaiwa?" */
export async function spokenOfInOrder(turn: Turn, draft: unknown): Promise<AskedBefore | undefined> {
  const label = isJsonRecord(draft) && PARTIES.map((field) => fieldText(draft[field])).find(Boolean);
  if (!label || !turn.options.token) return undefined;
  // "HC-0353 · Umoja Relief Logistics · salio …", "Benki ya Pwani · SALARY ACCOUNT"
  const name = label.split(' · ')[1] ?? label;
  const read = await readMessage({ ...turn, words: name, text: name, message: {} }).catch(() => null);
  return read ? spokenOf(read) : undefined;
}
