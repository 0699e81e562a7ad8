import { hasQuestionWord } from '@/assistant/language/questionTests';
import { NO_SUBJECT } from '@/assistant/requests/followUp';
import { readPart } from '@/assistant/requests/readMessage';
import { type ReadRequest, readRequest } from '@/assistant/requests/readRequest';
import { alternativesTo } from '@/assistant/requests/talkBefore';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import type { Turn } from '@/assistant/turn/turn';
import { type LeftOut, leftOutIn } from './leftOut';

/** Of these, what is meant takes the place of what is turned down. */
const kindsIn = ({ names, plates, numbers, periods, currency }: ReadRequest): readonly string[] => [
  ...names.flatMap(({ meant }) => meant.map(({ kind }) => kind)),
  ...(plates.length > 0 ? ['truck'] : []),
  ...(numbers.length > 0 ? ['number'] : []),
  ...(periods.length > 0 ? ['period'] : []),
  ...(currency ? ['currency'] : []),
];

const POINTS = /^(?:hi[yz]o|hilo|huyo|hao|ile|zile|yule|wale|that|those|the)\s/i;

/** "Sio la Twiga, la Mlima" is about Mlima alone; "sio za Kopa, za Novemba" says two things, and neither replaces the other. */
async function takesItsPlace(turn: Turn, { out, meant, isMeantFirst }: LeftOut, before: AskedBefore): Promise<boolean> {
  if (!meant) return false;
  if (!out || (POINTS.test(out) && !isMeantFirst)) return true;
  const [no, yes] = await Promise.all([out, meant].map((part) => readPart(turn, part)));
  if (!no || !yes) return false;
  const kinds = kindsIn(no);
  if (kinds.length > 0) return kindsIn(yes).some((kind) => kinds.includes(kind));
  const says = [...no.says].filter((said) => !NO_SUBJECT.includes(said));
  const others = alternativesTo(says, { read: no, before });
  return others.length === 0 ? !isMeantFirst : [...yes.says].some((said) => others.includes(said));
}

/** "Nyota yumo?", "Jengo ipo humo?": whoever is in a list has rows there. */
const IS_IN_IT =
  /^\W*(?:(?:na|je|vipi)\s+)*(?!\w*\d)([\p{L}&'. ]{3,40}?)\s+(?:(?:yu|wa|zi|i|li|u|ya)mo|(?:yu|wa|zi|i|li|u|ya)[pk]o\s+(?:humo|kwenye (?:hiyo )?(?:list|orodha)))(?:\s+pia)?\W*$/iu;

/** "Hiyo moja haina dereva. Ya CARRIERS je?": what is told of a row limits no other question. */
const ROW_FIRST =
  /^\W*((?:(?:na|ila|lakini|but)\s+)?(?:hi[yz]o|hilo|huyo|hao|ile|lile|yule|moja|one of|some of|that|those|this|t \d{3} [a-z]{3})\b[^,.;?!]*)[,.;!]\s+(?=(?:(?:na|vipi|what about|how about)\s[^?]*\?*|[^,.;?]*\bje\b\W*|[ywzl]a\s[^,.;]*\?\W*)$)/i;

const ONLY_THAT =
  /^(\W*(?:(?:na|ni|basi|sawa|ok|just|only|and)\s+)*)(\p{L}{4,})(?=(?:\s+(?:tu|pekee|peke yake|basi|only))+\W*$)/iu;

/** "Makato tu" below "kodi na makato ya benki" are still those of the bank. */
function withWhoseSaid(words: string, last: string): string {
  const [, , noun = ''] = ONLY_THAT.exec(words) ?? [];
  const said = noun && new RegExp(`(?<!\\p{L})${noun}\\s+[ywzl]a\\s+\\p{L}{3,}`, 'iu').exec(last)?.[0];
  // "Gharama" means the same with "za mafuta" and without it, only more.
  const isOther = said && ![...readRequest(said).says].some((each) => readRequest(noun).says.has(each));
  return isOther ? words.replace(ONLY_THAT, `$1${said}`) : words;
}

/** What is asked below an answer. */
export interface Meant {
  readonly words: string;
  /** Something else was turned down: the message as a whole can't be read in its place. */
  readonly isInstead: boolean;
  /** Whoever the question before it was about is still meant. */
  readonly corrects?: boolean;
  /** It names only what nobody wants to see. */
  readonly isLeftOut?: true;
}

/** What a message asks below an answer, without what it says of that one; null where it says nothing of it. */
export async function whatIsMeant(turn: Turn, before: AskedBefore): Promise<Meant | null> {
  const words = withWhoseSaid(turn.words, turn.session.conversationMemory.lastUserCommand ?? '');
  const leftOut = leftOutIn(words);
  if (leftOut && leftOut.way !== 'settled' && (await takesItsPlace(turn, leftOut, before))) {
    const out = leftOut.out ? await readPart(turn, leftOut.out) : undefined;
    const corrects = !out || out.names.length + out.plates.length + out.numbers.length === 0;
    return { words: leftOut.meant, isInstead: leftOut.out !== '', corrects };
  }
  // "Sikutaka za dola" says in other words what everybody here knows.
  const without = leftOut?.way === 'denied' && leftOut.out && !leftOut.meant ? `bila ${leftOut.out}` : '';
  if (without) return { words: without, isInstead: true, isLeftOut: true };
  const [said = '', remark = ''] = ROW_FIRST.exec(words) ?? [];
  const asked = said && !hasQuestionWord(remark) ? words.slice(said.length) : words;
  const meant = asked.replace(IS_IN_IT, 'za $1 tu');
  return meant === turn.words ? null : { words: meant, isInstead: meant !== words };
}
