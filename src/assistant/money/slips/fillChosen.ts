import { type PartyNames, partyNames } from '@/assistant/money/names/knownNames';
import { asOneDraft } from '@/assistant/money/several-orders/asOneDraft';
import { askWhereCashWent, tellMoved, tellTillFilled } from '@/assistant/money/slips/led-elsewhere/ledElsewhere';
import {
  isInFull,
  isSamePayee,
  longestPlacesIn,
  namesIn,
  namesOthers,
  supplierPaid,
  withNamesOfPapers,
} from '@/assistant/money/slips/on-papers/namesOnSlips';
import { tellDoubts } from '@/assistant/money/slips/on-papers/slipDoubts';
import { withRecords } from '@/assistant/money/slips/on-papers/slipInRecords';
import { monthlyCostOn, payOwedOnSlips } from '@/assistant/money/slips/paid-for/owedOnSlips';
import { recordMonthlyCost } from '@/assistant/money/slips/paid-for/slipCosts';
import {
  accountNamed,
  ownSidesOf,
  payingAccount,
  withAccountLabelled,
} from '@/assistant/money/slips/said-beside/accountTold';
import { withoutAmountCalled, withShareOf } from '@/assistant/money/slips/said-beside/calledAmount';
import { wereTakenOut, withdrawalOf } from '@/assistant/money/slips/said-beside/orderOfSlips';
import { inWords, orderOnPapers } from '@/assistant/money/slips/said-beside/orderOnPapers';
import { partiesOnPapers, partyOf, transferOnPapers } from '@/assistant/money/slips/said-beside/partiesOnSlips';
import {
  invoiceOf,
  otherInvoicesOn,
  purposeSaid,
  truckOf,
  withoutFunds,
} from '@/assistant/money/slips/said-beside/slipPurpose';
import {
  askPayee,
  eachOfOwner,
  partsOfOwners,
  payeesMeant,
  topupsOf,
  withoutEach,
} from '@/assistant/money/slips/which-slips/eachSlip';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { namesStandingCost } from '@/assistant/reading/costs/standingCosts';
import { purposeIn } from '@/assistant/reading/words-left/mayBePurpose';
import { readNote } from '@/assistant/reading/words-left/readNote';
import { namePlacesIn } from '@/assistant/reading/words-left/wordAccount';
import { asOneSummary, type Ordered, oneByOne } from '@/assistant/turn/what-waits/summedUpTogether';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { withoutPlate } from '@/records/documents/columns/rowWords';
import { paidOnPaper } from '@/records/documents/own-accounts/paidOnPaper';
import { licenceOn } from '@/records/documents/receipts/boughtOnReceipt';
import { withWholePlates } from '../../lists/wholePlates';
import { onlyOpenWork, openDraft } from '../../turn/draftSlots';
import { type AssistantTurnResult, createTurn, type Turn } from '../../turn/turn';
import { paragraphs } from '../talk/moneyTexts';
import { asOne, fill, type SlipTaker } from './fillDraft';
import {
  areInDollars,
  effectiveSlipBatchAmount,
  labelsOf,
  onlyMeant,
  type SlipBatchDraft,
  type SlipBatchItem,
  sumOfDollars,
  sumSlipBatchAmounts,
  withoutOwed,
} from './slipBatch';
import { isSummedUp, type SlipDrafts, takerOf } from './slipDrafts';
import { besidesChoice, type SlipBatchAction, slipFlows } from './slipFlows';
import { withPaid, withSlips } from './slipsOfDraft';

export const BETWEEN_PARTIES: readonly SlipBatchAction[] = [
  'personal_expense',
  'personal_revenue',
  'balance_transfer',
  'supplier_topup',
];

const POINTS_TO_IT = /^\W*(?:h(?:ii|izi|iyo|izo)|this|these|it)\s+/i;

const areFromFunds = ({ items, isFromFunds }: SlipBatchDraft) =>
  isFromFunds || items.every(({ hints }) => paidOnPaper(hints.rawText ?? '', hints.amount ?? 0).isFromDeposit === true);

/** Which account the money of a monthly cost has left, or that it came out of what its supplier holds for us; of a new one, who got it. */
async function withPayment(draft: JsonRecord, batch: SlipBatchDraft, turn: Turn): Promise<JsonRecord> {
  const { items } = batch;
  const isNew = draft.mode === 'create';
  const supplierLabel = draft.supplierLabel ?? (isNew ? supplierPaid(items, await partyNames(turn)) : undefined);
  const accountLabel = draft.accountLabel ?? (draft.isFromFunds ? undefined : payingAccount(items) || undefined);
  const isFromFunds = draft.isFromFunds ?? ((!accountLabel && areFromFunds(batch)) || undefined);
  return { ...draft, supplierLabel, accountLabel, isFromFunds };
}

/** Lays the slips of a batch into a draft, which at once asks on or sums up. Of several trucks, it has what `each` has cost. */
export async function lay(
  batch: SlipBatchDraft,
  taker: SlipTaker,
  start: Turn,
  each?: number,
): Promise<AssistantTurnResult | null> {
  const { session } = fill(taker, asOne(batch), start);
  // A total that was typed takes the place of the slips' sum, and of any other number in the reply.
  const isInDollars = taker.slot === 'invoicePaymentDraft' && areInDollars(batch.items);
  const whole = isInDollars ? (batch.totalAmount ?? sumOfDollars(batch.items)) : effectiveSlipBatchAmount(batch);
  const amount = each ?? whole;
  const draftOfSlips = session[taker.slot] ?? {};
  const filled = amount > 0 ? withPaid(draftOfSlips, amount) : draftOfSlips;
  const laid = withSlips(filled, batch.items, each ?? sumSlipBatchAmounts(batch.items));
  const draft = taker.slot === 'monthlyExpenseDraft' ? await withPayment(laid, batch, start) : laid;
  return taker.answer(createTurn('', { ...session, [taker.slot]: draft }, start.options));
}

/** "COMESA CARD T 329 DLR", in a bank's details */
const costPaid = ({ narration = '' }: SlipBatchItem['hints']) =>
  namesStandingCost(narration) ? withoutPlate(narration) : '';

/**
 * "Supplier Bima Salama", beside the receipt of a road licence, says whom and not what: an insurer's agents renew them, too.
 */
function costOnPapers({ items }: SlipBatchDraft, said: string, names: PartyNames): string {
  const besides = longestPlacesIn(said, names.supplier).reduceRight(
    (left, { from, to }) => left.slice(0, from) + left.slice(to),
    said,
  );
  const [cost = '', another] = new Set(items.map(({ hints }) => licenceOn(hints) || costPaid(hints)));
  return another || purposeSaid(besides.replace(/\bsupplier\b/i, ' '), names) ? '' : cost;
}

/** The draft that the words beside slips begin: between parties, they are read as any order is. */
async function startOf(
  drafts: SlipDrafts,
  batch: SlipBatchDraft,
  action: SlipBatchAction,
  said: string,
  turn: Turn,
): Promise<Turn> {
  const { session, options } = turn;
  // Where nobody knows what has paid it, the question for its name comes before a yes could book a debt.
  const names = await partyNames(turn);
  const account = accountNamed(said, names) || payingAccount(batch.items);
  const isPaidCost = action === 'monthly_expense' && (account || areFromFunds(batch));
  const inBooks = isPaidCost && !purposeSaid(said, names) ? await monthlyCostOn(batch.items, turn) : '';
  const isOfPapers = isPaidCost || (action === 'monthly_expense' && said !== '');
  const cost = inBooks || (isOfPapers ? costOnPapers(batch, said, names) : '');
  const transfer = action === 'balance_transfer' ? transferOnPapers(batch, said, names) : null;
  const reply = `${cost} ${transfer?.reply ?? said}`.trim();
  const { opening, slot } = slipFlows[action];
  const free = onlyOpenWork(session);
  // Each draft reads the user's own note like any other, beside what the slips say.
  const note = batch.narration ? ` maelezo ${batch.narration}` : '';
  const withdrawn = action === 'cash_withdraw' ? withdrawalOf(batch, reply, names) : null;
  if (withdrawn) return createTurn('', { ...free, [slot]: withdrawn }, options);
  // "Hii ya escort", beside a letter that names who gave and who got: it only says what for.
  const isNamed =
    action === 'balance_transfer'
      ? namePlacesIn(reply, names.supplier).length > 0
      : /\p{L}/u.test(`${reply}${batch.said ?? ''}`);
  const parties =
    transfer?.parties ?? (isNamed ? partyOf(batch, action, reply, names) : partiesOnPapers(batch, action, names));
  const party = inWords(parties);
  const isBetween = BETWEEN_PARTIES.includes(action);
  const truck = truckOf(batch, action, reply);
  const named = readNamedAmounts(reply);
  const isPriced = named.length > 0;
  const isOfSlips = named.every(({ value }) => value === batch.totalAmount);
  if ((isBetween || (action === 'monthly_expense' && !isPriced)) && /\p{L}/u.test(`${reply}${party}`)) {
    const ordered = await orderOnPapers(takerOf(drafts, action), `${opening} ${reply}${truck}`, parties, turn);
    const asked = ordered?.session[slot];
    const draft = isOfSlips || asked?.awaitingConfirmation ? asked : null;
    // The slips have their own.
    const begun = ordered && draft && { ...ordered.session, [slot]: withPaid(draft, undefined) };
    if (begun) return createTurn(note.trim(), begun, options);
  }
  // "Topup mbili za jana": nobody is called so.
  const isNote = isBetween && !note && reply.trim() !== '' && !namesOthers(batch, reply, names);
  const asOrdered = action === 'invoice_payment' ? withAccountLabelled(reply, names) : reply;
  const details = isNote ? `${party} maelezo ${reply}` : ` ${asOrdered}${party}`;
  return createTurn(`${opening}${invoiceOf(batch, action, reply)}${details}${truck}${note}`, free, options);
}

/** Invoices that one deposit has paid: what it doesn't tell is asked once for all. */
function inOneDraft(orders: readonly Ordered[], turn: Turn): Promise<AssistantTurnResult> | null {
  const payments = orders.flatMap<JsonRecord>(({ result: { session } }) => session.invoicePaymentDraft ?? []);
  const areAll = payments.length > 1 && payments.length === orders.length;
  const free = createTurn('', onlyOpenWork(turn.session), turn.options);
  return areAll && payments.every(({ invoiceId }) => invoiceId)
    ? asOneDraft('invoicePaymentDraft', payments, free)
    : null;
}

/** Several payments: one yes books all that are summed up. Where one isn't clear, each follows the yes to the one before. */
export async function inTurn(
  drafts: SlipDrafts,
  items: readonly SlipBatchItem[],
  orders: readonly string[] | null,
  turn: Turn,
): Promise<AssistantTurnResult | null> {
  const free = onlyOpenWork(turn.session);
  const summedUp: Ordered[] = [];
  for (const words of orders ?? []) {
    const result = await drafts.order(createTurn(words, free, turn.options));
    summedUp.push({ words, result: result ?? { message: '', session: free } });
  }
  const [first, ...others] = summedUp;
  if (!first || !drafts.takers().some(({ slot }) => first.result.session[slot])) return null;
  const next = (await inOneDraft(summedUp, turn)) ?? asOneSummary(summedUp) ?? oneByOne([first, ...others]);
  // Their drafts know nothing of the slips.
  const doubts = isSummedUp(drafts, next.session) ? tellDoubts(items, true) : '';
  return { ...next, message: paragraphs(doubts, next.message) };
}

/** Slips of costs that the books have as owed: one order pays them all. */
export function payOwed(drafts: SlipDrafts, batch: SlipBatchDraft, turn: Turn, least?: number) {
  return payOwedOnSlips(batch, turn, drafts.order, takerOf(drafts, 'monthly_expense').answer, least);
}

/** Where a slip hardly says what it is, its user does: then the company's only account at its bank has paid. */
function asWithdrawn(items: readonly SlipBatchItem[], turn: Turn): Promise<readonly SlipBatchItem[]> {
  const isOpen = ({ from, into, hints }: SlipBatchItem) => !from && !into && hints.transactionKind === 'unknown';
  const known = (slip: SlipBatchItem) =>
    withRecords({ ...slip, hints: { ...slip.hints, transactionKind: 'withdraw' } }, turn);
  return Promise.all(items.map((slip) => (isOpen(slip) ? known(slip) : slip)));
}

/** The slips become the draft of what the user has chosen, which at once asks on or sums up. */
export async function choose(
  drafts: SlipDrafts,
  given: SlipBatchDraft,
  action: SlipBatchAction,
  turn: Turn,
): Promise<AssistantTurnResult> {
  const { label } = slipFlows[action];
  const names = await partyNames(turn);
  const items = action === 'cash_withdraw' ? await asWithdrawn(given.items, turn) : given.items;
  const all = { ...given, items: items.map((slip) => withShareOf(slip, turn.words, names)) };
  const isTransfer = action === 'balance_transfer';
  const mayBeMoved = isTransfer || action === 'cash_withdraw';
  const known = { items: all.items, ...ownSidesOf(all.items), unsaid: isTransfer ? 'any' : 'till' } as const;
  const moved = mayBeMoved ? ((await tellMoved(turn, known)) ?? (await tellTillFilled(all, turn))) : null;
  if (moved) return moved;
  if (isTransfer && known.from && wereTakenOut(all.items, names) && namesIn(turn.words, names.supplier).length === 0) {
    const asked = await askWhereCashWent(known.from, turn);
    return { ...asked, session: openDraft(turn.session, 'slipBatchDraft', all) };
  }
  const owed = action === 'monthly_expense' ? await payOwed(drafts, all, turn) : null;
  if (owed) return owed;
  const trucks = new Set(all.items.flatMap(({ hints }) => hints.truckPlate ?? []));
  // Each truck has its own cost.
  const isOfEach = action === 'monthly_expense' && trucks.size > 1 && trucks.size === all.items.length;
  const from = payingAccount(all.items);
  const ofEach = isOfEach
    ? await recordMonthlyCost(all, { ...turn, words: `${turn.words}${from && ` kutoka ${from}`}` })
    : null;
  if (ofEach) return ofEach;
  const waiting = openDraft(turn.session, 'slipBatchDraft', { ...all, chosen: turn.words });
  const taker = takerOf(drafts, action);
  const said = besidesChoice(readNote(withoutAmountCalled(withoutOwed(turn.words))).rest, action);
  const ofTrucks = action === 'monthly_expense' ? await withWholePlates(said, turn.options.token) : said;
  const named = withNamesOfPapers(all, ofTrucks, names);
  const { rest: besides, isFromFunds } =
    action === 'monthly_expense' ? withoutFunds(all, named, names) : { rest: named };
  // "Hii ni ya jana" says nothing of what for.
  const isOnlyDay = BETWEEN_PARTIES.includes(action) && purposeIn(besides.replace(POINTS_TO_IT, '')) === '';
  const reply = isOnlyDay ? '' : besides.replace(/^[\s,.;]+$/, '');
  const meant = onlyMeant({ ...all, isFromFunds });
  const isPersonal = slipFlows[action].slot === 'personalFinanceDraft';
  const parts = isPersonal ? await partsOfOwners(meant, slipFlows[action].opening, { reply, turn }) : null;
  const ofOwners = await inTurn(drafts, meant.items, parts ?? eachOfOwner(meant, action, reply, names), turn);
  if (ofOwners) return ofOwners;
  // "Zote mbili ni za hao mawakala wa border" chooses none of them by a word of his name.
  const speaksOfAll = withoutEach(reply) !== null && !namesIn(reply, names.supplier).some(isInFull);
  const whose = speaksOfAll ? '' : `${reply}${inWords(partyOf(meant, action, reply, names))}`;
  const payees = payeesMeant(meant, action, whose, names);
  if (payees.length > 1)
    return (await inTurn(drafts, meant.items, topupsOf(meant), turn)) ?? askPayee(meant, payees, label, waiting);
  const ofPayee = meant.items.filter(({ hints }) => isSamePayee(hints.beneficiary, payees[0]));
  const batch = payees.length > 0 ? { ...meant, items: ofPayee } : meant;
  const left = labelsOf(all.items.filter((slip) => !batch.items.includes(slip)));
  // "Topup mbili, moja mafuta moja bima" is said of them all.
  const isOfAll = left !== '' && !namesOthers(all, reply, names);
  const next = await lay(batch, taker, await startOf(drafts, batch, action, isOfAll ? '' : reply, turn));
  // Somebody who may not record it keeps the slips.
  if (!next?.session[taker.slot]) return { message: next?.message ?? '', session: waiting };
  const amount = effectiveSlipBatchAmount(batch);
  const isOfSlips = amount > 0 && amount === sumSlipBatchAmounts(batch.items);
  const total = isOfSlips ? `Jumla kutoka slip: ${formatMoneyWhole(amount)}` : '';
  const invoices = otherInvoicesOn(batch, action, reply).join(', ');
  return {
    ...next,
    message: paragraphs(
      [`Sawa — ${label}.`, total].filter(Boolean).join('\n'),
      left && `Hii ni ya ${labelsOf(batch.items)} tu. Baada yake ipakie tena: ${left}.`,
      invoices && `Slip hii ni ya ${invoices} pia. Baada ya malipo haya ipakie tena kwa ${invoices}.`,
      next.message,
    ),
  };
}
