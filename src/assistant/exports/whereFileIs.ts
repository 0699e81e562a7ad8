/*
 * Answers questions such as "where did you save it?" from the session alone, without looking for
 * the file itself. The whole message must fit the question; then the last action and what it
 * handed out decide between mailed, downloaded, shared and no file. Null means that this is no
 * such question, or that nothing can be said about a file.
 */
import { wrapped } from '@/core/text/wrapped';
import { browserPage } from '@/platform/browserPage';
import { withAnswerAtHand } from '../turn/handOut';
import type { AssistantSession } from '../turn/session';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { MAILBOX } from './exportRow';

/**
 * Goes into the pattern as text, so its outer brackets must stay to hold the alternatives
 * together.
 */
const FILE = '(?:file|faili|document|pdf|excel|report|ripoti|statement|download|email|barua pepe)';
/** "Umeituma wapi?", "where did you save it?", "hiyo file iko wapi?", "sioni faili" */
const ASKS_WHERE = new RegExp(
  wrapped`
    ^\W*(?:(?:sasa|mbona|na|ok|sawa|but|and|so|hiyo|hilo|hizo|boss)[\s,]+)*(?:
      ume(?:sha)?(?:i|li|ya|zi)?(?:tum|hifadh|wek|pelek)[ai](?:\s+(?:hiyo|hilo))?(?:\s+${FILE})?\s+wapi|
      ume(?:i|li|zi|m|wa)?tumi?a\s+(?:kwa\s+)?nani|who\s+did\s+you\s+send\s+(?:it|that)\s+to|
      where\s+(?:did|have|do)\s+(?:you|i)\s+(?:send|sent|save|saved|put|find|get)\s+(?:it|that|them|(?:the|that)\s+${FILE})|
      (?:(?:hiyo|hilo|the|that)\s+)?${FILE}\s+(?:(?:hiyo|hilo|yenyewe)\s+)?(?:[iyzl]i?[kp]o\s+wapi|imeenda\s+wapi)|
      [iyzl]i?[kp]o\s+wapi\s+(?:(?:hiyo|hilo)\s+)?${FILE}(?:\s+(?:hiyo|hilo))?|
      where(?:['’]s|\s+is|\s+did)\s+(?:the|that|my)\s+${FILE}(?:\s+go)?|
      si(?:ja)?(?:i|li)?on[ia]\s+(?:(?:hiyo|hilo)\s+)?${FILE}|
      i\s+(?:can(?:['’]?t|not)|don['’]?t)\s+(?:see|find)\s+(?:the|that|any)\s+${FILE}
    )\W*$
  `,
  'i',
);

const IS_OF_SENDING = /tum|send|sent/i;

const NONE = 'Sijatuma wala kutoa faili lolote.';
const BY_MAIL = `Nimelituma kwa barua pepe: ${MAILBOX}.`;
const DOWNLOADED = 'Faili limepakuliwa kwenye kifaa hiki: liangalie kwenye Downloads. Sijamtumia mtu yeyote.';
const SHARED = 'Faili lilifunguka kwenye dirisha la kushiriki: liko pale ulipochagua kulituma au kulihifadhi.';

/** Where the file of the last answer is; null where there is none. */
function placeOfFile({ handsOut, conversationMemory: { lastActionKind = '' } }: AssistantSession): string | null {
  // The last action counts as one with a file by its prefix, email_ or export_. If it handed
  // nothing out, the answer is NONE; behind another kind of action it is null.
  const isMail = lastActionKind.startsWith('email_');
  const isFile = isMail || lastActionKind.startsWith('export_');
  if (!handsOut) return isFile ? NONE : null;
  if (isMail) return BY_MAIL;
  // Rows that no export produced count only when they carry a format; rows merely shown in an
  // answer give null.
  const isHandedOut = isFile || handsOut.kind === 'voucher' || (handsOut.kind === 'rows' && handsOut.format);
  if (!isHandedOut) return null;
  return browserPage() ? DOWNLOADED : SHARED;
}

/** "Umeituma wapi?" behind a file asks for that, and for nobody's place. */
export async function tellWhereFileIs({ words, session }: Turn): Promise<AssistantTurnResult | null> {
  if (!ASKS_WHERE.test(words)) return null;
  // Right behind a booking, it may ask where the money went.
  const mayBeMoney = session.lastOrder?.isNew === true || !IS_OF_SENDING.test(words);
  // With no place known, "Umeituma wapi?" gets NONE unless the last order was new, while "hiyo
  // file iko wapi?" has no word of sending and gets null.
  const message = placeOfFile(session) ?? (mayBeMoney ? null : NONE);
  return message === null ? null : { message, session: withAnswerAtHand(session) };
}
