import { OF_WEEK } from '@/assistant/reading/amounts-days/readReplyDate';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { answerAsked } from '@/assistant/requests/answerAsked';
import { customerIn, readMessage } from '@/assistant/requests/readMessage';
import { planIn } from '@/assistant/schedules/planIn';
import { isAnythingOpen } from '@/assistant/turn/draftSlots';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';

const TELL_ME = '(?<!\\p{L})u?(?:ni|tu)(?:ambie|julishe|arifu|taarifu|fahamishe|shtue|kumbushe|pigie)(?!\\p{L})';
/** "Ikifika", "ukiona", "wakilipa", but not "ikiwa" and "ukipata muda" */
const ONCE_IT_DOES =
  '(?<!\\p{L})(?:u(?=ki(?:ona|sikia|gundua))|a|i|wa|zi|ya|li)ki(?!wa(?!\\p{L})|si\\p{L}|tu(?!\\p{L}))\\p{L}{3,}(?!\\p{L})';
/** "Ukiona T 125 DEF imevuka mpaka niambie", "let me know when T 125 DEF arrives" */
const WANTS_NOTICE = new RegExp(
  `${ONCE_IT_DOES}.*${TELL_ME}|${TELL_ME}.*${ONCE_IT_DOES}|` +
    '\\b(?:let (?:me|us) know|(?:notify|alert|inform|ping|remind|call|phone|text) (?:me|us)|tell (?:me|us)(?= once| as soon as))\\s+(?:when|once|as soon as)\\s+(?!.*(?<!\\b(?:has|have|is|are|gets)\\s+)\\b(?:\\p{L}+ed|left|paid|went|came|got|did|was|were)\\b)',
  'iu',
);

/** "Nikumbushe tarehe 4 kumpigia Jengo", "remind me on Monday to call …" */
const WANTS_REMINDER =
  /(?<!\p{L})u?(?:ni|tu)kumbushe(?!\p{L}).*\sku\p{L}{3,}a(?!\p{L})|\bremind (?:me|us)\b.*\sto\s+\p{L}{3,}/iu;

const TIME = `(?:(?:ile |that |the same )?(?:siku|day)(?: hiyo| ile)?|saa\\s+\\p{L}+(?: (?:kamili|na nusu|na robo))?|at\\s+[\\d:.]+(?:\\s?[ap]m)?|(?:saa\\s+)?\\d{1,2}[:.]\\d{2}|ifikapo|leo|kesho|jioni|asubuhi|mchana|baada?[ey]+|tomorrow|later|today|tonight|morning|afternoon|evening|next week|wiki ijayo|(?:tarehe|on the)\\s+\\d{1,2}(?:st|nd|rd|th)?|${OF_WEEK})`;
/** "Nikumbushe ijumaa asubuhi", "remind me about it tomorrow", "siku hiyo saa tatu" */
const WANTS_IT_THEN = new RegExp(
  String.raw`(?<!\p{L})(?:u?(?:ni|tu)kumbushe|remind (?:me|us))(?:\s+(?:tena|hiyo|hilo|again|of it|about (?:it|this|that)))*(?:\s+(?:on\s+|in the\s+)?${TIME})+\W*$`,
  'iu',
);

/** "Tuwalipe hiyo jumatatu, nikumbushe" */
const WANTS_IT_BEHIND = /\p{L}[\s,]+(?:basi\s+)?u?(?:ni|tu)kumbushe\W*$|\p{L},?\s+(?:please\s+)?remind me\W*$/iu;

/** "Weka reminder ya tarehe 5", "set an alarm for that day" */
const SETS_REMINDER =
  /(?<!\p{L})(?:weka|tengeneza|niwekee|set|put|create|add)\s+(?:me\s+)?(?:an?\s+)?(?:reminder|alarm|alamu|kumbusho|ukumbusho)(?!\p{L})/iu;

const IS_REGULAR = /(?<!\p{L})(?:kila|every|each|daily|weekly|monthly)(?!\p{L})/iu;

const NO_NOTICE =
  'Siwezi kufuatilia na kukujulisha baadaye: hakuna taarifa itakayokuja yenyewe. Niulize tena wakati wowote.';

export const wantsNotice = (words: string) =>
  [WANTS_NOTICE, WANTS_REMINDER, WANTS_IT_THEN, WANTS_IT_BEHIND, SETS_REMINDER].some((wish) => wish.test(words));

/** Nothing is watched from here: whoever waits for a notice is told so, and how it stands. */
export async function answerNoticeWanted(turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  // "Nikumbushe siku hiyo saa tatu" is for once.
  const isPlan = IS_REGULAR.test(words) && planIn(words) !== null;
  if (!options.token || !wantsNotice(words) || words.includes('?') || isPlan || isAnythingOpen(session)) return null;
  const [plate] = platesIn(words);
  const customer = plate ? undefined : customerIn(await readMessage(turn));
  const question = plate ? `${plate} iko wapi` : customer && `invoice za ${customer} ambazo hazijalipwa`;
  const told = question ? await answerAsked({ ...turn, words: question }) : null;
  return told ? { ...told, message: `${NO_NOTICE}\n\n${told.message}` } : { message: NO_NOTICE, session };
}
