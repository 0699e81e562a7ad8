import { periodPlacesIn } from '@/assistant/language/periods/askedPeriod';
import { paysStockOrder } from '@/assistant/money/orders/orderTests';
import { asksOfNothingElse, tellRefusedAgain } from '@/assistant/money/slips/refused/refusedPapers';
import { readOpening } from '@/assistant/reading/yes-no/readAnswer';
import { wantsNotice } from '@/assistant/requests/by-hand/noticeRequest';
import { comesToOpenLines, namesOpenLine, saysOtherThanLines } from '@/assistant/turn/open-file/linesOpen';
import { askAgain } from '@/assistant/turn/what-waits/openQuestion';
import { mayTellOfLines } from '@/assistant/uploads/line-orders/unheard';
import { fieldText } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { beginsWithCommand } from '../language/commandWords';
import { hasQuestionWord } from '../language/questionTests';
import { type DraftSlot, isOnlyWorkOpen, isWork, openDrafts } from './draftSlots';
import type { AssistantTurnResult, Turn } from './turn';
import { moneyStages } from './turnStages';

/** "Hiyo", "zile", "all of those", "zingine" */
export const POINTS = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      h(?:ii|iy?o|izi|i[zl]o|a[yw]?[ao]|ili|iki|icho|u[yw]?[ou])|i[yz]o|(?:i|zi|ya|li|ki|vi|wa|yu)le|hapo|
      (?:zo|yo|wo)te|(?:ny|z|w)?ingine|th(?:is|at|ese|ose)|its?|them|all|both|others?|rest
    )(?!\p{L})
  `,
  'iu',
);
/** "Gari ni …", "ilipwe kutoka …", "we paid …" */
const SAYS_WHAT_IS = new RegExp(
  wrapped`
    (?<!\p{L})(?:ni|si|sio|siyo|nd(?:iy?)?o|is|are|was|were|(?:we|they|he|she|i)\s+\p{L}+)(?!\p{L})|
    ^(?:\p{L}+\s)?(?:i|zi|li|ya|tu|ni|a|wa)
    (?:(?:me|li)(?!(?:yo|zo|ye|o|cho|vyo|po|ko|lo)\p{L})\p{L}{3,}|\p{L}{2,}we)(?!\p{L})
  `,
  'iu',
);
/** "Invoice ambazo ni za …": what follows only tells which ones are wanted. */
const WHICH_ONES = /(?<!\p{L})(?:amba\p{L}{1,3}|which|who)(?!\p{L}).*$/iu;

/** "Wiki hii" points at nothing that is shown. */
export const withoutPeriods = (words: string) =>
  periodPlacesIn(words).reduceRight((rest, { from, to }) => `${rest.slice(0, from)} ${rest.slice(to)}`, words);

/** Does a message say how something is, and not merely what it wants to see? */
function tellsSomething(words: string): boolean {
  const said = withoutPeriods(words.replace(WHICH_ONES, ''));
  return mayTellOfLines(words) && !beginsWithCommand(words) && (POINTS.test(said) || SAYS_WHAT_IS.test(said));
}

/**
 * Of money that isn't booked yet, or of papers that were refused right above, what is told needs no look into the books. What
 * is asked below refused papers may well be about their supplier or their truck.
 */
export function isToldOfOpen({ words, session }: Turn): boolean {
  if (openDrafts(session).length > 0) return tellsSomething(words);
  return (
    session.heldPapers !== null &&
    !wantsNotice(words) &&
    (asksOfNothingElse(words) || (!hasQuestionWord(words) && tellsSomething(words)))
  );
}

/** Does a message point at what lies open, or name something of its lines? */
const speaksOfOpen = ({ words, session }: Turn) => POINTS.test(words) || namesOpenLine(words, session);

/** A draft of money, or a truck's cost, which is reviewed as a file's are. */
export const begunSince = (before: Turn['session'], after: Turn['session']) =>
  openDrafts(after).find((slot) => (!isWork(slot) || slot === 'expenseImport') && after[slot] !== before[slot]);

export const isSummedUp = (session: Turn['session'], begun: DraftSlot | undefined) =>
  begun !== undefined && (isWork(begun) || session[begun]?.awaitingConfirmation === true);

/**
 * Below a file, "wheel bearing tumelipa 200,000 tu, petty cash Dar" tells that this line was paid in part, and "tumelipa 400,000 ya
 * Iringa garage" what their lines come to: whoever booked it besides would book it twice.
 */
export function paysOpenLines(
  { words, session: before }: Turn,
  { cashWithdrawDraft: drawn }: Turn['session'],
): boolean {
  const purpose = drawn === before.cashWithdrawDraft ? '' : fieldText(drawn?.notes);
  // "Toa 15000 petty cash maelezo Stamps" orders it, whatever the file has.
  if (!isOnlyWorkOpen(before) || beginsWithCommand(words)) return false;
  const isOfLine = namesOpenLine(purpose, before) && !saysOtherThanLines(purpose, before);
  return isOfLine || comesToOpenLines(words, before);
}

/** Beside something open, an order of money that sums up nothing was none: it was said of that. */
export function isNoOrder(turn: Turn, { session, answeredBy, ended }: AssistantTurnResult): boolean {
  const { words, session: before } = turn;
  const open = openDrafts(before);
  const isOfMoney =
    answeredBy === 'money order' ||
    moneyStages().some(
      ({ name, conversation }) => name === answeredBy && !open.some((slot) => slot === conversation.slot),
    );
  if (open.length === 0 || !isOfMoney || ended || !mayTellOfLines(words) || paysStockOrder(words)) return false;
  if (paysOpenLines(turn, session)) return true;
  const begun = begunSince(before, session);
  // "Toa 15,000 petty cash": a line's own cost, which only lacks its account. "Wait, transfer …" is another order.
  const isOther = beginsWithCommand(readOpening(words).rest) && !(begun ? POINTS.test(words) : speaksOfOpen(turn));
  return !isOther && !isSummedUp(session, begun);
}

/** What was told of something open, and nobody has understood: what lies open asks again. */
export async function askOfOpen(turn: Turn): Promise<AssistantTurnResult | null> {
  if (openDrafts(turn.session).length === 0) return tellRefusedAgain(turn);
  // Below a file's lines, what was meant is asked for by whoever remembers it.
  if (isOnlyWorkOpen(turn.session)) return { message: '', session: turn.session, isPassedOn: true };
  const again = await askAgain(turn);
  return again && { ...again, message: `Sijaelewa: "${turn.words}".\n\n${again.message}` };
}
