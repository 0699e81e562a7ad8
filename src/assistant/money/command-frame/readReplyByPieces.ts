import { isSameData } from '@/core/json/isSameData';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { isActionVerb, type UnexplainedText } from '../../reading/findUnexplainedWords';
import { isOrdinaryWord } from '../../reading/ordinaryWords';
import type { Turn } from '../../turn/turn';
import { readCorrection } from '../corrections';
import type { MoneyConversationConfig } from '../moneyConversationConfig';
import type { UnderstoodReply } from '../replyReader';
import { isPurposeIntroduced } from '../talk/noteReplies';
import type { CommandFrame, FilledFrame, SlotParty } from './commandFrame';
import type { CommandInPieces } from './commandPieces';
import { findFrameMatches } from './findFrameMatches';
import { readCommandInPieces } from './readCommandInPieces';

const NOTHING: FilledFrame = { parties: {}, isWhole: false, trucks: [], purposes: [] };
/** Words that announce a correction, such as "badala yake" (instead). */
const INSTEAD =
  /\b(?:badala yake|instead|ilikuwa|ilikua|it was|hiyo ?hiyo|ile ?ile|(?:i|zi|ya)(?:po|ko)(?= )|who (?:needs?|wants?|gets?) (?:it|that|this))\b/gi;
/** Words that name a new source: "tumia Fundi" (use Fundi), "chukua operations" (take operations). */
const TAKEN_FROM =
  /^(?:(?:u|tu|i|zi)?to(?:k|le)[ea]|(?:u|tu)?(?:tumi|chuku)[ae]|use|take(?: it)?(?: from| off| out of)?)\s+(?=\D)/i;
const RATHER = /^(?:(?:afadhali|bora|heri|rather|better|aisee)\s+)+/i;
const ANY_DEED = [
  ...(['take', 'spend', 'pay', 'give', 'move', 'put', 'reduce', 'earn'] as const),
  ...(['withdrawal', 'transfer', 'topup', 'balance', 'expense'] as const),
];
const FUNDS: readonly string[] = ['topup', 'transfer', 'balance'];
/** The most that a way to read the reply may cost, and how much more every other way has to cost. */
const [MOST, CLEARLY] = [1.1, 0.5];

/** For words that change nothing. They only appear above the summary. */
export const buildIgnoredWords = (text: string): UnexplainedText => ({
  text,
  mayChangeMeaning: false,
  canBeNote: true,
  isTold: true,
});

interface FilledSlots {
  readonly filled: FilledFrame;
  /** Words that fill no slot, such as "arrived". */
  readonly told: readonly string[];
}

/** The ways in which a reply may fill an open draft: "operations", "lipa 200k tu kwa sasa" (pay only 200k for now). */
function filledBy(order: CommandInPieces, frame: CommandFrame<unknown>): readonly FilledSlots[] {
  const { pieces } = order;
  const hasDeed = pieces.some(({ is }) => is === 'verb' || is === 'topic');
  const isOther = hasDeed && ['amount', 'name'].every((each) => pieces.some(({ is }) => is === each));
  // "Toa 50000 CRDB" (withdraw 50000 from CRDB) is a new order, not a reply.
  if (
    isOther ||
    order.note !== null ||
    pieces.some(({ is }) => is === 'turn' || is === 'condition' || is === 'denial')
  ) {
    return [];
  }
  // While a top-up is open, "wape fundi" (give it to fundi) means the supplier "Fundi", not a mechanic.
  const isFunded = frame.topics.some((topic) => FUNDS.includes(topic));
  const slots = Object.fromEntries(
    Object.entries(frame.slots).map(([name, slot]) => [name, { ...slot, isKey: undefined }]),
  );
  const open = { ...frame, slots, isFunded, needs: [], needsDeed: undefined, besides: ANY_DEED };
  // "For fuel" tells what the money is for. It doesn't mean the account "Fuel float".
  const isGoods = ({ said = '' }: Partial<SlotParty> = {}) =>
    isOrdinaryWord(said) && isPurposeIntroduced(said, order.words);
  const fits = findFrameMatches(order, open)
    .filter(({ weight, filled }) => weight.against <= MOST && !Object.values(filled.parties).some(isGoods))
    .toSorted((a, b) => a.weight.sum - b.weight.sum);
  // In "Pwani Fuel Depot", the words after "Pwani" show that a different name is meant.
  const isOfName = (text: string) =>
    !isActionVerb(text.split(' ')[0] ?? '') &&
    pieces.some(({ is, to }) => is === 'name' && order.words.slice(to).trimStart().startsWith(text));
  return fits
    .filter(({ weight }) => weight.sum - (fits[0]?.weight.sum ?? 0) < CLEARLY)
    .map(({ filled, told }) => ({ filled: { ...filled, purposes: [] }, told: [...told, ...filled.purposes] }))
    .filter(({ told }) => !told.some(isOfName));
}

/** Whether both names are branches of one company, such as "Nuru Petroleum Tunduma" and "Nuru Petroleum Isaka". */
function isOfSameHouse(before: unknown, now: unknown): boolean {
  const [house = ''] = fieldText(before).split(' ');
  return house !== '' && house === fieldText(now).split(' ')[0];
}

/**
 * Puts what a reply says into the open draft. Null if the reply says anything else. `mayTell` allows other words, for a
 * clause of a longer reply.
 */
export async function readReplyByPieces<Draft extends JsonRecord>(
  { frames = [] }: MoneyConversationConfig<Draft>,
  draft: Draft,
  turn: Turn,
  mayTell = false,
): Promise<UnderstoodReply<Draft> | null> {
  const frame = frames.find(({ isOf }) => isOf?.(draft) ?? true);
  const words = readCorrection(turn.typedText.trim().replace(RATHER, '').replace(TAKEN_FROM, 'kutoka '))
    .meant.replace(INSTEAD, ' ')
    .trim();
  const order =
    frame && words ? await readCommandInPieces({ ...turn, typedText: words }, words).catch(() => null) : null;
  const draftOf = frame?.reply ?? frame?.draft;
  const unsaid = await draftOf?.(NOTHING, turn);
  const ways = order && frame ? filledBy(order, frame) : [];
  if (!draftOf || !unsaid || ways.length === 0) return null;

  async function withFilled({ filled, told }: FilledSlots): Promise<UnderstoodReply<Draft> | null> {
    // An amount in dollars may need another account, too.
    if ((told.length > 0 && !mayTell) || (filled.amount?.currency === 'USD' && !frame?.reply)) return null;
    const said = await draftOf?.(filled, turn);
    const isNew = (field: string) => !(unsaid && field in unsaid) || !isSameData(said?.[field], unsaid[field]);
    const isNamed = (field: string) => field.endsWith('Id') && isNew(field.replace(/Id$/, 'Label'));
    // The cost keeps its name: "Bima Salama" only tells who sells the insurance.
    const isCalled = (field: string) => field === 'expenseName' && Boolean(draft.expenseName);
    // If the reply names another record, the old id is removed, and the new name is looked up.
    const changes = Object.keys(said ?? {})
      .filter((field) => field !== 'currency' && !isCalled(field) && (isNew(field) || isNamed(field)))
      .map((field) => [field, isNamed(field) ? undefined : said?.[field]]);
    const merged: Draft = { ...draft, ...Object.fromEntries(changes) };
    if (changes.length === 0) return null;
    // "Kwa hundi" (by cheque) is understood even if the payment already is by cheque.
    const isTaken = !isSameData(merged, draft);
    if (!isTaken && (told.length > 0 || Object.keys(filled.parties).length > 0)) return null;
    return { merged, turn, left: told.map(buildIgnoredWords), isTaken, isMissed: false, ways: [] };
  }

  const [read, ...others] = await Promise.all(ways.map(withFilled));
  if (others.length === 0) return read ?? null;
  // If several records fit "hapana, Tunduma" (no, Tunduma), another branch of the company in the draft is meant.
  const [alike, another] = [read, ...others].flatMap((each) =>
    each &&
    Object.keys(draft).some(
      (field) =>
        /Label$/.test(field) && isOfSameHouse(draft[field], each.merged[field]) && draft[field] !== each.merged[field],
    )
      ? each
      : [],
  );
  return alike && !another ? alike : null;
}
