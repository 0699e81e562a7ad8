import { hasQuestionWord } from '@/assistant/language/questionTests';
import {
  addsAmount,
  comesBesides,
  corrects,
  withoutJoint,
  withoutYes,
} from '@/assistant/money/draft-changes/additions';
import { partyNames } from '@/assistant/money/names/knownNames';
import { piecesIn } from '@/assistant/money/names/namedParties';
import { answerFramed, type MoneyStage } from '@/assistant/money/orders/framedOrders';
import { hasMoney } from '@/assistant/money/orders/orderTests';
import { withAccountOf, withSourceOf } from '@/assistant/money/pointed-at/pointedOut';
import { feeWanted, offerFee } from '@/assistant/money/slips/said-beside/feeOfPayment';
import { tellsIncome } from '@/assistant/reading/moneyVerbs';
import { invoiceRefsIn } from '@/assistant/reading/names/readInvoiceReference';
import { besideDrafts, openDrafts, waitingIn } from '@/assistant/turn/draftSlots';
import type { AssistantSession } from '@/assistant/turn/session';
import { type AssistantTurnResult, createTurn, type Turn } from '@/assistant/turn/turn';
import { oneByOne } from '@/assistant/turn/what-waits/summedUpTogether';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { payTogether } from './paidTogether';
import { beginsOrder } from './severalOrders';

const SAYS_WHAT_FOR = /\s(?:[yz]a|for|kwa ajili ya)\s+\p{L}{3}/iu;

/** Another invoice than the one that is being paid. */
function paysOther(words: string, invoice: unknown): boolean {
  const [number, another] = invoiceRefsIn(words);
  return !another && number !== undefined && normalizeAssistantText(number) !== normalizeAssistantText(String(invoice));
}

const tellsOtherPayment = ({ words, session }: Turn, { conversation: { slot } }: MoneyStage) =>
  slot === 'invoicePaymentDraft' && tellsIncome(words) && paysOther(words, session[slot]?.invoiceNumber);

/** A payment's label is its invoice, and whose that is. */
function namesOwnCustomer(words: string, next: JsonRecord, before: JsonRecord): boolean {
  const [customer = '', other = ''] = [next, before].map(({ invoiceLabel }) => fieldText(invoiceLabel).split(' · ')[1]);
  const [first = ''] = customer.toLowerCase().split(' ');
  return first !== '' && customer !== other && words.toLowerCase().includes(first);
}

/** "Na Charles 520,000 kila mmoja" says it of all of them. */
const OF_ALL = /(?<!\p{L})(?:kila|each|apiece|jumla|total|wote|both)(?!\p{L})/iu;

/**
 * "Na Morogoro Diesel Clinic 1.5m", "na Charles Sabuni 520,000, same thing": somebody else gets money, too. Tells what is
 * said besides.
 */
async function behindSomebodyElse(turn: Turn, draft: JsonRecord): Promise<string | null> {
  const order = withoutJoint(turn.words);
  const [first, amount, ...others] = piecesIn(order, await partyNames(turn));
  const { name = '', sorts = [] } = first?.party ?? {};
  const isPair = first?.from === 0 && amount?.is === 'amount' && order.slice(first.to, amount.from).trim() === '';
  const isOpen = Object.values(draft).some((value) => fieldText(value).toLowerCase().includes(name.toLowerCase()));
  const besides = isPair ? order.slice(amount.to).trim() : '';
  const isOnlyOne = !others.some(({ is }) => is === 'party' || is === 'amount');
  const isOther = isPair && isOnlyOne && !isOpen && (sorts.includes('supplier') || sorts.includes('owner'));
  return isOther && !OF_ALL.test(besides) ? besides : null;
}

/** "Na hiyo hiyo kwa Nuru Tunduma": once the draft is booked, it tells how much that is. */
const AS_MUCH = /(?<!\p{L})(?:(?:hiyo|hicho|hivyo|vile)\s?(?:hiyo|hicho|hivyo|vile)|(?:the )?same)(?!\p{L})/iu;

/** Does an order name somebody whom the draft doesn't? */
async function namesOther(order: string, draft: JsonRecord, turn: Turn): Promise<boolean> {
  const parties = piecesIn(order, await partyNames(turn)).flatMap(({ party }) => party ?? []);
  const isOpen = (name: string) =>
    Object.values(draft).some((value) => fieldText(value).toLowerCase().includes(name.toLowerCase()));
  return parties.some(({ name }) => !isOpen(name));
}

/** "Kibaha pia": as much as whoever is there already. */
async function onlyNamesSomebody(order: string, turn: Turn): Promise<boolean> {
  const [first, more] = piecesIn(order, await partyNames(turn));
  const { sorts = [] } = first?.party ?? {};
  const isWhole = first !== undefined && !more && order.slice(first.from, first.to) === order.trim();
  return isWhole && (sorts.includes('supplier') || sorts.includes('owner'));
}

/** "Tuma pia 1m Gurudumu", "also take 50k for water": only where it comes from is as in the order before. */
async function withSource(order: string, draft: JsonRecord, turn: Turn): Promise<string | null> {
  const isOther = SAYS_WHAT_FOR.test(order) || (await namesOther(order, draft, turn));
  return isOther && hasMoney(order) ? withSourceOf(draft, order, turn) : null;
}

const hasWorkBehind = (session: AssistantSession) => openDrafts(session).length > 1;

/** Who or what an order is about. */
const ABOUT = ['supplierId', 'toSupplierId', 'ownerId', 'truckId', 'invoiceId', 'notes', 'description'];

/**
 * Is a whole order another one than that which waits? Whoever says nearly the same again corrects it: another one has an
 * amount, and somebody or something, of its own.
 */
async function isAnother(turn: Turn, stages: readonly MoneyStage[], open: MoneyStage): Promise<boolean> {
  const { words, session } = turn;
  const isOrder = (beginsOrder(words) && hasMoney(words)) || tellsOtherPayment(turn, open);
  if (!isOrder || corrects(words)) return false;
  const alone = { ...turn, session: besideDrafts(session).session };
  const answered = await answerFramed(alone, stages, { isWhole: true });
  const [slot] = answered ? openDrafts(answered.session) : [];
  const [before, next] = [session[open.conversation.slot] ?? {}, (slot && answered?.session[slot]) ?? {}];
  const isOther = (field: string) => Boolean(next[field]) && next[field] !== before[field];
  if (!slot || next.awaitingConfirmation !== true) return false;
  const isOtherAmount = before.amount !== next.amount;
  // "Mteja Mlima Steel amelipa HL-0382 …" below the payment of somebody else. What a statement's line says of day and
  // amount is of that line alone.
  if (tellsOtherPayment(turn, open))
    return namesOwnCustomer(words, next, before) || (hasWorkBehind(session) && hasMoney(words) && isOtherAmount);
  if (!isOtherAmount) return false;
  // "Toa 2m operations" below a top-up says where it comes from.
  return slot === open.conversation.slot ? ABOUT.some(isOther) : slot !== 'cashWithdrawDraft' || Boolean(next.notes);
}

/**
 * "Na topup Gurudumu 500k pia kutoka operations" below a summary is another order: what waits for its yes comes first,
 * and neither takes the place of the other.
 */
export async function layBehind(turn: Turn, stages: readonly MoneyStage[]): Promise<AssistantTurnResult | null> {
  const { words, session } = turn;
  const open = stages.find(({ conversation }) => conversation.openIn(session));
  const isWaiting = open !== undefined && waitingIn(session) === open.conversation.slot;
  if (!isWaiting || hasQuestionWord(words)) return null;
  // Work behind the draft has an order of its own: only another payment would take over what is the line's.
  if (hasWorkBehind(session) && !tellsOtherPayment(turn, open)) return null;
  const { slot } = open.conversation;
  const fee = feeWanted(session[slot] ?? {}, words);
  if (fee) return waitBehind(turn, offerFee(fee).order, stages, open);
  if (!comesBesides(words)) {
    const order = tellsOtherPayment(turn, open) ? await withAccountOf(session[slot] ?? {}, turn) : words;
    const isOther = await isAnother({ ...turn, words: order, text: order }, stages, open);
    return isOther ? waitBehind(turn, order, stages, open) : null;
  }
  if (await open.conversation.joins(turn)) return null;
  const draft = session[slot] ?? {};
  const isAsMuch = AS_MUCH.test(words) || (await onlyNamesSomebody(withoutJoint(words), turn));
  if (isAsMuch && !hasMoney(words) && (await namesOther(words, draft, turn))) {
    return waitBehind(
      turn,
      AS_MUCH.test(words) ? withoutJoint(words) : `${withoutJoint(words)} vile vile`,
      stages,
      open,
    );
  }
  const isPaid = slot === 'invoicePaymentDraft' && paysOther(words, draft.invoiceNumber);
  const besides = slot === 'invoicePaymentDraft' ? null : await behindSomebodyElse(turn, draft);
  // "Na Charles 520,000, shop rent" below an owner's revenue is one, too.
  const isOfOwner = slot === 'personalFinanceDraft' && besides !== null;
  const isAdded = slot !== 'invoicePaymentDraft' && (addsAmount(words) || besides === '' || isOfOwner);
  let order = isPaid ? await withAccountOf(draft, turn) : isAdded ? withoutYes(words) : withoutJoint(words);
  const { session: alone } = besideDrafts(session);
  const isWhole = async (words: string) =>
    (await answerFramed({ ...turn, words, text: words, session: alone }, stages, { isWhole: true })) !== null;
  if (!isPaid && !isAdded && !(await isWhole(order))) {
    const sourced = await withSource(order, draft, turn);
    const isSourced = sourced !== null && (await isWhole(sourced));
    if (!isSourced && besides === null) return null;
    order = isSourced ? sourced : withoutYes(words);
  }
  return waitBehind(turn, order, stages, open);
}

/** What the draft asks stands above the order that follows it. Another invoice is paid with the one that is open. */
async function waitBehind(
  turn: Turn,
  order: string,
  stages: readonly MoneyStage[],
  open: MoneyStage,
): Promise<AssistantTurnResult | null> {
  const together = await payTogether([order], turn, stages);
  if (together) return together;
  const next = await open.conversation.answer({ ...turn, words: '', text: '' });
  // "Na Charles 520,000" leaves the rest to the order before it, and is read once that is booked.
  const alone = createTurn(order, besideDrafts(turn.session).session, turn.options);
  const ordered = next && beginsOrder(order) ? await answerFramed(alone, stages, { isWhole: true }) : null;
  return (
    next &&
    oneByOne([
      { words: '', result: next },
      { words: order, result: ordered ?? { message: '', session: alone.session } },
    ])
  );
}
