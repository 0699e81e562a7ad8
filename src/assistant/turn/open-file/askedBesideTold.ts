import { holdsCosts } from '@/assistant/imports/unheard/remarkHeld';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { describeActiveAssistantDraft, isOnlyWorkOpen, openDrafts } from '@/assistant/turn/draftSlots';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { asksOfLines } from '@/assistant/uploads/which-line/eachClause';
import { formatSystemTruckPlate } from '@/records/trucks/plates';
import type { Answer } from './orderBesideRemark';

const SENTENCES = /(?<=[?.;!])\s+/;
const asks = (sentence: string) => sentence.endsWith('?') && asksOfLines(sentence);

/** "Dereva wake nani?", behind what is told of a truck */
function withTruckOf(told: string, question: string): string {
  const [plate, another] = platesIn(told);
  return plate && !another && platesIn(question).length === 0
    ? question.replace(/(?<!\p{L})([wyl]a)ke(?!\p{L})/iu, `$1 ${formatSystemTruckPlate(plate)}`)
    : question;
}

/**
 * "T 160 DXJ ni 50,000 sio 55,000. Dereva wake nani?": what is told of a file's lines is heard first, and what is asked beside it is
 * answered above them. Null where the one changes nothing, or the other does.
 */
export async function hearAskedBesideTold({ words, session }: Turn, hear: Answer): Promise<AssistantTurnResult | null> {
  const sentences = isOnlyWorkOpen(session) ? words.split(SENTENCES) : [];
  const at = sentences.findIndex(asks);
  const [said, question] = [sentences.slice(0, Math.max(0, at)).join(' '), sentences.slice(at).join(' ')];
  const [slot] = openDrafts(session);
  if (!/\p{L}{3}/u.test(said) || !sentences.slice(at).every(asks) || !slot) return null;
  const told = await hear(said, session);
  const isHeard =
    !told.isPassedOn && told.unheard === undefined && !told.session.unheard && !holdsCosts(session, told.session);
  if (!isHeard || !told.session[slot] || told.session[slot] === session[slot]) return null;
  const beside = await hear(withTruckOf(said, question), told.session);
  if (beside.isUnanswered || beside.session[slot] !== told.session[slot]) return null;
  const [answer = ''] = beside.message.split(`\n\n(${describeActiveAssistantDraft(told.session)} `);
  return { ...told, message: `${answer}\n\n${told.message}` };
}
