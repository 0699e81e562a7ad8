import { canTell } from '@/assistant/answers/records/tellRecords';
import { WHY_NOT } from '@/assistant/requests/settled/reasons';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import { NONE } from './unknownTrucks';

const WHY = /(?<!\p{L})(?:kwa\s?nini|mbona|why)(?!\p{L})/iu;

/** What requests and payments were for, their rows tell, and so do the kinds of costs; of anything else, no record says why. */
const tellsWhy = ({ says, answered }: AskedBefore) =>
  says.includes('kinds') || (answered !== undefined && canTell(answered.about, ['details']));

/** The reply to whoever asks why, with what it can't tell. */
export function withReasonMissing(words: string, message: string, asked: readonly AskedBefore[]): string {
  const isTold = NONE.test(message) || message.includes('rekodi hazisemi') || asked.some(tellsWhy);
  if (!WHY.test(words) || isTold) return message;
  return `${message}\n\nKwa nini${WHY_NOT.test(words) ? ' bado' : ''}, rekodi hazisemi.`;
}
