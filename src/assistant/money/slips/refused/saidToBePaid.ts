import { hasQuestionWord } from '@/assistant/language/questionTests';
import { partyNames } from '@/assistant/money/names/knownNames';
import { isTruckPaper, saysPaid, tellNoPayments } from '@/assistant/money/slips/on-papers/noPayment';
import { allSaidOf } from '@/assistant/money/slips/paid-for/costOfTruck';
import {
  areOfTrucks,
  asCosts,
  recordMonthlyCost,
  recordTruckCost,
  saysWhoPaid,
} from '@/assistant/money/slips/paid-for/slipCosts';
import type { SlipBatchDraft } from '@/assistant/money/slips/slipBatch';
import { parseSlipBatchAction } from '@/assistant/money/slips/slipFlows';
import { clausesOf } from '@/assistant/money/talk/clauses/clausesOf';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { namesStandingCost } from '@/assistant/reading/costs/standingCosts';
import { invoiceRefsIn } from '@/assistant/reading/names/readInvoiceReference';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { leavesItBe } from '@/assistant/reading/yes-no/leavesItBe';
import { readAnswer, readOpening } from '@/assistant/reading/yes-no/readAnswer';
import { afterNo } from '@/assistant/reading/yes-no/replyWords';
import { type AssistantTurnResult, createTurn, type Turn } from '@/assistant/turn/turn';
import { paymentPlacesIn } from '@/assistant/uploads/told/paymentSaid';
import { wrapped } from '@/core/text/wrapped';
import { type PaperKind, paperStateOf } from '@/records/documents/payment-proof/paperState';
import { costKindIn } from '@/records/expenses/costKind';

/** A photo may have lost the plate beside its label: then its user is asked which truck it is. */
const OF_TRUCK = /^\W*(?:gari|lori|vehicle|truck)\b(?! (?:spares?|parts?|cent))/im;
const BILLS: readonly PaperKind[] = ['bill', 'demand', 'offer'];

/** "Hii ni risiti", "imeshalipwa", "cash", "kampuni inalipa": it says nothing else. */
const SAYS_PAID = new RegExp(
  wrapped`
    ^\W*(?:(?:h(?:ii|iyo|izi)|this|that|it)\s+)?(?:
      (?:ni|is|it'?s)\s+(?:an?\s+|the\s+)?(?:risiti|receipt|stakabadhi)|
      (?:i|zi|ya)(?:me|li)(?:sha)?lipwa(?:\s+tayari)?|(?:(?:kwa|in|by)\s+)?(?:cash|keshi|taslimu)|
      (?:kampuni|ofisi)\s+(?:i(?:na|me|li)(?:sha)?)lipa|(?:the\s+)?company\s+(?:pays|paid|is paying)|(?:is |was |has been )?(?:already )?paid(?: already)?
    )\W*$
  `,
  'i',
);

/** Whether papers were refused that their user may know to be paid: a payment that failed stays one. */
function mayBePaid({ items }: SlipBatchDraft, { session, options }: Turn): boolean {
  const refused = tellNoPayments(items, createTurn('', session, options));
  return refused.payments.length === 0 && refused.mayBePaid;
}

/** What was said beside refused papers, where their user has only added that they were paid; else his words. */
export function saidBefore(held: SlipBatchDraft, turn: Turn): string {
  const [clause = ''] = clausesOf(readOpening(turn.words).rest);
  return held.said && SAYS_PAID.test(clause) && mayBePaid(held, turn) ? held.said : turn.words;
}

/**
 * "Ndio, toa kwenye salio letu", "ni risiti, petty cash Dar": refused papers are costs of their trucks once their user says
 * that they were paid. Null where he says anything else.
 */
export async function recordSaidToBePaid(held: SlipBatchDraft, turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  const clauses = clausesOf(readOpening(words).rest);
  const payer = clauses.filter((clause) => !SAYS_PAID.test(clause)).join(', ');
  const isSaid = payer ? saysWhoPaid(payer, held.items, await partyNames(turn)) : clauses.length > 0;
  if (!isSaid || !areOfTrucks(held.items) || !mayBePaid(held, turn)) return null;
  const costs = { ...held, items: asCosts(held.items), isCost: payer ? undefined : (true as const) };
  return recordTruckCost(costs, createTurn(payer || 'imelipwa', session, options));
}

/** "Ni gharama, iandikwe kama …" */
const POINTS_TO_COST = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      ni|h(?:ii|iyo)|bado|lakini|gharama|matumizi|i?(?:wek|andik|rekodi|ingiz)\p{L}*|kama|iwe|tu|sasa|mwezi|wiki|
      ujao|ijayo|kesho|baadaye|it|is|this|that|an?|the|we|but|cost|expense|put|record|book|as|yet|later|next|month|week
    )(?!\p{L})|[^\p{L}\d]+
  `,
  'giu',
);

/** "3110 kwa lita", "ni mafuta sio mzigo": what a delivery note has brought was bought for the truck on it, at that price. */
export async function recordGoodsBought(held: SlipBatchDraft, turn: Turn): Promise<AssistantTurnResult | null> {
  const { words } = turn;
  const said = allSaidOf(held, words);
  const areGoods = held.items.every(
    ({ hints }) => hints.truckPlate && paperStateOf(hints.rawText ?? '')?.is === 'goods',
  );
  const isPriced = readNamedAmounts(words).length > 0 && !hasQuestionWord(words) && platesIn(words).length === 0;
  if (!areGoods || !isPriced || costKindIn(said) === null || parseSlipBatchAction(words)) return null;
  return recordTruckCost({ ...held, said, isCost: true }, turn);
}

/**
 * "Weka kama deni, tutalipa wakimaliza", "nimeilipa sasa hivi cash ya Dar", "hapana, weka kama road toll": what a bill, an
 * offer or a fine asks for a truck is its cost once its user says how it stands, or what it was for.
 */
export async function recordBillTold(held: SlipBatchDraft, given: Turn): Promise<AssistantTurnResult | null> {
  const words = afterNo(given.words) || given.words;
  const turn = createTurn(words, given.session, given.options);
  const isTold =
    paymentPlacesIn(words).some(({ is }) => is === 'owed' || is === 'paid') ||
    saysPaid(words) ||
    costKindIn(words) !== null;
  const isOfTruck = held.items.every(
    ({ hints, from }) =>
      (hints.truckPlate ?? OF_TRUCK.test(hints.rawText ?? '')) &&
      !from &&
      !isTruckPaper(hints) &&
      BILLS.includes(paperStateOf(hints.rawText ?? '')?.is ?? 'statement'),
  );
  const isOther =
    hasQuestionWord(words) ||
    parseSlipBatchAction(words) !== null ||
    invoiceRefsIn(words).length > 0 ||
    clausesOf(words).some((clause) => readAnswer(clause) !== null || leavesItBe(clause));
  if (!isTold || isOther || !isOfTruck || !mayBePaid(held, turn)) return null;
  const told = { ...held, items: asCosts(held.items), said: allSaidOf(held, words), isCost: true as const };
  return namesStandingCost(told.said) ? recordMonthlyCost(told, turn) : recordTruckCost(told, turn);
}

/** "Bado haijalipwa", "ni gharama, weka kama deni", of a truck's refused policy or card: a debt needs no receipt. */
export async function recordSaidToBeOwed(held: SlipBatchDraft, turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  const places = paymentPlacesIn(words);
  const rest = places.reduceRight((left, { from, to }) => left.slice(0, from) + left.slice(to), words);
  const isOwed = places.length > 0 && places.every(({ is }) => is === 'owed') && !hasQuestionWord(words);
  if (!isOwed || !mayBePaid(held, turn)) return null;
  if (!held.items.every(({ hints }) => isTruckPaper(hints))) return null;
  if (rest.replace(POINTS_TO_COST, '') !== '' && !namesStandingCost(rest)) return null;
  return recordMonthlyCost(held, createTurn([held.said, words].filter(Boolean).join(', '), session, options));
}
