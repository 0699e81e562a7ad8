import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { normalizeAssistantText } from '@/records/matching/assistantText';

import { hasQuestionWord } from '../language/questionTests';
import { IS_LEFT_OUT, LEAVES_OUT } from '../reading/leavesOut';
import { readNamedAmounts } from '../reading/namedAmounts';
import { invoiceRefsIn } from '../reading/readInvoiceReference';
import { besideDrafts, openDrafts, waitingIn } from '../turn/draftSlots';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { addsAmount, comesBesides, withoutJoint } from './additions';
import { answerFramed, type MoneyStage } from './framedOrders';
import { partyNames } from './knownNames';
import { trucksJoiningIn } from './monthly-expense/leftOutTrucks';
import { piecesIn } from './namedParties';
import { withAccountOf } from './pointedOut';

/** Another invoice than the one that is being paid. */
function paysOther(words: string, invoice: unknown): boolean {
  const [number, another] = invoiceRefsIn(words);
  return !another && number !== undefined && normalizeAssistantText(number) !== normalizeAssistantText(String(invoice));
}

/** "Na Morogoro Diesel Clinic 1.5m": somebody else gets money, too. */
async function paysSomebodyElse(turn: Turn, draft: JsonRecord): Promise<boolean> {
  const order = withoutJoint(turn.words);
  const [first, amount, more] = piecesIn(order, await partyNames(turn));
  const { name = '', sorts = [] } = first?.party ?? {};
  const isPair = amount?.is === 'amount' && !more && `${name} ${order.slice(amount.from, amount.to)}` === order;
  const isOpen = Object.values(draft).some((value) => fieldText(value).toLowerCase().includes(name.toLowerCase()));
  return isPair && !isOpen && (sorts.includes('supplier') || sorts.includes('owner'));
}

const SAYS_WHO_NOT = new RegExp(`(?<!\\p{L})(?:${LEAVES_OUT}\\s|${IS_LEFT_OUT}(?!\\p{L}))`, 'iu');

/** "Leave Beatrice out": of the requests that wait behind a draft, the only one with that name is dropped. */
export async function leftOutOf(later: readonly string[], turn: Turn): Promise<string | null> {
  const { words } = turn;
  if (later.length === 0 || !SAYS_WHO_NOT.test(words) || readNamedAmounts(words).length > 0) return null;
  const names = await partyNames(turn);
  const said = words.toLowerCase().split(/[^\p{L}]+/u);
  const open = openDrafts(turn.session).flatMap((slot) => Object.values(turn.session[slot] ?? {}).map(fieldText));
  const partiesOf = (request: string) =>
    piecesIn(request, names).flatMap(({ party }) => party?.name.toLowerCase().split(' ') ?? []);
  const isOfAll = (word: string) => open.some((value) => value.toLowerCase().split(' ').includes(word));
  const [named, another] = later.filter((request) =>
    partiesOf(request).some((word) => word.length > 2 && said.includes(word) && !isOfAll(word)),
  );
  return named && !another ? named : null;
}

/**
 * "Na topup Gurudumu 500k pia kutoka operations" below a summary is another order: what waits for its yes comes first,
 * and neither takes the place of the other.
 */
export async function layBehind(turn: Turn, stages: readonly MoneyStage[]): Promise<AssistantTurnResult | null> {
  const { words, session } = turn;
  const open = stages.find(({ conversation }) => conversation.openIn(session));
  const isWaiting = open !== undefined && waitingIn(session) === open.conversation.slot;
  // Work behind the draft has an order of its own.
  if (!isWaiting || openDrafts(session).length > 1 || !comesBesides(words) || hasQuestionWord(words)) return null;
  const { slot } = open.conversation;
  // They share the cost that is open.
  if (slot === 'monthlyExpenseDraft' && trucksJoiningIn(words).length > 0) return null;
  const draft = session[slot] ?? {};
  const isPaid = slot === 'invoicePaymentDraft' && paysOther(words, draft.invoiceNumber);
  const isAdded = slot !== 'invoicePaymentDraft' && (addsAmount(words) || (await paysSomebodyElse(turn, draft)));
  const order = isPaid ? await withAccountOf(draft, turn) : isAdded ? words : withoutJoint(words);
  const alone = { ...turn, words: order, text: order, session: besideDrafts(session).session };
  if (!isPaid && !isAdded && !(await answerFramed(alone, stages, { isWhole: true }))) return null;
  const next = await open.conversation.answer({ ...turn, words: '', text: '' });
  return (
    next && {
      ...next,
      message: `${next.message}\n\nBaada ya hii: "${order}".`,
      session: { ...next.session, laterRequests: [...session.laterRequests, order] },
    }
  );
}
