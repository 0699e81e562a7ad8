import { hasAddressOfOthers, isForOthers, withoutAddress } from '@/assistant/exports/forOthers';
import { asksToHandOut } from '@/assistant/exports/handOutRequest';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { verbForms } from '@/assistant/reading/verbStems';
import type { Meaning } from '@/assistant/requests/meanings';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { readMessage } from '@/assistant/requests/readMessage';
import { planIn } from '@/assistant/schedules/planIn';
import { isAnythingOpen } from '@/assistant/turn/draftSlots';
import type { HandOut } from '@/assistant/turn/handOut';
import type { AssistantSession } from '@/assistant/turn/session';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';

export const ONLY_TO_COMPANY =
  'Barua pepe natuma kwenye mailbox ya kampuni tu, si kwa mtu mwingine: sijatuma chochote.';
const SEND_YOURSELF = 'Chukua faili umtumie mwenyewe.';
const OWN_WAYS = ['Toa PDF', 'Toa Excel', 'Tuma kwa whatsapp', 'Nitumie kwa email'];

/** The file stays at hand for whoever sends it himself. */
export function refuseMail(session: AssistantSession, handsOut: HandOut | null): AssistantTurnResult {
  return handsOut
    ? { message: `${ONLY_TO_COMPANY} ${SEND_YOURSELF}`, session: { ...session, handsOut }, suggestions: OWN_WAYS }
    : { message: ONLY_TO_COMPANY, session };
}

const BY_MAIL = /\b(?:e-?mail|barua pepe)\b/i;
const SENDS = new RegExp(
  `\\b(?:${verbForms('tum-, pelek-, fiki-')}|send|forward|share|w?apate|(?:i|zi)ende)\\b|(?:^|\\b(?:please|you|and|to|just)\\s+)(?:e-?)?mail\\b(?!\\s+(?:ya|yao|yake|za|zao)\\b)`,
  'i',
);
/** "Hiyo orodha", "itume", "this list": what was shown last */
const OF_SHOWN =
  /\b(?:hiyo|hii|hizo|hizi|hayo|haya|hilo|hili|this|that|these|those|it|them|(?:i|zi|ya)(?:tum|pelek)[aei]+)\b/i;

/** "Grace naye mtumie hiyo hiyo", "send her the same" */
const GIVES_THE_SAME =
  /^(?!.*whats).*(?:\b(?:u?mu?|wa)tumie\s+(?:na\s+)?(?:hiyo|hii|ile|hizo|hizi|zile)(?:\s?(?:hiyo|hizo|hii|pia))?\W*$|\bsend (?:him|her|them) (?:the same|that|this|it)(?: (?:too|as well))?\W*$)/i;

/** How it shall go, and nothing of what it shall hold */
const WAYS: readonly Meaning[] = ['mail', 'file', 'contact', 'that'];

/** Whether a mail shall go to somebody else. */
export function isMailToOthers({ words, session }: Turn): boolean {
  const isMail =
    hasAddressOfOthers(words) ||
    (BY_MAIL.test(words) && isForOthers(words)) ||
    (session.handsOut !== null && GIVES_THE_SAME.test(words));
  return (
    isMail &&
    SENDS.test(words) &&
    !hasQuestionWord(words.replace(/\?\s*$/, '')) &&
    !planIn(words) &&
    !isAnythingOpen(session)
  );
}

/** "Itume kwa mhasibu@…": an address only says who shall get what was shown, and asks for nothing of its own. */
export async function answerMailToOthers(turn: Turn): Promise<AssistantTurnResult | null> {
  const { session, options } = turn;
  if (!options.token || !session.handsOut || !isMailToOthers(turn)) return null;
  const words = withoutAddress(turn.words);
  const { names, plates, numbers, says, left } = await readMessage({ ...turn, words });
  const isOfOthers =
    plates.length + numbers.length > 0 ||
    names.some(({ meant }) => !meant.every(({ kind }) => isPlace(kind) || kind === 'employee'));
  const isBare = left.length === 0 && [...says].every((said) => WAYS.includes(said));
  const isOfShown = !isOfOthers && (isBare || OF_SHOWN.test(words) || asksToHandOut(`${words} kwa email`));
  return isOfShown ? refuseMail(session, { ...session.handsOut }) : null;
}
