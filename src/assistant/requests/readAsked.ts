import { isSmallTalk } from '@/assistant/language/beside-requests/greetings';
import { isAssistantChitchat } from '@/assistant/language/beside-requests/smallTalk';
import { isPolite, readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { GUESSES, spacedNumber } from '@/assistant/requests/name-lookup/soughtInRecords';
import { isForServer } from '@/assistant/requests/spoken-of/forServer';
import { tellsPosition } from '../actions/positionReport';
import { withTownsOfSites } from '../actions/siteOfTown';
import { asksToHandOut } from '../exports/handOutRequest';
import { hasQuestionWord } from '../language/questionTests';
import { withBegunPlates, withTruckOfDriver, withWholePlates } from '../lists/wholePlates';
import { isLastPersonalFinanceExportFollowUp } from '../money/personal/lastPersonalFinance';
import { planIn } from '../schedules/planIn';
import { truckSpokenOf } from '../turn/conversationMemory';
import type { Turn } from '../turn/turn';
import { readMessage } from './readMessage';
import { type ReadRequest, readRequest } from './readRequest';

/** "Tairi 315" is a size: nobody books so little. */
const MAY_BE_MONEY = /^(?!\d{1,3}$).*\d/;

/** Amounts are booked, and not asked about. The digits of "HL 347" are none. */
function isMoneyOrder({ words, left }: ReadRequest): boolean {
  const isAsked = [/ngapi\b/i, SEEKS, NOT_PAID, GUESSES].some((form) => form.test(words));
  if (hasQuestionWord(words) || isAsked) return false;
  // "Tyre 12.00 R20" is called so.
  if (!left.some((word) => MAY_BE_MONEY.test(word))) return false;
  const read = readRequest(words);
  return (spacedNumber(read) ?? read).left.some((word) => MAY_BE_MONEY.test(word));
}

/** What hasn't been paid is no order. */
const NOT_PAID = /\bha(?:wa|i|zi|tu)?jalipw?a\b|\bnot paid\b|\bunpaid\b/i;

/** "Nitafutie ile ya 17.68m", "bei ya tairi ya 12.00" */
const SEEKS = /^(?:bei|price|thamani|\w{0,3}(?:tafut|onyesh|onesh|angali|fungu)\w*|find|show|search|open|which)\b/i;

export function isOnlyGreeting({ words, says, left, names, plates, periods }: ReadRequest): boolean {
  if (isPolite(words) || isSmallTalk(words)) return true;
  return says.size + left.length + names.length + plates.length + periods.length === 0 && isAssistantChitchat(words);
}

/** A bare yes or no, and no "hapana, Kopa Ridge". */
export function isAnswer(words: string): boolean {
  const rest = words.replace(/^(?:hapana|no)\b[\s,]*/i, '');
  return readAnswer(words) !== null && (rest === words || rest === '' || isPolite(rest) || readAnswer(rest) !== null);
}

/** What a message says that isn't somebody else's to answer. */
export async function readAsked(turn: Turn): Promise<ReadRequest | null> {
  const { words, session, options } = turn;
  if (!options.token || !words || isAnswer(words) || asksToHandOut(words) || planIn(words)) return null;
  // Right behind a personal record, its voucher is meant.
  if (session.lastPersonalFinance && isLastPersonalFinanceExportFollowUp(words)) return null;
  // "T 125 DEF yupo Dar" tells it, and asks nothing.
  if (!hasQuestionWord(words)) {
    const [told = ''] = await withBegunPlates(await withWholePlates(words, options.token), options.token);
    const { conversationMemory: memory } = session;
    const ofTruck = await withTruckOfDriver(told, options.token, truckSpokenOf(memory));
    if (tellsPosition(await withTownsOfSites(ofTruck, options.token), memory.lastActionKind)) return null;
  }
  const read = isSmallTalk(words) ? readRequest(words) : await readMessage(turn);
  return isMoneyOrder(read) || isForServer(read, session.conversationMemory) ? null : read;
}

const SEEKS_FIRST = /^\W*(?:naomba\s+)?(?:ni|u|m|uni)?(?:tafu?t|angali)[a-z]*\b|^\W*(?:find|search)\b/i;

/** "Tafuta trela ya T 617 DAR": what isn't opened is only asked for. */
export function withoutSeeking(read: ReadRequest): ReadRequest {
  if (!read.says.has('open') || read.says.size < 2 || !SEEKS_FIRST.test(read.words)) return read;
  return { ...read, says: new Set([...read.says].filter((said) => said !== 'open')) };
}
