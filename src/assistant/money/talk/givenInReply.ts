import { isAddition } from '@/assistant/money/draft-changes/corrections';
import { booksSame, isSameButNotes, notesIn } from '@/assistant/money/draft-changes/moneyReadings';
import { amountsIn, inShort, numberCorrected, takesOnly } from '@/assistant/money/draft-changes/shareOfAmount';
import { partyNames } from '@/assistant/money/names/knownNames';
import { announcedNote } from '@/assistant/money/talk/clauses/clausesOf';
import { asksToNote, asNote, isCostAt, noteInstead } from '@/assistant/money/talk/names-notes/notedReply';
import { type Choice, chosenNamesake, readChoice } from '@/assistant/money/talk/names-notes/openChoice';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { readAnswer, readOpening } from '@/assistant/reading/yes-no/readAnswer';
import { isSameData } from '@/core/json/isSameData';
import type { JsonRecord } from '@/core/json/jsonRecord';
import type { Turn } from '../../turn/turn';
import { type OpenReply, type ReplySteps, saying } from './replySteps';
import { restOf, shareBeside } from './restOfReply';

const DESCRIBES = /^(?:ni\s+)?(?:yule|huyu|ambaye|the one|the other)\b/i;
const BUT = /\b(?:ila|lakini|but)\b/i;

/** What a reply gives besides a yes or no. */
export interface Given {
  /** In words that the kind reads; empty where it gives nothing. */
  readonly reply: string;
  /** What a share of the amount may come to: "nusu". */
  readonly amounts: readonly string[];
  /** Of the ways that were offered. */
  readonly choice: Choice;
}

/** "Ulinzi escort" tells who gets it, where nobody does yet, and "ya Oktoba" which cost is paid: neither is a note. */
async function saysFact<Draft extends JsonRecord>(
  draft: Draft,
  turn: Turn,
  { readReply }: ReplySteps<Draft>,
): Promise<boolean> {
  const { merged, isTaken, left, saysNote } = await readReply(draft, turn);
  const isWhole = left.every(({ isTold }) => isTold);
  // "Weighbridge subscription, Mizani Weighbridge Agents" says both.
  const isMore = saysNote === true && !isSameButNotes(merged, draft);
  const isFact = isMore || isSameData(notesIn(merged), notesIn(draft));
  return isTaken && isWhole && !booksSame(merged, draft) && isFact;
}

/** What the money is for, where the reply says nothing else. */
async function purposeIn<Draft extends JsonRecord>(
  { open, turn, words }: OpenReply<Draft>,
  steps: ReplySteps<Draft>,
): Promise<string | null> {
  const rest = restOf(turn);
  // "Ok ila chai na vitafunwa"
  if (readOpening(words).says && !BUT.test(words) && !asksToNote(rest)) return null;
  const names = rest ? await partyNames(turn) : undefined;
  const purpose = asNote(rest, open, names) ?? noteInstead(words, open, names);
  if (purpose === null || isCostAt(rest)) return purpose;
  const typed = saying(turn, rest);
  // "Ya August kwanza" chooses one of several costs.
  const isFact = (await steps.kind.own?.(open.draft, typed)) || (await saysFact(open.draft, typed, steps));
  return isFact ? null : purpose;
}

/** Short forms as they are meant: "sio 4 ni 3", "Minja" of two who were named. */
export async function wordsGiven<Draft extends JsonRecord>(
  reply: OpenReply<Draft>,
  steps: ReplySteps<Draft>,
): Promise<string> {
  const { open, turn, words } = reply;
  const rest = restOf(turn);
  return (
    chosenNamesake(open, rest) ??
    takesOnly(words) ??
    numberCorrected(open.draft, words) ??
    inShort(open.draft, rest) ??
    announcedNote(rest) ??
    (await purposeIn(reply, steps)) ??
    rest
  );
}

/** "Yule ambaye hana gari" tells nothing apart: they are asked about again. */
export function isNobodyTold<Draft>({ open, words }: OpenReply<Draft>, given: string): boolean {
  const { namesakes = [] } = open;
  const isTold = readOpening(words).says !== null || !DESCRIBES.test(given) || platesIn(given).length > 0;
  return namesakes.length > 0 && !isTold && !namesakes.includes(given);
}

export async function readGiven<Draft extends JsonRecord>(
  { open, turn, words }: OpenReply<Draft>,
  given: string,
  { readings, readReply }: ReplySteps<Draft>,
): Promise<Given> {
  const choice = await readChoice(open, saying(turn, given), readings, readReply);
  const typed = choice.way ?? given;
  const isYes = readAnswer(words) === 'yes';
  const shares = isYes ? [] : amountsIn(typed, open.draft);
  const amounts = isYes || shares.length > 0 ? shares : await shareBeside(typed, open.draft, turn);
  const reply = amounts.length === 1 ? (amounts[0] ?? '') : isAddition(typed) ? '' : typed;
  return { reply, amounts, choice };
}
