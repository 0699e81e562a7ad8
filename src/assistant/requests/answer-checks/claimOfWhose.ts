import { readPlainly } from '@/assistant/requests/readMessage';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { wrapped } from '@/core/text/wrapped';

/** "Mteja ni Kopa si ndio?", "the driver is Hamisi, right?" */
const CLAIMS = new RegExp(
  wrapped`
    ^\W*(?:(?:na|and|kwa\s?hiyo|so)\s+)?(?:the\s+)?(mteja|dereva|mmiliki|supplier|customer|driver|owner)(?:\s+[ywl]ake)?\s+
    (?:ni|is)\s+(?!nani|yupi|gani|who)\S.*?
    (?:\W+(?:si\s?(?:ndiyo|ndio|vyo)|sivyo|eti|sio|au sio|kweli|right|correct|yes|isn['’]?t (?:it|he|she)))?\W*$
  `,
  'iu',
);

/** Whoever asks whether it belongs to somebody hears yes or no, and whose it is. */
export async function answerClaimOfWhose(
  turn: Turn,
  answer: (turn: Turn) => Promise<AssistantTurnResult | null>,
): Promise<AssistantTurnResult | null> {
  const [, label] = CLAIMS.exec(turn.words) ?? [];
  if (!label || !turn.session.conversationMemory.lastAsked) return null;
  const { names, plates, numbers } = await readPlainly(turn);
  const [claimed, another] = names;
  if (!claimed || another || plates.length + numbers.length > 0) return null;
  const told = await answer({ ...turn, words: `${label} wake ni nani` });
  const isSo = claimed.meant.some(({ name }) => told?.message.includes(name));
  return told && { ...told, message: `${isSo ? 'Ndiyo' : 'Hapana'}.\n\n${told.message}` };
}
