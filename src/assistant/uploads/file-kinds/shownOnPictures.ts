import { withTrucksOfPaper } from '@/assistant/lists/misreadPlates';
import { partyNames } from '@/assistant/money/names/knownNames';
import { isTruckCost } from '@/assistant/money/slips/led-elsewhere/ledElsewhere';
import { isBillOfStore } from '@/assistant/money/slips/led-elsewhere/orderForStore';
import { withOrderKnown } from '@/assistant/money/slips/led-elsewhere/ordersInBooks';
import { withRequestPaid } from '@/assistant/money/slips/led-elsewhere/requestsPaid';
import { isInFull, namesIn } from '@/assistant/money/slips/on-papers/namesOnSlips';
import { isTruckPaper, paysStockOrder, wasNeverPaid } from '@/assistant/money/slips/on-papers/noPayment';
import { slipsOn } from '@/assistant/money/slips/on-papers/readSlips';
import { withRecords } from '@/assistant/money/slips/on-papers/slipInRecords';
import { provesCostOfTruck } from '@/assistant/money/slips/paid-for/costOfTruck';
import { isForBalance } from '@/assistant/money/slips/paid-for/paidAhead';
import { type SlipBatchItem, startSlipBatchDraft } from '@/assistant/money/slips/slipBatch';
import { slipsNamed } from '@/assistant/money/slips/which-slips/meantSlips';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { openSlots } from '@/assistant/turn/draftSlots';
import { createTurn } from '@/assistant/turn/turn';
import type { Upload } from '@/assistant/uploads/upload';
import { fieldText } from '@/core/json/jsonRecord';
import { recognizeDocumentTextFromAsset } from '@/records/documents/documentText';
import { paymentsInBatch } from '@/records/documents/payment-lists/paymentsInBatch';
import { isOwnReceipt, titleLineOf } from '@/records/documents/payment-proof/paperTitle';
import { listsCostsOfTrucks } from '@/records/documents/receipts/listOnPaper';
import { OF_MESSAGE } from '@/records/documents/slips/slipFields';
import { areMessages } from '@/records/documents/slips/slipsInText';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { readTruckList } from '@/records/trucks/truckList';
import { isAccountToCompare } from './accountOnScreen';

/**
 * What pictures prove to be, whatever the words beside them resemble: money that a customer has paid for our invoice, another
 * `payment` of a bank or wallet, an `account` with what came and went, a `truck paper`, an order of the store, what a truck has
 * cost, or a list of what several have.
 */
export type Shown = 'income' | 'account' | 'payment' | 'truck paper' | 'order of the store' | 'cost' | 'list of costs';

const isIncome = ({ into, invoices = [], notOwed }: SlipBatchItem) =>
  into !== undefined && (invoices.length > 0 || notOwed !== undefined);

const isPayment = (slip: SlipBatchItem) =>
  slip.isListed === true ||
  slip.hints.isReceiptOfOurs === true ||
  slip.request !== undefined ||
  wasNeverPaid(slip) ||
  paysStockOrder(slip);

/** Cash that a bank has given out of our account is no receipt for anything, whatever it will be spent on. */
const isDrawn = ({ hints, from }: SlipBatchItem) =>
  hints.transactionKind === 'withdraw' && from !== undefined && hints.truckPlate === undefined;

/** A seller or an office wrote it: what a bank or wallet has sent may pay what is owed already. */
const isBill = ({ hints: { beneficiary, rawText = '' } }: SlipBatchItem) =>
  beneficiary === undefined && !OF_MESSAGE.test(titleLineOf(rawText) ?? '');

const LEAST_PAID = 2;

/** What a bank or a wallet has sent to several drivers with one order is for their trips. */
async function havePaidDrivers(texts: readonly string[], token: string): Promise<boolean> {
  const paid = texts.flatMap(paymentsInBatch).flatMap(({ driverHint = '' }) => normalizeAssistantText(driverHint));
  const trucks = paid.length > 0 ? await readTruckList(token).catch(() => []) : [];
  const drivers = new Set(trucks.map(({ driver_name }) => normalizeAssistantText(fieldText(driver_name))));
  return paid.filter((name) => name !== '' && drivers.has(name)).length >= LEAST_PAID;
}

/** Null where nothing proves it, or the words choose another road that it leaves open, such as an owner's purse. */
export async function shownOnPictures(upload: Upload): Promise<Shown | null> {
  const { files, words, asked, session, options } = upload;
  if (files.some(({ kind }) => kind !== 'image')) return null;
  const token = options.token ?? '';
  const printed = await Promise.all(files.map((file) => recognizeDocumentTextFromAsset(file).catch(() => '')));
  const texts = (await Promise.all(printed.map((text) => withTrucksOfPaper(text, token)))).map(({ text }) => text);
  const [text = '', another] = texts;
  if (another === undefined && !session.slipBatchDraft && (await isAccountToCompare(text, upload))) return 'account';
  if (texts.some(listsCostsOfTrucks) || (await havePaidDrivers(texts, token))) return 'list of costs';
  const turn = createTurn(words, session, options);
  const read = files.flatMap((file, at) => slipsOn(texts[at] ?? '', file));
  const inRecords = async (slip: SlipBatchItem) =>
    withRequestPaid(await withOrderKnown(await withRecords(slip, turn), token), words, token);
  const known = await Promise.all(read.map(inRecords));
  // Beside "Jengo wamelipa", the bank's fee on the same screen is none of it.
  const slips = slipsNamed(known, words)?.items ?? known;
  if (slips.length === 0) return null;
  // Between the bank's messages, "A/C yako imetozwa 28,500" stands above what a customer has paid.
  const areOfBank = texts.every(areMessages) && slips.every((slip) => isIncome(slip) || slip.from !== undefined);
  if (slips.every(isIncome) || (areOfBank && slips.some(isIncome))) return 'income';
  const isOfTruck = platesIn(words).length > 0 || isTruckCost(words);
  // "Hela ya mpaka", beside an advance to a border agent, is of no truck yet.
  const names = await partyNames(turn);
  const isAhead = platesIn(words).length === 0 && slips.every((slip) => isForBalance(slip, '', names));
  // "Matumizi yake", beside what an account of the company has sent to an owner
  const isOfOwner = ({ from, hints }: SlipBatchItem) =>
    from !== undefined && namesIn(hints.beneficiary ?? '', names.owner).some(isInFull);
  const isForNoTruck = !isOfTruck && (slips.every(isDrawn) || slips.every(isOfOwner));
  if (slips.every(isPayment) || isAhead || isForNoTruck) return 'payment';
  if (!words && !asked) return null;
  if (slips.every((slip) => isBillOfStore(slip, words))) return 'order of the store';
  if (slips.every(({ hints }) => isTruckPaper(hints) && !isOwnReceipt(hints.rawText ?? ''))) return 'truck paper';
  // A draft that is open takes its slip.
  const isOpen = openSlots(session, ['money', 'slips']).length > 0;
  const areBills = !isOpen && read.every(isBill);
  return areBills && (await provesCostOfTruck(startSlipBatchDraft(slips), turn)) ? 'cost' : null;
}
