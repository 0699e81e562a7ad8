import { beginsWithCommand } from '@/assistant/language/commandWords';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { leadElsewhere } from '@/assistant/money/orders/bookedElsewhere';
import { saysPaid, stockOrdersOn } from '@/assistant/money/slips/on-papers/noPayment';
import { namesTruckByDigits } from '@/assistant/money/slips/paid-for/costOfTruck';
import { asCosts, recordTruckCost } from '@/assistant/money/slips/paid-for/slipCosts';
import { withPapersHeld } from '@/assistant/money/slips/refused/heldPapers';
import { partyOn } from '@/assistant/money/slips/refused/papersSpokenOf';
import { accountTold } from '@/assistant/money/slips/said-beside/accountTold';
import type { SlipBatchDraft, SlipBatchItem } from '@/assistant/money/slips/slipBatch';
import { clausesOf } from '@/assistant/money/talk/clauses/clausesOf';
import { paragraphs } from '@/assistant/money/talk/moneyTexts';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { withoutDenied } from '@/assistant/reading/left-out/withoutDenied';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { type AssistantTurnResult, createTurn, type Turn } from '@/assistant/turn/turn';
import { paymentPlacesIn } from '@/assistant/uploads/told/paymentSaid';
import { formatMoneyWithCents, formatWithCents } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';
import { isVatOf } from '@/records/documents/amounts/figureProofs';
import { paidOfTotal } from '@/records/documents/amounts/paidOfTotal';
import { figuresIn } from '@/records/documents/amounts/printedFigures';
import { paperIs, paperStateOf } from '@/records/documents/payment-proof/paperState';
import { costOfSlip } from '@/records/documents/receiptCosts';
import { type CostKind, costKindIn } from '@/records/expenses/costKind';
import { accountSaidToPay, namesOrder } from './ordersPaid';

const FOR_STORE = /(?<!\p{L})(?:stores?|stoo|sto[ck]ki?|ghala|godown|warehouse|akiba)(?:ni)?(?!\p{L})/iu;
/** "Delivered to: your store", "LPO: verbal - store": a shop may call itself a store, too. */
const DELIVERED_TO_STORE =
  /\b(?:your|to|for|lpo|order|deliver\w*)\b[^\n]{0,20}\b(?:stores?|warehouse|godown|ghala(?:ni)?)\b/i;
/** "Weka order", "ziingie store", "tumekubali", "place it": "onyesha order za leo" asks for others. */
const PLACES = new RegExp(
  wrapped`
    (?<!\p{L})(?!ha|usi|nisi)(?:
      \p{L}{0,6}?(?:wek[ae]|andik[ae]|rekod[ie]|ingi(?:z[ae]|[ae])|agiz[ae]|nunu[ae]|kubali|chuku[ae])|
      place|put|record|book|accept(?:ed)?|agreed?|approved?|buy(?:ing)?|tak(?:e|ing)|ordered
    )(?!\p{L})
  `,
  'iu',
);
const PAID_LATER =
  /(?<!\p{L})(?:tuta(?:i|zi|wa)?lipa|(?:we(?: will|['’]ll)?|to be) (?:pay|paid) (?:\p{L}+ )?later)(?!\p{L})/iu;
const LISTED = /(?<!\p{L})(?:orodha|lists?|ripoti|reports?|pdf|excel|zote|all)(?!\p{L})/iu;

export const isForStore = (words: string) => FOR_STORE.test(withoutDenied(words));

export const saysOwed = (words: string) => paymentPlacesIn(words).some(({ is }) => is === 'owed');

/** "Weka order ya store", "tutalipa baadaye": whoever says so of an offer has accepted it. */
function isAccepted(typed: string): boolean {
  const words = withoutDenied(typed);
  if (hasQuestionWord(words) || LISTED.test(words)) return false;
  return (
    PAID_LATER.test(words) || (PLACES.test(words) && (saysOwed(words) || namesOrder(words) || FOR_STORE.test(words)))
  );
}

/** "Tyre 12.00 R20 2 640,000 1,280,000" */
const PRICED =
  /^\W*(.*\p{L}.*?)[\s|,;:x@]+(\d{1,4})(?:\s*pcs?)?[\s|x@]+([\d,]+(?:\.\d\d)?)[\s|=]+([\d,]+(?:\.\d\d)?)\W*$/iu;
const amountOf = (printed = '') => Number(printed.replaceAll(',', ''));

interface Ordered {
  readonly thing: string;
  readonly count: number;
  readonly price: number;
}

/** A till prints "4 x 715,000 2,860,000.00" below the thing. */
const COUNT_BELOW = /\n(?=\d{1,4} ?x ?\d)/gi;

/** The lines of a bill whose count and price come to their total */
function thingsOrdered(text: string): readonly Ordered[] {
  return text
    .replace(COUNT_BELOW, ' ')
    .split(/[\n\f]/)
    .flatMap((line) => {
      const [, thing = '', count, price, total] = PRICED.exec(line) ?? [];
      const ordered = { thing: thing.trim(), count: amountOf(count), price: amountOf(price) };
      return ordered.count > 0 && ordered.count * ordered.price === amountOf(total) ? [ordered] : [];
    });
}

/** "Gurudumu Tyres · 4 × Tyre 315/80 R22.5 (TZS 720,000) · jumla TZS 2,880,000" */
function factsOfOrder(slip: SlipBatchItem, supplier: string): string {
  const [{ hints } = slip] = asCosts([slip]);
  const { description = '', total = 0, currency } = costOfSlip(hints, 0) ?? {};
  const money = (amount: number) => formatMoneyWithCents(amount, currency);
  const things = thingsOrdered(hints.rawText ?? '');
  const net = things.reduce((sum, { count, price }) => sum + count * price, 0);
  const vat = net > 0 && isVatOf(total - net, net) ? `, pamoja na VAT ${money(total - net)}` : '';
  const listed = things.map(({ thing, count, price }) => `${formatWithCents(count)} × ${thing} (${money(price)})`);
  const whole = total && `jumla ${money(total)}${vat}`;
  return [supplier, ...(listed.length > 0 ? listed : [description]), hints.date, whole].filter(Boolean).join(' · ');
}

const KEPT: readonly (CostKind | null)[] = ['tyres', 'spares', 'oil'];
const isKept = (slip: SlipBatchItem) =>
  KEPT.includes(costKindIn(asCosts([slip]).flatMap(({ hints }) => costOfSlip(hints, 0) ?? [])[0]?.description ?? ''));

const isOfTruck = ({ hints, from }: SlipBatchItem, words: string) =>
  from !== undefined || hints.truckPlate !== undefined || platesIn(words).length > 0 || namesTruckByDigits(words);

/** "Tairi za store hizi, bado hatujalipa": what was bought on credit and lies in the store is an order, and no payment. */
export function isBillOfStore(slip: SlipBatchItem, words: string): boolean {
  const { rawText = '' } = slip.hints;
  const isOfStore = FOR_STORE.test(words) || DELIVERED_TO_STORE.test(rawText);
  return isOfStore && paperStateOf(rawText)?.is === 'bill' && !isOfTruck(slip, words) && !saysPaid(words);
}

/** "Tairi nne za store, tumelipa kwa benki", beside the receipt of a shop: who took the money out here would pay for them twice. */
function isReceiptOfStore(slip: SlipBatchItem, words: string): boolean {
  const isReceipt = paperIs(slip.hints.rawText ?? '') === 'receipt' && !slip.hints.isFailed && !slip.hints.isWaiting;
  return isReceipt && isForStore(words) && isKept(slip) && !isOfTruck(slip, words);
}

/** "Bill to: QIM TRANSPORT": the company itself may be among its suppliers. */
const BILLED_TO = /^.*\b(?:(?:bill(?:ed)?|sold|invoice) to|to:|customer|mteja|buyer)\b.*$/gim;

function sellerOn({ hints, ...bill }: SlipBatchItem, token: string) {
  const rawText = hints.rawText?.replace(BILLED_TO, '');
  return partyOn({ ...bill, hints: { ...hints, rawText } }, token);
}

/** "Tairi mbili za stoo, cash petty Dar" */
async function payerSaid(turn: Turn): Promise<string | undefined> {
  const { words, session, options } = turn;
  const told = clausesOf(words).map((clause) => accountTold(createTurn(clause, session, options)).catch(() => null));
  return (await accountSaidToPay(turn)) ?? (await Promise.all(told)).find((account) => account !== null) ?? undefined;
}

const tellOrdered = (bill: SlipBatchItem, { words, session }: Turn): AssistantTurnResult => ({
  message: `Sijarekodi kitu. Order ${stockOrdersOn(bill).join(' na ')} ipo kwenye vitabu tayari: usiiandike tena.`,
  session: withPapersHeld(session, [bill], words),
});

/** What an offer or a bill has for no truck is ordered for the store: its user reads where, and what to write down there. */
export async function tellOrderForStore(held: SlipBatchDraft, turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, options } = turn;
  const [paper, another] = held.items;
  if (!paper || another || isOfTruck(paper, words)) return null;
  // "Your order SO-0098": what was ordered long ago is paid or still owed, and not ordered anew.
  if (paper.isOfOrder) return isBillOfStore(paper, words) ? tellOrdered(paper, turn) : null;
  const isOffer = paperStateOf(paper.hints.rawText ?? '')?.is === 'offer';
  const isPaid = !isOffer && isReceiptOfStore(paper, words);
  const isOrder = isOffer
    ? isAccepted(words) && (FOR_STORE.test(words) || isKept(paper))
    : isPaid || isBillOfStore(paper, words);
  const party = isOrder ? await sellerOn(paper, options.token ?? '') : undefined;
  // A customer's order is none of the store.
  if (!isOrder || party?.kind === 'customer') return null;
  const led = leadElsewhere('stock-orders', turn);
  const order = factsOfOrder(paper, party?.name ?? paper.hints.rawText?.split('\n')[0] ?? '');
  const from = isPaid && (await payerSaid(turn));
  const paid = isPaid && ['imelipwa', from && `kutoka ${from}`].filter(Boolean).join(' ');
  return {
    ...led,
    session: withPapersHeld(led.session, held.items, held.said ?? words),
    message: paragraphs(led.message, `Ya kuandika: ${[order, paid].filter(Boolean).join(' · ')}.`),
  };
}

/** "Ile milioni ilitoka operations", below such an order: what was paid of it is no withdrawal, and has its own place, too. */
export async function tellPaidForStore(held: SlipBatchDraft, turn: Turn): Promise<AssistantTurnResult | null> {
  const { words } = turn;
  const [paper, another] = held.items;
  const isOrdered = paper && !another && isBillOfStore(paper, held.said ?? '') && !isOfTruck(paper, words);
  if (!isOrdered || hasQuestionWord(words) || beginsWithCommand(words)) return null;
  const { rawText = '', currency } = paper.hints;
  const sums = readNamedAmounts(words).map(({ value }) => value ?? undefined);
  const isPrinted = (sum?: number) => sum === undefined || figuresIn(rawText).some(({ amount }) => amount === sum);
  const from = sums.every(isPrinted) ? await accountSaidToPay(turn) : undefined;
  if (!from) return null;
  const [sum, other] = sums;
  const paid = sums.length > 0 ? ((other ? undefined : sum) ?? paidOfTotal(rawText)?.part) : undefined;
  const party = await sellerOn(paper, turn.options.token ?? '');
  const facts = [party?.name, paid && formatMoneyWithCents(paid, currency), `kutoka ${from}`];
  const led = leadElsewhere('order-payments', turn);
  return {
    ...led,
    session: withPapersHeld(led.session, held.items, held.said ?? ''),
    message: paragraphs(led.message, `Ya kuandika: ${facts.filter(Boolean).join(' · ')}.`),
  };
}

/** "Weka hii, ni deni", beside a bill for tyres: they are for a truck, or for the store. */
export function askIfForStore(bill: SlipBatchItem, { words, session }: Turn): AssistantTurnResult | null {
  const isOpen = paperStateOf(bill.hints.rawText ?? '')?.is === 'bill' && isKept(bill) && saysOwed(words);
  if (!isOpen || isOfTruck(bill, words)) return null;
  return {
    message: `${bill.label} haijalipwa. Ni ya store, au ya lori gani?`,
    session: withPapersHeld(session, [bill], words, 'asked'),
    suggestions: ['ni ya store'],
  };
}

/** "Ya 810", below that question */
export async function takeForTruck(held: SlipBatchDraft, turn: Turn): Promise<AssistantTurnResult | null> {
  const { words } = turn;
  const [bill, another] = held.items;
  const isAnswer = held.which === 'asked' && bill && !another && isKept(bill) && !isOfTruck(bill, '');
  if (!isAnswer || !isOfTruck(bill, words) || hasQuestionWord(words)) return null;
  return recordTruckCost({ ...held, items: asCosts(held.items), said: `${held.said}, ${words}`, isCost: true }, turn);
}
