import { currenciesIn } from '@/core/money/namedCurrency';
import { businessDay } from '@/core/time/businessTime';
import { isAddedWrongly, itemsAbove, lastOfLines } from '@/records/documents/amounts/addedUp';
import { dollarsWithWorth } from '@/records/documents/amounts/exchangedMoney';
import { isMisread } from '@/records/documents/amounts/figureRepairs';
import type { FigureRole } from '@/records/documents/amounts/figureRoles';
import { isOwnerUnknown } from '@/records/documents/amounts/headCurrency';
import { readPaidAmount } from '@/records/documents/amounts/paidAmount';
import { paidOfTotal } from '@/records/documents/amounts/paidOfTotal';
import { figuresIn, isCutAtEdge } from '@/records/documents/amounts/printedFigures';
import { paidOnPaper } from '@/records/documents/own-accounts/paidOnPaper';
import { paymentsInBatch } from '@/records/documents/payment-lists/paymentsInBatch';
import { paymentsOnScreen } from '@/records/documents/payment-lists/paymentsOnScreen';
import { paperStateOf, rulesOnState } from '@/records/documents/payment-proof/paperState';
import { fuelDelivered, isOnAccount, isStatement, printedTitleOf } from '@/records/documents/payment-proof/paperTitle';
import { paymentOnPaper } from '@/records/documents/payment-proof/paymentOnPaper';
import {
  isOfLitres,
  litresOf,
  litresTaken,
  piecesOf,
  piecesTaken,
  soldAtLitrePrice,
  sumOfLitres,
} from '@/records/documents/receipts/boughtCount';
import {
  boughtOn,
  HEAD_LINES,
  kindOnReceipt,
  whatWasBought,
  withoutNoGoods,
} from '@/records/documents/receipts/boughtOnReceipt';
import { litresFilled, sumOfFilled } from '@/records/documents/receipts/fuelDelivery';
import { itemsOnPaper } from '@/records/documents/receipts/itemsOnPaper';
import { hasSeveralKinds, isList, LEAST_ENTRIES } from '@/records/documents/receipts/listOnPaper';
import { withoutOldBalance } from '@/records/documents/receipts/oldBalance';
import { partPaidOn, sumOfRows, withPartOfEach } from '@/records/documents/receipts/partsPaid';
import { amountsOfCopies, areCopies, differInAmount } from '@/records/documents/slips/copiesOfSlip';
import { ownLines } from '@/records/documents/slips/slipAccount';
import { areMessages, slipsInText } from '@/records/documents/slips/slipsInText';
import { isTakenBack } from '@/records/documents/slips/takenBack';
import { onlyTruckIn, vehiclesIn } from '@/records/documents/truck-papers/fleetPlates';
import { costKindIn } from '../expenses/costKind';
import { formatSystemTruckPlate } from '../trucks/plates';
import { type ExpenseFileRow, ownWords, wholeFigures } from './expenseFileRow';
import { extractLitersFromText, extractUnitPrice, isLitrePrice } from './fuelWords';
import { parseSlipHintsFromText, referenceToNote, type SlipHints } from './slipHints';

const BALANCE = /\b(?:balance|salio|baki|(?:i|zi|ki)li(?:yo|zo|cho)baki\w*)\b/i;

/** A fee of the government, which an agent has paid for the company */
const PAID_VIA = /\b(?:paid (?:via|through)|(?:ime|ya)?lipwa kupitia)\b\W*(.+)/i;
/** "Agent: KASUMBALESA TRANSIT DESK", with its value below it, too */
const AGENT = /^\W*(?:(?:clearing|border|customs) )?(?:agent|agence|transitaire|d[eé]clarant|wakala)\b\W*(\p{L}.+)$/imu;

const headOf = (slip: SlipHints) => {
  const [agent = ''] = [PAID_VIA, AGENT].flatMap((field) => field.exec(slip.rawText ?? '')?.[1] ?? []);
  const head = withoutNoGoods(slip).split('\n').slice(0, HEAD_LINES);
  // The bank of whoever got the money has paid nothing.
  return [...(slip.beneficiary ? ownLines(head) : head), slip.beneficiary ?? '', agent].join('\n');
};

/** What the books say of a cost: its paper is found again by its number. */
export function noteOfCost(bought: string, number = ''): string {
  return [bought, number && `Receipt ${number}`].filter(Boolean).join(' · ');
}

const LONGEST_NAME = 40;

/** What the note of a cost says was bought, as a name: of several things, those that fit are named whole. */
export function nameOfCost(note: string): string {
  const [bought = ''] = note.split(' · Receipt ');
  const start = bought.slice(0, LONGEST_NAME);
  return start === bought ? bought : start.replace(/, [^,]*$/, ' …');
}

/** In shillings */
function sumOfFuel(slip: SlipHints): number | undefined {
  const { currency = 'TZS', rawText = '' } = slip;
  return currency === 'TZS' && costKindIn(boughtOn(slip)) === 'fuel' ? sumOfLitres(rawText) : undefined;
}

/** "Gross 927,000, discount 15,000, net charged 912,000": what was taken off is printed, too. */
const isTakenOff = (text: string, whole: number, paid = 0) =>
  paid > 0 && paid < whole && figuresIn(text).some(({ amount }) => amount === whole - paid);

/**
 * "1,251,260" beside 400 litres at 3,128, which come to another figure of the paper: a digit was misread. So it is where the
 * price of a litre was taken for the amount, or what a deposit still holds once they are taken off.
 */
function asLitresProve(slip: SlipHints): SlipHints {
  const { amount, amountsFound = [], isAmountGuessed: _, amountNeedsReview: __, rawText = '', ...hints } = slip;
  const litres = sumOfFuel(slip);
  const read = amount ? [amount] : amountsFound;
  const printed = figuresIn(rawText).map((figure) => figure.amount);
  const isProven =
    litres !== undefined &&
    read.length > 0 &&
    read.every(
      (each) =>
        each === litres ||
        (isMisread(each, litres) && !isTakenOff(rawText, litres, each)) ||
        isLitrePrice(each) ||
        printed.includes(each + litres),
    ) &&
    printed.includes(litres);
  return isProven ? { ...hints, rawText, amount: litres } : slip;
}

/** "To pay 350,000, paid 200,000, balance due 150,000": the two parts prove what all of it costs. */
function wholeOfParts({ amountsFound = [], rawText = '' }: SlipHints): number | undefined {
  const [whole = 0, rest = 0, another] = amountsFound.toSorted((one, other) => other - one);
  const isPaidInPart = rest > 0 && !another && figuresIn(rawText).some(({ amount }) => amount === whole - rest);
  return isPaidInPart && BALANCE.test(rawText) ? whole : undefined;
}

/** "Escort 300,000, advance paid 100,000, balance due 200,000": a bill costs all of it, whatever was paid before. */
function asBilled(slip: SlipHints): SlipHints {
  const { amountsFound: _, amountNeedsReview: __, ...hints } = slip;
  const whole = wholeOfParts(slip) ?? paidOfTotal(slip.rawText ?? '')?.whole;
  if (whole) return { ...hints, amount: whole };
  const { rawText = '', amount = 0, isAmountGuessed } = slip;
  const { paid, isGuessed } = printedTitleOf(rawText) === 'bill' ? readPaidAmount(rawText, { isBill: true }) : {};
  // "Bill 125,000, agent fee 1,500, paid 126,500": whoever has passed it on took the rest.
  if (paid === amount + (slip.charges ?? 0)) return slip;
  return paid && paid > amount && amount > 0 && !isGuessed && !isAmountGuessed ? { ...hints, amount: paid } : slip;
}

const OF_ITEM: readonly (FigureRole | undefined)[] = [undefined, 'fee', 'product'];

/** "Alternator 120,000, terminals 15,000, labour 60,000": what all of them come to, where no total was read. */
function sumsOfItems(text: string): readonly number[] {
  const figures = figuresIn(text);
  const items = lastOfLines(figures.filter(({ role }) => role !== 'beside' && role !== 'name'));
  const areAll = items.length >= LEAST_ENTRIES && items.every(({ role }) => OF_ITEM.includes(role));
  if (!areAll || printedTitleOf(text) !== 'receipt') return [];
  const hasWords = ({ line }: (typeof items)[number]) => figures.some((each) => each.line === line && each.isItem);
  const sumOfAll = (some: typeof items) => some.reduce((sum, { amount }) => sum + amount, 0);
  // The only one without words, at the end, ought to be their total.
  const above = items.slice(0, -1);
  const total = above.every(hasWords) ? items.find((item) => !hasWords(item)) : undefined;
  return total ? [sumOfAll(above), total.amount] : [sumOfAll(items)];
}

/** So much less than its litres cost, a total has lost a digit. */
const TIMES_LESS = 5;

const isUnpriced = ({ amount, amountsFound = [] }: SlipHints) => !amount && amountsFound.length === 0;

/** A voucher names no money where the price is agreed upon: whatever it is called, it tells what a truck was given. */
function litresUnpriced(slip: SlipHints): number | undefined {
  const { amount, amountsFound = [], rawText = '' } = slip;
  const litres = litresFilled(rawText);
  // "DIESEL 350.00": the only figure counts them.
  return [...amountsFound, amount ?? litres].every((found) => found === litres) ? litres : undefined;
}

/** The same of other goods, and of a pump's slip that has only what one litre costs */
function costUnpriced(slip: SlipHints, rowIndex: number): ExpenseFileRow | null {
  const { rawText = '', truckPlate } = slip;
  const kind = costKindIn(boughtOn(slip));
  if (!isUnpriced(slip) || !truckPlate || !kind) return null;
  const price = kind === 'fuel' ? (extractUnitPrice(rawText) ?? 0) : 0;
  const unitPrice = isLitrePrice(price) ? price : 0;
  return { ...costOf(slip, 0, rowIndex), qty: piecesTaken(rawText) ?? 1, unitPrice, doubt: 'amount' };
}

/** What litres come to that their paper calls so, at the price beside them; 0 where it has none. */
function sumOfNamedLitres({ currency = 'TZS', rawText = '' }: SlipHints): number {
  const litres = extractLitersFromText(rawText) ?? 0;
  const sum = currency === 'TZS' && litres > 1 ? (sumOfLitres(rawText) ?? 0) : 0;
  return isLitrePrice(sum / litres) ? sum : 0;
}

/** Null where it isn't sure what the receipt comes to: a bill says it, though nobody has paid it yet. */
export function costOfSlip(read: SlipHints, rowIndex: number): ExpenseFileRow | null {
  const litres = fuelDelivered(read.rawText ?? '') ?? litresUnpriced(read);
  if (litres) {
    const filled = sumOfFilled(read.rawText ?? '', litres);
    if (!filled) return { ...costOf(read, 0, rowIndex), qty: litres, doubt: 'amount' };
    const { amount = 0 } = read;
    if (!isTakenOff(read.rawText ?? '', filled, amount)) return costOf(read, filled, rowIndex);
    return { ...costOf(read, amount, rowIndex), qty: litres, unitPrice: amount / litres };
  }
  const unpriced = costUnpriced(read, rowIndex);
  if (unpriced) return unpriced;
  const slip = asLitresProve(asBilled(read));
  const { amount: paid, amountsFound: [found, another] = [], isUnpaid } = slip;
  const total = paid ?? (isUnpaid && !another ? found : undefined);
  if (!total || slip.isAmountGuessed || slip.saysAlso) return null;
  const ofLitres = sumOfNamedLitres(slip);
  const cost = costOf(slip, total, rowIndex);
  // "260 L x 3,080, total 80,080"
  return cost.qty === 1 && total * TIMES_LESS <= ofLitres
    ? { ...cost, doubt: 'amount', amounts: [ofLitres, total] }
    : cost;
}

/** What came with a delivery note, once its user says that it was bought for the truck: nothing on it tells what it has cost. */
export function costOfGoods(slip: SlipHints, rowIndex: number): ExpenseFileRow | null {
  const { rawText = '' } = slip;
  const isOfTruck = paperStateOf(rawText)?.is === 'goods' && slip.truckPlate !== undefined;
  return isOfTruck
    ? { ...costOf(slip, 0, rowIndex), qty: litresTaken(rawText) ?? piecesTaken(rawText) ?? 1, doubt: 'amount' }
    : null;
}

/** One whose amount its user has to look at: of several on a photo, none is lost without a word. */
function doubtfulCost(slip: SlipHints, rowIndex: number, isBesideOthers: boolean): ExpenseFileRow | null {
  const { amount, amountsFound = [], amountNeedsReview, isAmountGuessed } = slip;
  const bought = boughtOn(slip);
  if (!isAmountGuessed && !slip.saysAlso && !(amountNeedsReview && (isBesideOthers || slip.truckPlate || bought)))
    return null;
  const litres = sumOfFuel(slip);
  const items = amount || litres ? [] : sumsOfItems(slip.rawText ?? '');
  const amounts = items.length > 0 ? items : [...new Set([litres ?? [], amount ?? amountsFound].flat())];
  const [likely = 0, another] = amounts;
  return { ...costOf(slip, litres || !another ? likely : 0, rowIndex), doubt: 'amount', amounts };
}

/** "T 160 DX)": a photo has lost the last letter, and the company's trucks tell it. */
const CUT_PLATE = /\bT[ .]{0,2}\d{3} ?[A-Z]{2}(?![A-Za-z\d])/g;

/** "Gari T 876", as people write it down */
const START_OF_PLATE = /(?<=\b(?:gari|lori|truck|vehicle|veh|reg)\b(?:\.? ?no)?[^\n\w]{1,4})T ?\d{3}(?=\W*$)/gim;

function truckOn({ truckPlate, rawText = '' }: SlipHints): string {
  const [cut = '', another] = new Set(rawText.match(CUT_PLATE) ?? rawText.match(START_OF_PLATE));
  return formatSystemTruckPlate(truckPlate || (another ? '' : cut));
}

/** "Truck wash T 379 DMG and T 575 DRU": the company's lists tell whether the second one is a trailer, or both share the cost. */
function trucksOn(slip: SlipHints): Pick<ExpenseFileRow, 'truckHint' | 'trailerHint'> {
  const truckHint = truckOn(slip);
  const { truckPlate, trailerPlate } = truckHint ? {} : vehiclesIn(slip.rawText ?? '');
  return truckPlate && trailerPlate
    ? { truckHint: formatSystemTruckPlate(truckPlate), trailerHint: formatSystemTruckPlate(trailerPlate) }
    : { truckHint };
}

/** "Paid through BENKI YA PWANI, a/c 06619236980": a paper that proves its payment may name the account anywhere. */
function paymentOf({ rawText = '', accountNumber, transactionKind }: SlipHints): ReturnType<typeof paymentOnPaper> {
  const payment = paymentOnPaper(rawText);
  // Money was put into that of a deposit, and a bill names where it wants to be paid.
  const isOfOther =
    transactionKind === 'deposit' || (transactionKind === 'unknown' && printedTitleOf(rawText) === 'bill');
  return payment.isPaid && accountNumber && !isOfOther ? { paidFrom: accountNumber, ...payment } : payment;
}

function asidesOn(text: string): Pick<ExpenseFileRow, 'balances' | 'handed'> {
  const figures = figuresIn(text);
  const [balances = [], handed = []] = (['balance', 'handed'] as const).map((called) =>
    figures.flatMap(({ role, amount }) => (role === called ? amount : [])),
  );
  return { ...(balances.length > 0 && { balances }), ...(handed.length > 0 && { handed }) };
}

function costOf(slip: SlipHints, total: number, rowIndex: number): ExpenseFileRow {
  const { rawText = '', date, isDateGuessed } = slip;
  const reference = referenceToNote(slip);
  const [currency = 'TZS'] = currenciesIn(slip.currency ?? '');
  const bought = boughtOn(slip) || (isOfLitres(rawText, total) ? 'Diesel' : '');
  const count = costKindIn(bought) === 'fuel' ? litresOf(rawText, total) : piecesOf(rawText, total);
  const sold = count === 1 && !bought ? soldAtLitrePrice(rawText, total) : count;
  // "USD 240 at 2,600": those are dollars, and no pieces.
  const isExchanged = costKindIn(bought) !== 'fuel' && dollarsWithWorth(rawText)?.[1] === total;
  const qty = total > 0 && !isExchanged ? sold : 1;
  const part = partPaidOn(rawText, total);
  // "Paid 100,000, balance 85,000": what both come to is no slip of whoever has added up.
  const totalBelow = qty === 1 && !part.partPaid ? itemsAbove(rawText, total) : undefined;
  const items = itemsOnPaper(rawText, total);
  return {
    rowIndex,
    expenseDate: date ?? businessDay(),
    ...((!date || isDateGuessed) && { isUndated: true as const }),
    description: noteOfCost(whatWasBought(slip, items, bought), reference) || 'Receipt',
    expenseTypeName: kindOnReceipt(slip, items, bought),
    ...wholeFigures({ qty, unitPrice: total / qty, total }, currency),
    routeHint: '',
    ...trucksOn(slip),
    supplierName: '',
    letterhead: headOf(slip),
    ...paymentOf(slip),
    ...paidOnPaper(rawText, total),
    ...asidesOn(rawText),
    ...part,
    ...(currency === 'TZS' ? slip.charges && { bankFee: slip.charges } : { currency }),
    ...(currency !== 'TZS' && isOwnerUnknown(rawText) && { isCurrencyShared: true as const }),
    ...(reference && { documentNumber: reference }),
    ...(totalBelow && { totalBelow }),
    ...(totalBelow &&
      isAddedWrongly(totalBelow) && { doubt: 'amount' as const, amounts: [totalBelow.read, totalBelow.stated] }),
    ...(items.length > 0 && { items }),
    ...(slip.oldBalance && { oldBalance: slip.oldBalance }),
    ...(slip.isCurrencyOpen && { doubt: 'currency' as const }),
    // Nobody has bought anything then.
    ...(date && date > businessDay() && { doubt: 'no day' as const }),
  };
}

/** Its number stands on the other one, too. */
function isSameReceipt(one: SlipHints, other: SlipHints): boolean {
  const { reference = '', amount } = one;
  const isNumbered =
    /^\d{4}/.test(reference) && new RegExp(`(?<![\\d,.])${reference}(?!\\d|,\\d)`).test(other.rawText ?? '');
  return isNumbered && amount !== undefined && amount === other.amount;
}

/** A receipt that lies there with its copy counts once; what can't be read on one of them stands on the other. */
function withoutCopies(slips: readonly SlipHints[]): readonly (SlipHints & { readonly isTwice?: true })[] {
  const [first, ...others] = slips;
  if (!first) return [];
  const copies = others.filter(
    (other) => isSameReceipt(first, other) || isSameReceipt(other, first) || areCopies(first, other),
  );
  const [copy = first] = copies;
  const amounts = amountsOfCopies(first, copy);
  const unsure = { amount: undefined, amountsFound: amounts, amountNeedsReview: true, isAmountGuessed: true } as const;
  const whole = { ...copy, ...first, ...(differInAmount(first, copy) && unsure) };
  const rest = withoutCopies(others.filter((other) => !copies.includes(other)));
  return [copies.length > 0 ? { ...whole, isTwice: true } : first, ...rest];
}

/** What an offer, a licence or a payment that failed says has cost nothing; a supplier's bill is owed. */
function isCost({ rawText = '' }: SlipHints): boolean {
  const state = paperStateOf(rawText);
  return state === null || ['bill', 'statement', 'unclear'].includes(state.is);
}

/** "Litres in all 1,350", below lines of 400, 450 and 500 litres, is no cost of its own. */
function withoutCount(rows: readonly ExpenseFileRow[]): readonly ExpenseFileRow[] {
  const counted = (row: ExpenseFileRow) => rows.reduce((sum, { qty }, at) => (row === rows[at] ? sum : sum + qty), 0);
  return rows.filter((row) => row.truckHint || rows.length <= LEAST_ENTRIES || row.total !== counted(row));
}

/** Below the total that a list's lines come to, "Deposit after 22,365,000" is none of them. */
function withoutFoot(rows: readonly ExpenseFileRow[]): readonly ExpenseFileRow[] {
  const last = rows.findIndex(({ totalBelow }) => totalBelow && totalBelow.stated === totalBelow.read);
  return rows.filter(({ doubt, truckHint }, at) => last < 0 || at <= last || truckHint || doubt !== 'sum');
}

/** What was paid in dollars has cost dollars, whatever a single line says. */
function inCurrencyPaid(rows: readonly ExpenseFileRow[], slips: readonly SlipHints[]): readonly ExpenseFileRow[] {
  if (slips.some(({ isCurrencyOpen }) => isCurrencyOpen)) return rows.map((row) => ({ doubt: 'currency', ...row }));
  const [currency, another] = new Set(slips.flatMap((slip) => currenciesIn(slip.currency ?? '')));
  return !currency || another || currency === 'TZS' ? rows : rows.map((row) => ({ currency, ...row }));
}

/** The only cost of a bill is found again by the bill's number. */
function withNumberOf(rows: readonly ExpenseFileRow[], slips: readonly SlipHints[]): readonly ExpenseFileRow[] {
  const [[row, another], [slip, other]] = [rows, slips];
  const number = slip && referenceToNote(slip);
  if (!row || another || other || !number) return rows;
  return [{ ...row, documentNumber: number, description: noteOfCost(row.description, number) }];
}

/** "Vehicle T 617 DAR" in the head of a bill is said of all its lines. */
function withTruckOf(text: string, rows: readonly ExpenseFileRow[]): readonly ExpenseFileRow[] {
  const named = formatSystemTruckPlate(onlyTruckIn(text)) || truckOn(parseSlipHintsFromText(text));
  const truckHint = rows.some((row) => row.truckHint) ? '' : named;
  return truckHint ? rows.map((row) => ({ ...row, truckHint })) : rows;
}

/** Lines have the day that is printed, also where the rest of the paper shows that it was misread, and that of their paper where none was read. */
function withDayOf(rows: readonly ExpenseFileRow[], slips: readonly SlipHints[]): readonly ExpenseFileRow[] {
  const [only, another] = slips;
  return rows.map((row) => {
    const { isUndated, ...dated } = row;
    const ofPaper = isUndated && !another ? only : slips.find(({ printedDate }) => printedDate === row.expenseDate);
    const { date, isDateGuessed } = ofPaper ?? {};
    return date ? { ...dated, expenseDate: date, ...(isDateGuessed && { isUndated: true as const }) } : row;
  });
}

/**
 * A photographed receipt is one cost of what was paid, whatever else has a figure on it. `rows` are its lines: they stay
 * where they say more and come to as much, and for a list of costs.
 */
export function costsOfReceipts(printed: string, rows: readonly ExpenseFileRow[]): readonly ExpenseFileRow[] {
  const { text, oldBalance } = withoutOldBalance(printed);
  const costs = withPartOfEach(costsOfBill(text, rows), text);
  return costs.map((row, at) => (oldBalance && at === 0 ? { ...row, oldBalance } : row));
}

/** Payment, fee, government levy and their sum */
const MOST_OF_PAYMENT = 4;

/** "Kiasi 600,000, ada 5,000, jumla 605,000", read line by line: one payment, and what was taken for it */
export function withPaymentAsOne(rows: readonly ExpenseFileRow[], text: string): readonly ExpenseFileRow[] {
  if (rows.length === 0 || rows.length > MOST_OF_PAYMENT || isList(text) || isStatement(text)) return rows;
  const { amount = 0, charges = 0 } = parseSlipHintsFromText(text);
  const isOfPayment = ({ total }: ExpenseFileRow) => total <= charges || total === amount || total === amount + charges;
  const isRead = rows.length === 1 && rows[0]?.total === amount;
  return charges > 0 && !isRead && rows.every(isOfPayment) ? costsOfReceipts(text, []) : rows;
}

/** Of tickets that lie together, "PAID" may be cut off one; a bill asks for its money, whatever lies beside it. */
function paidTogether(costs: readonly ExpenseFileRow[], slips: readonly SlipHints[]): readonly ExpenseFileRow[] {
  const arePaid = costs.some(({ isPaid }) => isPaid) && slips.every(({ isUnpaid }) => !isUnpaid);
  return arePaid ? costs.map((cost) => (cost.isFromDeposit ? cost : { ...cost, isPaid: true })) : costs;
}

/** "PAID CASH 283,200", below a bill or a receipt: whether a list is paid, only its own words say. "Sales on account" aren't. */
export function paymentOfBill(text: string): ReturnType<typeof paymentOnPaper> {
  const isOfOne = ['receipt', 'bill'].includes(printedTitleOf(text) ?? '');
  const payment = isOfOne && rulesOnState(text) === null ? paymentOnPaper(text) : {};
  return payment.isPaid && (payment.paidFrom || !isOnAccount(text)) ? payment : {};
}

/** "Cash sale 8831", above what comes to the total without it: the receipt's number */
function linesPaid(rows: readonly ExpenseFileRow[], paid: number): readonly ExpenseFileRow[] {
  const bought = rows.filter(({ description }) => costKindIn(description) !== null);
  return bought.length >= LEAST_ENTRIES && sumOfRows(bought) === paid ? bought : rows;
}

const CALLED_TOTAL: readonly (FigureRole | undefined)[] = ['total', 'due', 'amount'];

/** What a single paper comes to, in its own words. */
function totalOf([slip, another]: readonly SlipHints[]): number | undefined {
  const { amount, isAmountGuessed, rawText = '' } = slip ?? {};
  const isCalledSo = figuresIn(rawText).some(
    (figure) => figure.amount === amount && CALLED_TOTAL.includes(figure.role),
  );
  return another || isAmountGuessed || !isCalledSo ? undefined : amount;
}

function costsOfBill(text: string, printed: readonly ExpenseFileRow[]): readonly ExpenseFileRow[] {
  const onScreen = [paymentsInBatch(text), paymentsOnScreen(text)].find(({ length }) => length > 0) ?? [];
  if (onScreen.length > 0) return onScreen;
  const { is } = paperStateOf(text) ?? {};
  if (isCutAtEdge(text) || is === 'offer' || is === 'credit') return [];
  const all = slipsInText(text).map((each) => asLitresProve(asBilled(parseSlipHintsFromText(each))));
  const rows = linesPaid(printed, all[0]?.amount ?? 0);
  const listed = sumOfRows(rows);
  const said = paidOnPaper(text, listed);
  if (isList(text, totalOf(all)) && !areMessages(text)) {
    const [paper, another] = all;
    const isReceipt = printedTitleOf(text) === 'receipt';
    const isBill = is === 'bill' || (is === undefined && printedTitleOf(text) === 'bill');
    const number = (isBill || isReceipt) && !another && paper && referenceToNote(paper);
    const payment = paymentOfBill(text);
    const dated = all.filter(({ date = '' }) => date <= businessDay());
    return withDayOf(withoutFoot(withoutCount(rows)), dated).map((row) => ({
      ...(number && { documentNumber: number }),
      ...payment,
      ...row,
      ...said,
    }));
  }
  // Above what was sent, a screen shows what had come in.
  const sent = all.some((slip) => !slip.isReceived) ? all.filter((slip) => !slip.isReceived) : all;
  const slips = withoutCopies(sent.filter((slip) => isCost(slip) && !isTakenBack(slip, all)));
  if (slips.length === 0) return [];
  const paid = slips.reduce((sum, { amount = 0 }) => sum + amount, 0);
  const [row, another] = rows;
  const saysMore = another ? hasSeveralKinds(text) : costKindIn(row?.description ?? '') !== null;
  // "PROFORMA", with a stamp that says "PAID"
  const bought = rows.map(({ doubt, ...each }) => (doubt && doubt !== 'planned' ? { ...each, doubt } : each));
  // "Transit papers, seal, agency fee" are what one receipt is made of: lines that don't all say their kind are no costs of their own.
  const areNamed = rows.every(
    ({ description }) => ownWords(description) !== '' && (!another || costKindIn(description) !== null),
  );
  const isUnpriced = slips.some((slip) => litresUnpriced(slip) !== undefined);
  if (paid > 0 && listed === paid && saysMore && areNamed && !isUnpriced)
    return withTruckOf(text, withNumberOf(inCurrencyPaid(withDayOf(bought, slips), slips), slips)).map((each) => ({
      ...each,
      handed: asidesOn(text).handed,
      ...paymentOnPaper(text),
      ...said,
      ...(slips.some(({ isTwice }) => isTwice) && { isTwice: true as const }),
    }));
  const read = slips.flatMap((slip, place) => {
    const cost = costOfSlip(slip, place) ?? doubtfulCost(slip, place, slips.length > 1);
    return cost ? { ...cost, ...(slip.isTwice && { isTwice: true as const }) } : [];
  });
  if (read.length > 1) return paidTogether(read, slips).map((cost) => ({ ...cost, isOwnPaper: true }));
  // "Truck: T 876 DGX | T 787 EGP": the lines know which of them is the truck.
  const { truckPlate = '' } = vehiclesIn(text);
  const truck = formatSystemTruckPlate(truckPlate);
  const ofLines = new Set(rows.flatMap(({ truckHint }) => truckHint || []));
  const isOfLines = /^T \d{3} [A-Z]{3}$/.test(truck) && ofLines.size === 1 && ofLines.has(truck);
  return read.map((cost) => (isOfLines && !cost.truckHint ? { ...cost, truckHint: truck } : cost));
}
