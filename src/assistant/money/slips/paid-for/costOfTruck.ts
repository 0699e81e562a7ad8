import { hasQuestionWord } from '@/assistant/language/questionTests';
import { readRecordNames } from '@/assistant/money/order-frame/recordNames';
import type { SlipBatchDraft, SlipBatchItem } from '@/assistant/money/slips/slipBatch';
import { namedLoosely, parseSlipBatchAction } from '@/assistant/money/slips/slipFlows';
import { clausesOf } from '@/assistant/money/talk/clauses/clausesOf';
import { namesStandingCost } from '@/assistant/reading/costs/standingCosts';
import { isPaidFromFunds } from '@/assistant/reading/costs/supplierFunds';
import { invoiceRefsIn } from '@/assistant/reading/names/readInvoiceReference';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import type { Turn } from '@/assistant/turn/turn';
import type { Fact } from '@/assistant/uploads/told/fact';
import { factsIn } from '@/assistant/uploads/told/factsIn';
import { paymentPlacesIn } from '@/assistant/uploads/told/paymentSaid';
import { fieldText } from '@/core/json/jsonRecord';
import { paidOnPaper } from '@/records/documents/own-accounts/paidOnPaper';
import { costOfSlip } from '@/records/documents/receiptCosts';
import { costsOfTrucks } from '@/records/documents/receipts/costsOfTrucks';
import { isCashDrawn } from '@/records/documents/slipHints';
import { costKindIn } from '@/records/expenses/costKind';

type Party = Extract<Fact, { is: 'party' }>;
type Records = Awaited<ReturnType<typeof readRecordNames>>;

/** What an owner or a customer has to do with it is no cost of a truck. */
const OF_OTHERS =
  /(?<!\p{L})(?:binafsi|personal|private|mmiliki|mwenye (?:gari|lori)|owner|(?:wa)?teja|customers?)(?!\p{L})/iu;
/** "Cash ya ofisi", "invoice ya escort": a paper that names its truck has cost that truck all the same. */
const MAY_BE_OF_OTHERS = /(?<!\p{L})(?:ofisi(?:ni)?|office|invoices?|ankara)(?!\p{L})/iu;

/** All that was said of slips, without what was asked */
export const allSaidOf = ({ said = '' }: SlipBatchDraft, words: string): string =>
  [...new Set([said, words])]
    .flatMap((text) => (hasQuestionWord(text) ? clausesOf(text).filter((clause) => !hasQuestionWord(clause)) : text))
    .filter(Boolean)
    .join(', ');

/** "Thomas" drives a truck; somebody who only owns one has a purse of his own. */
const isDriver = ({ named: { driver, owner } }: Party) =>
  driver !== undefined && (owner === undefined || driver.doubt <= owner.doubt);
const isOther = (party: Party) =>
  !isDriver(party) && party.named.account === undefined && (party.named.owner ?? party.named.customer)?.doubt === 0;

const OWED_TO_US = /(?<!\p{L})(?:h?awaja|tunawadai|they (?:still )?owe)/iu;

const kindOn = ({ hints }: SlipBatchItem) => costKindIn(costOfSlip(hints, 0)?.expenseTypeName ?? '');

/** Whoever pays a border agent or an insurer, and writes a truck beside it, pays for that truck. */
function isForItsTruck({ hints }: SlipBatchItem, records: Records): boolean {
  const { truckPlate, beneficiary = costOfSlip(hints, 0)?.letterhead ?? '' } = hints;
  const sellers = factsIn(beneficiary, records, []).facts.flatMap((fact) =>
    fact.is === 'party' && fact.named.supplier?.doubt === 0 ? fact.named.supplier.records : [],
  );
  const isOfTrucks = (type: string) => costKindIn(type) !== null || namesStandingCost(type);
  return truckPlate !== undefined && sellers.some(({ row }) => isOfTrucks(fieldText(row.supplier_type)));
}

const OF_DIGITS = /(?<!\p{L})(?:[yzlw]a|kwa|gari|lori|truck|for|of)\s+\d{3}(?![\d,.]*\d|\s*(?:k|elfu|laki)(?!\p{L}))/iu;
/** "Brake pads za 810, bado hatujalipa" */
export const namesTruckByDigits = (words: string) => OF_DIGITS.test(words);

const AHEAD = /\b(?:top-?\s?up|deposit|float|advance|prepa\w+)\b/i;

/**
 * "Border clearance T 221 DVF 28 Dec", "Posho siku 3, T 810 DVD" on a voucher: whoever gave the money has written down which
 * cost it pays.
 */
const saysWhichCost = (slip: SlipBatchItem) =>
  slip.hints.truckPlate !== undefined &&
  [slip.hints.narration ?? '', costOfSlip(slip.hints, 0)?.expenseTypeName ?? ''].some(
    (said) => costKindIn(said) !== null && !AHEAD.test(said),
  );

/** "Hii tutalipa mwezi ujao", beside a truck's bill, whatever its lines are */
function areBillsOwed(items: readonly SlipBatchItem[], said: string): boolean {
  const payments = paymentPlacesIn(said);
  const isOwed = payments.length > 0 && payments.every(({ is }) => is === 'owed') && !OWED_TO_US.test(said);
  return isOwed && items.every(({ hints }) => hints.isUnpaid && hints.truckPlate);
}

/** A bill or receipt that names its truck, and tells what was bought for it, or who sells that */
const isBillOfTruck = (slip: SlipBatchItem, records: Records) =>
  slip.hints.truckPlate !== undefined &&
  !slip.from &&
  !slip.into &&
  (kindOn(slip) !== null || isForItsTruck(slip, records));

const OF_TRUCK = /(?<!\p{L})(?:gari|lori|truck|trip|safari|tank|tenki|(?:ma)?dereva|driver)(?!\p{L})/iu;
/** A truck gets no money: what is said to be hers, or taken off what lies with the seller, was bought. */
const isForTruck = (said: string) => platesIn(said).length > 0 || OF_TRUCK.test(said) || isPaidFromFunds(said);

/** A bank or a wallet has written it; a receipt or a bill may name the account that has paid, too. */
export const isOfSender = ({ hints, from }: SlipBatchItem) =>
  from !== undefined && (hints.bankName !== undefined || hints.transactionKind !== 'unknown');

/** Nobody has paid us with it, and it went into nobody's account. */
const isForNobody = ({ into, hints }: SlipBatchItem) =>
  !into && !hints.isReceived && hints.beneficiary === undefined && !isCashDrawn(hints);

/** Neither a bank nor a wallet has sent it: somebody took money, and wrote a receipt or a bill. */
export const isOfTaker = (slip: SlipBatchItem) => !isOfSender(slip) && isForNobody(slip);

/** What is said of papers, where nothing in it makes them anything else than costs of trucks; null where it does. */
async function factsOfCost(batch: SlipBatchDraft, turn: Turn) {
  const said = allSaidOf(batch, turn.words);
  const records = await readRecordNames(turn).catch(() => []);
  const areBills = batch.items.every((slip) => isBillOfTruck(slip, records));
  const chosen = parseSlipBatchAction(said) ?? namedLoosely(said);
  // "Nimetoa petty cash kulipa hii" tells where the money came from, and "top up ya T 726 DLK" filled a tank.
  const isOfBill = chosen === 'cash_withdraw' || (chosen === 'supplier_topup' && isForTruck(said));
  const isChosen = chosen !== null && !(areBills && isOfBill);
  // "Invoice na malipo yake", beside a transfer that says itself what it has paid for which truck
  const areTold = areBills || batch.items.every(saysWhichCost);
  const isOfOthers = OF_OTHERS.test(said) || (!areTold && MAY_BE_OF_OTHERS.test(said));
  if (isChosen || isOfOthers || namesStandingCost(said) || invoiceRefsIn(said).length > 0) return null;
  const told = factsIn(said, records, []).facts.filter(({ isDenied }) => !isDenied);
  const parties = told.filter((fact): fact is Party => fact.is === 'party');
  return parties.some(isOther) ? null : { said, records, told, parties, areBills };
}

/** Whatever else the words beside them resemble, papers prove themselves what trucks have cost. */
export async function provesCostOfTruck(batch: SlipBatchDraft, turn: Turn): Promise<boolean> {
  return (await factsOfCost(batch, turn))?.areBills === true;
}

/**
 * "Nimemtumia Thomas posho", "hela ya njia", "weka border": whatever the sentence is, it tells with the paper what was bought
 * and for which truck. Nobody has to choose then what the money was for.
 */
export async function isCostOfTruck(batch: SlipBatchDraft, turn: Turn): Promise<boolean> {
  const { items } = batch;
  const facts = await factsOfCost(batch, turn);
  if (!facts) return false;
  const { said, records, told, parties, areBills } = facts;
  const isKnown = (slip: SlipBatchItem) =>
    slip.cost !== undefined || (isOfTaker(slip) && costsOfTrucks(slip.hints).length > 0);
  // What a station has taken off the money that lies with it has filled a tank.
  const isFilled = (slip: SlipBatchItem) =>
    kindOn(slip) === 'fuel' && paidOnPaper(slip.hints.rawText ?? '', slip.hints.amount ?? 0).isFromDeposit === true;
  if (areBills || items.every(isKnown) || items.every(isFilled)) return true;
  // "Guest: Hamisi Minja", on the bill of a lodge
  const onPapers = items
    .map(({ hints }) => hints.beneficiary ?? [hints.payer, costOfSlip(hints, 0)?.letterhead].join(', '))
    .join(', ');
  const hasDriver = factsIn(onPapers, records, []).facts.some((fact) => fact.is === 'party' && isDriver(fact));
  const hasTruck =
    told.some(({ is }) => is === 'truck') ||
    namesTruckByDigits(said) ||
    items.every(({ hints }) => hints.truckPlate ?? costOfSlip(hints, 0)?.truckHint) ||
    hasDriver ||
    parties.some(isDriver);
  const isCost =
    told.some(({ is }) => is === 'cost') ||
    items.every((slip) => (slip.from ? saysWhichCost(slip) : kindOn(slip) !== null || isForItsTruck(slip, records))) ||
    areBillsOwed(items, said) ||
    // What a bank has paid for a control number, or "dereva aliumwa", beside a clinic's receipt: only its kind is left to ask.
    items.every((slip) => isForNobody(slip) && slip.hints.truckPlate) ||
    items.every((slip) => isOfTaker(slip) && hasDriver && OF_TRUCK.test(said));
  return isCost && hasTruck;
}
