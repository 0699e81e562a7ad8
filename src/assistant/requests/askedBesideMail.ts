import { wrapped } from '@/core/text/wrapped';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { answerAsked } from './answerAsked';
import { isMailToOthers, ONLY_TO_COMPANY } from './mailToOthers';

/** "…, halafu itume kwa grace@…", "… and email it to grace@…" */
const SENDS_IT = new RegExp(
  wrapped`
    [\s,;.]+(?:(?:halafu|alafu|kisha|na|and|then|pia|also|please|tafadhali)\s+)*
    (?:u?(?:i|zi|ya|li)tum[aie]\p{L}*|(?:e-?mail|send|forward|share)\s+(?:it|them|this|that))\s[^,;]*$
  `,
  'iu',
);

/** Whoever asks for something and has it sent to others gets what he asked for, and hears that nobody else does. */
export async function answerAskedBesideMail(turn: Turn): Promise<AssistantTurnResult | null> {
  const asked = turn.words.replace(SENDS_IT, '');
  if (!asked || asked === turn.words || !isMailToOthers(turn)) return null;
  const told = await answerAsked({ ...turn, words: asked });
  return told && { ...told, message: `${told.message}\n\n${ONLY_TO_COMPANY}` };
}
