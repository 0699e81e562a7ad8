import { namesFileFormat } from '@/assistant/language/report-requests/reportFormats';
import { staffNames } from '@/assistant/lists/companyNames';
import { hasMoney } from '@/assistant/money/orders/orderTests';
import { answerAsked } from '@/assistant/requests/answerAsked';
import { isCommonWord } from '@/assistant/requests/said-with/askedWords';
import { planIn } from '@/assistant/schedules/planIn';
import { isAnythingOpen } from '@/assistant/turn/draftSlots';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { wrapped } from '@/core/text/wrapped';
import { mentionsIn, textWords } from '@/records/matching/mentions';
import { isMailToOthers, ONLY_TO_COMPANY } from './mailToOthers';

/** "…, halafu itume kwa grace@…", "… and email it to grace@…" */
const SENDS_IT = new RegExp(
  wrapped`
    [\s,;.]+(?:(?:halafu|alafu|kisha|na|and|then|pia|also|please|tafadhali)\s+)*
    (?:u?(?:i|zi|ya|li)tum[aie]\p{L}*|(?:e-?mail|send|forward|share)\s+(?:it|them|this|that))\s[^,;]*$
  `,
  'iu',
);

/** "Tuma kwa Grace …", "naomba email iende kwa Rehema …", "send Godfrey …" */
const SENDS_TO = new RegExp(
  wrapped`
    ^\W*(?:(?:naomba|nataka|tafadhali|hebu|please|can you|could you)\s+)*
    (?:(?:e-?mail|barua pepe)\s+(?:iende\s+)?|u?(?:mu?)?(?:tum|pelek)(?:a|e|ie|ee)\s+|(?:send|forward|share)\s+)
    (?:(?:e-?mail|barua pepe)\s+)?(?:(?:kwa|to)\s+)?$
  `,
  'iu',
);
const HOLDS = /^(?:\s+(?:ikiwa|yenye|with|na|an?|the|me))+\s+/i;

/** "Tuma kwa Grace ripoti ya salio la akaunti zote": what one of the office shall get */
async function wantedForColleague(turn: Turn): Promise<string | null> {
  const { words, session } = turn;
  if (isAnythingOpen(session) || planIn(words) || hasMoney(words) || namesFileFormat(words)) return null;
  const colleagues = mentionsIn(textWords(words), await staffNames(turn), isCommonWord);
  const colleague = colleagues.find(({ from }) => SENDS_TO.test(words.slice(0, from)));
  const rest = colleague ? words.slice(colleague.to).replace(HOLDS, ' ').trim() : '';
  return /\s/.test(rest) ? rest : null;
}

/** Whoever asks for something and has it sent to others gets what he asked for, and hears that nobody else does. */
export async function answerAskedBesideMail(turn: Turn): Promise<AssistantTurnResult | null> {
  const rest = turn.words.replace(SENDS_IT, '');
  const isSent = rest !== '' && rest !== turn.words && isMailToOthers(turn);
  const asked = isSent ? rest : await wantedForColleague(turn);
  if (!asked) return null;
  const told = await answerAsked({ ...turn, words: asked });
  return told && { ...told, message: `${told.message}\n\n${ONLY_TO_COMPANY}` };
}
