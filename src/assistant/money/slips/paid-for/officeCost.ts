import { isTown } from '@/assistant/answers/logistics/places';
import { HAVE_NO_TRUCK, namesDeskCost } from '@/assistant/imports/cost-kinds/officeCosts';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { loadRegistrationNames } from '@/assistant/lists/moneyLists';
import { type PartyNames, partyNames } from '@/assistant/money/names/knownNames';
import { movesOrPays } from '@/assistant/money/orders/orderTests';
import { askWhatFor } from '@/assistant/money/slips/askOfSlips';
import { choose } from '@/assistant/money/slips/fillChosen';
import { askWhereCashWent, OF_OFFICE, tellMoved } from '@/assistant/money/slips/led-elsewhere/ledElsewhere';
import { isInFull, longestPlacesIn, namesIn } from '@/assistant/money/slips/on-papers/namesOnSlips';
import { accountNamed, accountTold, payingAccount } from '@/assistant/money/slips/said-beside/accountTold';
import { purposeSaid } from '@/assistant/money/slips/said-beside/slipPurpose';
import {
  effectiveSlipBatchAmount,
  mergeSlipBatchFromText,
  pickSlipBatchDate,
  type SlipBatchDraft,
  type SlipBatchItem,
} from '@/assistant/money/slips/slipBatch';
import type { SlipDrafts } from '@/assistant/money/slips/slipDrafts';
import { parseSlipBatchAction } from '@/assistant/money/slips/slipFlows';
import { clausesOf } from '@/assistant/money/talk/clauses/clausesOf';
import { paragraphs } from '@/assistant/money/talk/moneyTexts';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { tellsIncome } from '@/assistant/reading/moneyVerbs';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { openDraft } from '@/assistant/turn/draftSlots';
import { type AssistantTurnResult, createTurn, type Turn } from '@/assistant/turn/turn';
import { fieldText } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';
import { paperIs } from '@/records/documents/payment-proof/paperState';
import { costKindIn } from '@/records/expenses/costKind';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { registrationNameLabel } from '@/records/trucks/registrationNames';
import { readTruckList } from '@/records/trucks/truckList';
import { isOfTaker } from './costOfTruck';
import { paidSupplier } from './paidAhead';
import { isStandingCost, recordMonthlyCost, recordTruckCost } from './slipCosts';

/** "Petty cash Dar", "ni 135,000, petty cash Dar", before anybody has said what slips were for: it is kept, and that is asked. */
export async function keepAccountTold(batch: SlipBatchDraft, turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  const isOpen = !movesOrPays(words) && batch.items.every(({ from, into }) => !from && !into);
  const besides = readNamedAmounts(words).reduceRight(
    (left, { from, to }) => `${left.slice(0, from)} ${left.slice(to)}`,
    words,
  );
  const account = isOpen ? await accountTold(createTurn(besides, session, options)).catch(() => null) : null;
  if (!account) return null;
  const settled = mergeSlipBatchFromText(batch, words);
  const items = settled.items.map((slip) => ({ ...slip, from: account }));
  // The receipt of a truck's licence tells the rest itself, and of a cost of hers only the amount was open.
  const record = items.every(isStandingCost) ? recordMonthlyCost : batch.isCost ? recordTruckCost : null;
  const paid = { ...settled, items };
  const isKnown = effectiveSlipBatchAmount(paid) > 0;
  const cost = record && isKnown ? await record(paid, createTurn('', session, options)) : null;
  if (cost) return cost;
  const asked = askWhatFor({ ...settled, items }, session);
  return { ...asked, message: paragraphs(`Sawa, imetoka ${account}.`, asked.message) };
}

/** "Cash ya matumizi ya ofisi", "pesa za petty cash", "office cash": it was given to a till, and has bought nothing yet. */
const CASH_FOR_TILL = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:cash|pesa|hela|fedha|taslimu|money)\s+
      (?:(?:taslimu|[yzlw]a|kwa|ajili|for|of|to|the|our|matumizi|madogo|expenses?|use)\s+)*(?:ofisi(?:ni)?|office|petty cash)|
      office\s+(?:petty\s+)?cash
    )(?!\p{L})
  `,
  'iu',
);
/** "Narration: Petty cash — Dar office", on the slip of a withdrawal: the paper knows where the cash went, unless somebody tells what it has bought. */
function tillOnPaper({ items }: SlipBatchDraft, words: string): string {
  const said = items.map(({ hints }) => (hints.transactionKind === 'withdraw' && hints.narration) || '');
  const areForTill = said.every((narration) => /\bpetty cash\b/i.test(narration)) && costKindIn(words) === null;
  return areForTill ? said.join(' ').replace(/[^\p{L}\s]+/gu, ' ') : '';
}

/** "Cash for the Dar office" */
const withoutTowns = (words: string) => words.replace(/\p{L}+\s+/gu, (word) => (isTown(word) ? '' : word));

/**
 * "Cash ya matumizi ofisi ya Dar": what has left an account of the company for a till lies there, and its user is asked in which.
 * Null for what it was spent on.
 */
export async function putIntoTill(batch: SlipBatchDraft, given: Turn): Promise<AssistantTurnResult | null> {
  const { items, narration = '' } = batch;
  const { session, options } = given;
  // "Tunduma", below that question
  const onPaper = tillOnPaper(batch, given.words);
  const said = [isTown(given.words) ? narration : '', given.words, onPaper].filter(Boolean).join(' ');
  const turn = said === given.words ? given : createTurn(said, session, options);
  const { words } = turn;
  const from = payingAccount(items);
  const isForTill =
    (onPaper !== '' || CASH_FOR_TILL.test(withoutTowns(words))) &&
    !hasQuestionWord(words) &&
    platesIn(words).length === 0;
  if (!from || !isForTill || items.some(({ into }) => into)) return null;
  const moved = await tellMoved(turn, { items, from, unsaid: 'any' });
  if (moved) return moved;
  const asked = await askWhereCashWent(from, turn);
  const taken = items.map((slip) => ({ ...slip, hints: { ...slip.hints, transactionKind: 'withdraw' as const } }));
  return { ...asked, session: openDraft(session, 'slipBatchDraft', { ...batch, items: taken, narration: words }) };
}

/** "QMTU 418220-6": all containers are numbered so, and what one of them costs is its load's. */
const OF_CONTAINER = /\b[A-Z]{3}U[\s-]?\d{6}[\s-]?\d\b/;

/**
 * "Taxpayer HARBO LOGISTICS, Value Added Tax", "Mteja: HARBO LOGISTICS, bili ya maji": the receipt for what the company itself has
 * paid, where neither paper nor words tell of a truck's cost or of anybody in the books.
 */
async function isOfCompany({ items }: SlipBatchDraft, said: string, { options }: Turn, names: PartyNames) {
  const companies = await loadRegistrationNames(options.token ?? '').catch(() => []);
  const ours = companies.map((company) => normalizeAssistantText(registrationNameLabel(company))).filter(Boolean);
  const trucks = await readTruckList(options.token ?? '').catch(() => []);
  const drivers = new Set(trucks.map(({ driver_name }) => fieldText(driver_name).toLowerCase()).filter(Boolean));
  const isOfOther = (text: string) =>
    costKindIn(text.toLowerCase()) !== null ||
    [names.supplier, names.owner, names.customers, drivers].some((known) => namesIn(text, known).some(isInFull));
  const isOurs = (slip: SlipBatchItem) => {
    const { hints, invoices = [], notOwed } = slip;
    const { rawText = '', isUnpaid, transactionKind } = hints;
    const text = normalizeAssistantText(rawText);
    const isIncome = transactionKind === 'deposit' || invoices.length > 0 || notOwed !== undefined;
    // What a bank has sent for the company went to somebody, and is no receipt of his.
    const isReceipt = paperIs(rawText) === 'receipt' && !isIncome && !isUnpaid && isOfTaker(slip);
    // "QIM TRANSPORT" is the company, and QIM one of its suppliers.
    const others = ours.reduce((left, name) => left.replaceAll(name, ' '), text);
    // A shop's till prints no customer: nobody is named, and nobody has said anything else.
    const isOfAny = others !== text || (said === '' && hints.amount !== undefined && hints.payer === undefined);
    const isOfLoad = platesIn(rawText).length > 0 || OF_CONTAINER.test(rawText);
    return isReceipt && isOfAny && !isOfLoad && !isOfOther(others);
  };
  // "QIM collections" is the account that has paid, and QIM a supplier.
  const besides = longestPlacesIn(said, names.account).reduceRight(
    (left, { from, to }) => `${left.slice(0, from)} ${left.slice(to)}`,
    said,
  );
  return parseSlipBatchAction(besides) === null && !tellsIncome(said) && !isOfOther(besides) && items.every(isOurs);
}

/** "Vitu vya ofisi, nimetumia petty cash": only which of them has paid is open. */
async function askWhatPaidOffice(batch: SlipBatchDraft, said: string, turn: Turn): Promise<AssistantTurnResult> {
  const { suggestions } = await askWhereCashWent('', turn);
  const session = openDraft(turn.session, 'slipBatchDraft', { ...batch, said });
  const paid = effectiveSlipBatchAmount(batch);
  const cost = ['Ni gharama ya ofisi', paid && formatMoneyWhole(paid), pickSlipBatchDate(batch.items)];
  return { message: `${cost.filter(Boolean).join(' · ')}. Imetoka akaunti gani?`, suggestions, session };
}

/** "Haina gari, ni ya kampuni" */
const isOfOffice = (said: string) =>
  OF_OFFICE.test(said) ||
  namesDeskCost(said) ||
  (HAVE_NO_TRUCK.test(said) && /(?<!\p{L})(?:kampuni|company)(?!\p{L})/iu.test(said));

/**
 * "Umeme wa ofisi", "petty cash Dar", in whatever order: what the office has cost is a withdrawal from the account that has paid it,
 * which is asked for. Null for what a supplier or a truck got.
 */
export async function withdrawForOffice(
  drafts: SlipDrafts,
  batch: SlipBatchDraft,
  turn: Turn,
): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  const { items } = batch;
  const said = [...new Set([batch.said, words])].filter(Boolean).join(', ');
  const names = await partyNames(turn);
  const isOther =
    hasQuestionWord(words) ||
    readAnswer(words) !== null ||
    platesIn(said).length > 0 ||
    // "Cash ya ofisi" has paid for the truck that a paper names.
    items.some(
      (slip) => slip.into !== undefined || slip.hints.isReceived || slip.hints.truckPlate || paidSupplier(slip, names),
    );
  if (isOther || !(isOfOffice(said) || (await isOfCompany(batch, said, turn, names)))) return null;
  const named = accountNamed(words, names) || payingAccount(items);
  const account = named || (await accountTold(turn).catch(() => null));
  if (!account) return askWhatPaidOffice(batch, said, turn);
  const clauses = clausesOf(said);
  const purpose =
    clauses.find((clause) => OF_OFFICE.test(clause)) ?? clauses.find((clause) => !HAVE_NO_TRUCK.test(clause));
  const paid = {
    ...batch,
    // "Imelipwa leo": the bill only has its own day.
    date: mergeSlipBatchFromText(batch, said).date,
    items: named ? items : items.map((slip) => ({ ...slip, from: account })),
    narration: batch.narration ?? purposeSaid(purpose ?? said, names),
  };
  return choose(drafts, paid, 'cash_withdraw', createTurn(said, session, options));
}
