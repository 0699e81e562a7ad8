import { spokenOf } from '@/assistant/requests/followUp';
import { readMessage } from '@/assistant/requests/readMessage';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import type { Turn } from '@/assistant/turn/turn';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { partiesIn } from './partiesIn';

/** "Ana gari gani huyo?", "tunamdai ngapi?", "what's his number?": funds are held by others. */
const OF_PERSON = new RegExp(
  wrapped`
    ^(?!.*(?<!\p{L})(?:salio|balance|hela|pesa)(?!\p{L})).*(?<!\p{L})
    (?:ana|anadaiwa|tu(?:na|me|li)m\p{L}{3,}|anatu\p{L}{3,}|huyo|huyu|yeye|yake|wake|zake|lake|he|she|his|her|him)
    (?!\p{L})
  `,
  'iu',
);

/** Whom an order is about, for what names nobody itself: "salio lao ni ngapi?", "bado wanadaiwa?" */
export async function spokenOfInOrder(turn: Turn, draft: unknown): Promise<AskedBefore | undefined> {
  const [name] = isJsonRecord(draft) ? partiesIn(draft, OF_PERSON.test(turn.words) ? ['ownerLabel'] : []) : [];
  if (!name || !turn.options.token) return undefined;
  const read = await readMessage({ ...turn, words: name, text: name, message: {} }).catch(() => null);
  return read ? spokenOf(read) : undefined;
}
