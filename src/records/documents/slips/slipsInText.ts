import { formatMoneyWhole } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';
import type { RecognisedText } from '@/platform/textRecognition';
import { dollarsWithWorth } from '@/records/documents/amounts/exchangedMoney';
import { MOST_FEE_ON_TOP } from '@/records/documents/amounts/figureProofs';
import { sumOf } from '@/records/documents/amounts/figureSums';
import { figuresIn } from '@/records/documents/amounts/printedFigures';
import { slipsOfList } from '@/records/documents/payment-lists/listedPayments';
import { ALERT } from '@/records/documents/payment-proof/bankAlerts';
import { withBillPaid } from '@/records/documents/payment-proof/billBesidePayment';
import { paymentStateIn } from '@/records/documents/payment-proof/paymentState';
import { linearizeOcrBlocks, OCR_DOCUMENT_BREAK } from '@/records/documents/photo-text/ocrLines';
import { withTornWords } from '@/records/documents/photo-text/tornWords';
import { litresOf } from '@/records/documents/receipts/boughtCount';
import { DAY_ABOVE, DAY_IN_LINE, MOMENT_OF_PHONE, readDay } from '@/records/documents/sheets/sheetDays';
import { parseSlipHintsFromText, referenceToNote, type SlipHints } from '@/records/documents/slipHints';
import { partedAtHead } from '@/records/documents/taught/likelyHeads';
import { onlyTruckIn, TANZANIAN } from '@/records/documents/truck-papers/fleetPlates';
import { wholeWords } from '@/records/documents/wholeWords';
import { differInAmount } from './copiesOfSlip';
import { OF_MESSAGE } from './slipFields';
import { OF_CHEQUE } from './slipParties';

/** An amount with a day or a number: the labels of a receipt alone, or its values alone, are none. */
function isSlipText(text: string): boolean {
  const { amount, amountsFound = [], isFailed, date, reference } = parseSlipHintsFromText(text);
  return Boolean((amount || amountsFound.length > 0 || isFailed) && (date || reference));
}

const BARE_AMOUNT = /^(?!.*\p{L}{3}).*\d,\d{3}/u;

/** Figures without a word stand right of the words of one paper, and are no paper beside it. */
function isPaperBeside(blocks: RecognisedText['blocks']): boolean {
  const text = linearizeOcrBlocks(blocks);
  const amounts = text.split(/[\n\f]/).filter((line) => /\d,\d{3}/.test(line));
  return isSlipText(text) && (amounts.length < 2 || amounts.some((line) => !BARE_AMOUNT.test(line)));
}

/** What a line calls its value: "Amount: TZS 5,000" and "Amount TZS 5,000" do it alike. */
const LABEL = /^\W*([a-z][a-z .]*?)\W*(?:(?:tzs|tsh|usd)\W*)?(?:\d|:)/i;

function labelsIn(lines: readonly string[]): readonly string[] {
  return lines.map((line) => LABEL.exec(line)?.[1]?.toLowerCase() ?? '');
}

/** So many equal labels have two slips of one kind, and no single one. */
const EQUAL_LABELS = 3;

/** Where the second of two slips begins, which say the same things one after the other; 0 for a single one. */
function secondSlipAt(lines: readonly string[]): number {
  const labels = labelsIn(lines);
  const repeated = labels.filter((label, place) => label && labels.indexOf(label) < place);
  const first = labels.findIndex((label) => repeated.includes(label));
  if (new Set(repeated).size < EQUAL_LABELS) return 0;
  // Above its first label, each has the same lines.
  return Math.max(0, labels.indexOf(labels[first] ?? '', first + 1) - first);
}

const TIME = /\b\d{1,2}:\d\d(?::\d\d)?\b/;

const BILL = wholeWords('invoice, ankara, cover note, policy, premium, licen[cs]e, leseni');

/** Each says what was paid, and when. A receipt may name its invoice so, and a cover has several days. */
function areDated(one: SlipHints, other: SlipHints): boolean {
  return [one, other].every(({ amount, date, rawText = '' }) => amount && date && !BILL.test(rawText));
}

const minuteOf = ({ rawText = '' }: SlipHints): number | undefined => {
  const [hours, minutes] = TIME.exec(rawText)?.[0].split(':') ?? [];
  return hours && minutes ? Number(hours) * 60 + Number(minutes) : undefined;
};

/** A pump prints its slip, and the till its receipt soon after: nobody buys for 1,298,640, or 900 litres, twice within minutes. */
const SOON_AFTER = 15;
const ROUND = 1000;

function mayBeOnePurchase(one: SlipHints, other: SlipHints): boolean {
  const [litres, others] = [one, other].map(({ rawText = '', amount = 0 }) => litresOf(rawText, amount, false));
  const isOdd = (one.amount ?? 0) % ROUND > 0;
  return one.amount === other.amount && (isOdd || (litres !== 1 && litres === others));
}

/** Also under a number and at a moment of its own. */
function areOwnPayments(one: SlipHints, other: SlipHints): boolean {
  const [minute, otherMinute] = [minuteOf(one), minuteOf(other)];
  // Of one day, a lone time is that of the payment or of its printing.
  const areApart =
    one.date !== other.date ||
    (minute !== undefined &&
      otherMinute !== undefined &&
      Math.abs(minute - otherMinute) > (mayBeOnePurchase(one, other) ? SOON_AFTER : 0));
  const areNumbered = Boolean(one.reference && other.reference) && one.reference !== other.reference;
  const areSure = !one.isAmountGuessed && !other.isAmountGuessed;
  return Boolean(areSure && areDated(one, other) && areNumbered && areApart);
}

/** Figures that prove each other are of one payment. */
function isUnsure(text: string): boolean {
  return parseSlipHintsFromText(text).amountNeedsReview === true;
}

const RECEIPT = 'r[ce]{1,2}(?:ei)?pt|risiti|stakabadhi';
const numbered = (title: string) => String.raw`\b(?:${title})\b\W*(?:(?:no|na|namba|number)\b\W*)?\w{0,4}-?\d{3,}`;
/** "Rcpt No. 22774", "Risiti 7715": a paper has one such number. */
const NUMBERED_RECEIPT = new RegExp(numbered(RECEIPT), 'i');

const headOf = (text: string) => text.trim().split('\n').slice(0, 2).join('\n').toLowerCase();

/** "Fee 1,500" without a day of its own is what the payment above it has cost. */
function isFeeBelow({ date, rawText = '' }: SlipHints, paid = 0): boolean {
  const figures = figuresIn(rawText);
  const isFee = ({ role, amount }: (typeof figures)[number]) => role === 'fee' && amount < MOST_FEE_ON_TOP * paid;
  return !date && figures.length > 0 && figures.every(isFee);
}

/** "Amount received 4,875, net 4,865", above a message that has 4,875; and notes that come to what was paid in. */
function isWorkedOutOf(part: SlipHints, { amount, date, currency, rawText = '' }: SlipHints): boolean {
  // What failed or came back has none.
  const areOthers = Boolean(part.amount && amount) && part.amount !== amount && part.currency === currency;
  const isNamed = figuresIn(rawText).some((figure) => figure.amount === part.amount);
  const isOfDay = !part.date || part.date === date;
  return areOthers && isOfDay && (isNamed || sumOf(figuresIn(part.rawText ?? '')) === amount);
}

/** Parts of one receipt repeat its bank, and another's labels or bank are on another slip. */
function areTwoSlips(one: string, other: string): boolean {
  const [read, next] = [one, other].map(parseSlipHintsFromText);
  if (!read || !next || !isSlipText(one) || !isSlipText(other)) return false;
  // What only writes an amount out stands below its figure.
  if (read.amount === next.amount && figuresIn(other).length === 0) return false;
  if (isFeeBelow(next, read.amount) || isWorkedOutOf(read, next) || isWorkedOutOf(next, read)) return false;
  if (differInAmount(read, next)) return true;
  // "Equivalent 2,600.00 / TZS 6,240,000.00", above the dollars that were sent
  const worth = dollarsWithWorth(`${one}\n${other}`);
  if (worth && [read, next].every(({ amount = 0 }) => worth.includes(amount))) return false;
  // Declined at first, and then paid
  if (read.isFailed !== next.isFailed && read.reference !== next.reference) return true;
  // Two tickets of one booth, or of a truck each, lie beside each other.
  const areOfOthers = read.truckPlate && next.truckPlate && read.truckPlate !== next.truckPlate;
  const isNumbered = Boolean(read.reference && next.reference) && read.reference !== next.reference;
  if (isNumbered && (areOfOthers || headOf(one) === headOf(other))) return true;
  // Of one amount, a till and its card reader may have printed a part each.
  const areOthers = areDated(read, next) && read.amount !== next.amount;
  // Each paper has a day and an amount of its own.
  if (areOthers && !read.isDateGuessed && !next.isDateGuessed && read.date !== next.date) return true;
  const areNumbered = [one, other].every((text) => NUMBERED_RECEIPT.test(text)) && read.reference !== next.reference;
  if (areOthers && (areNumbered || [one, other].every((text) => text.match(TANZANIAN)) || isUnsure(`${one}\n${other}`)))
    return true;
  const [labels, others] = [one, other].map((text) => labelsIn(text.split('\n')).filter(Boolean));
  const shared = labels?.filter((label) => others?.includes(label)) ?? [];
  const isOfOther = Boolean(read.sourceLabel && next.sourceLabel) && read.sourceLabel !== next.sourceLabel;
  return isOfOther || new Set(shared).size >= EQUAL_LABELS;
}

/** More is a statement. */
const MOST_LINES = 60;

function hasSeveralMoments(text: string): boolean {
  return [new RegExp(TIME, 'g'), DAY_IN_LINE].some((moment) => new Set(text.match(moment)).size > 1);
}

/** Where a second payment begins that looks unlike the first; 0 where nothing tells. */
function secondPaymentAt(lines: readonly string[], mayBeEqual = false): number {
  const text = lines.join('\n');
  if (lines.length > MOST_LINES || !hasSeveralMoments(text) || !(mayBeEqual || isUnsure(text))) return 0;
  return Math.max(
    0,
    lines.findIndex((_, at) => {
      const halves = halvesOf(lines, at, '\n');
      // The shorter one is read in no time, and mostly says no payment.
      const shorter = parseSlipHintsFromText(halves[at * 2 < lines.length ? 0 : 1]);
      if (!areDated(shorter, shorter)) return false;
      const [one, other] = halves.map(parseSlipHintsFromText);
      return one && other && areOwnPayments(one, other) && (mayBeEqual || one.amount !== other.amount);
    }),
  );
}

/** How wallets begin to say what they did, or couldn't do. */
const SAYS = String.raw`\b(?:ume(?:tuma|lipa|pokea|toa|weka|nunua)|samahani(?=\W+(?:h[ua]|salio|muamala|ombi|namba|kiasi|akaunti))|sorry(?=\W+(?:you|your|the|this|we|transaction|insufficient|service)\b)|failed(?=[.!] you)|you have (?:successfully )?[a-z]+)\b`;
/** "Muamala No: PP261016.0921.H40871. Umetuma …", "CI261017.1402.K10021 Confirmed. You have sent …" */
const NUMBERED = wrapped`
  \b(?:(?:muamala|txn|trans(?:action)?)\W+(?:(?:no|na|id|namba)\W+)?(?=\S*\d)\S+|[a-z]{2}\d{6}\.\d{4}\.\w+)\W+
  (?:confirmed\W+|imethibitishwa\W+)?${SAYS}
`;
/** "9AB55KKT1P Muamala wa kutuma Tsh410,000 haujafanikiwa" */
const FAILED = String.raw`^\W*(?=[a-z]*\d)[a-z\d]{8,12}\s+(?:muamala|malipo|transaction|payment|transfer|failed|imeshindikana|umeshindwa)\b`;
/** "20/10/2026 10:18", above "Umetuma TSH 400,000": on a wallet's own screen, each has its moment above it. */
const MOMENT_ABOVE = String.raw`^[^\w\n]*(?:${DAY_IN_LINE.source})[^a-z\n]*(?:[ap]m)?\n(?=\W*(?:${OF_MESSAGE.source}|${SAYS}))`;
/** "Jumapili, 18 Okt - 11:07": a phone writes the day above what came on it. */
const EACH_MESSAGE = new RegExp(
  `(?=${[MOMENT_ABOVE, DAY_ABOVE.source, MOMENT_OF_PHONE.source, OF_MESSAGE.source, FAILED, NUMBERED, SAYS, String.raw`^\W*\d{1,2}:\d\d\W*\n${ALERT}`, ALERT].join('|')})`,
  'gim',
);
const OF_WALLET = new RegExp(String.raw`${SAYS}[^.]{0,60}?(?:(?:shs?|tzs|usd)\W{0,2}\d[\d,]{2}|\d[\d,]{3})`, 'i');
const IS_MESSAGE = new RegExp(`${OF_WALLET.source}|${ALERT}`, 'i');

/** "Dear customer, TZS 90,000 has been debited from your account" */
const OF_BANK =
  /(?:\b(?:dear|ndugu)\b[^.\n]{0,40})?(?:tzs|tshs?|usd)\W?[\d,.]+\s+(?:has|have)\s+been\s+(?:debited|credited)\b/i;
/** What nobody writes who orders something */
const TELLS_STATE = /\b(?:salio|bal(?:ance)?|ref(?:erence)?|kumbukumbu|ada|fee|charges?)\b/i;

/**
 * Where a message of a wallet or a bank begins, which somebody has copied; -1 in any other text. "TZS 450,000 debited …
 * to Gurudumu" is read as an order.
 */
export function startOfMessage(text: string): number {
  const start = [OF_MESSAGE, OF_BANK, OF_WALLET].map((message) => text.search(message)).find((place) => place >= 0);
  const { amount, isFailed, amountsFound = [] } = start === undefined ? {} : parseSlipHintsFromText(text.slice(start));
  const isOne = start !== undefined && TELLS_STATE.test(text.slice(start)) && /\d,\d{3}/.test(text);
  return isOne && (amount || isFailed || amountsFound.length > 0) ? start : -1;
}

const IS_MESSAGE_BEGUN = new RegExp(String.raw`^\W*(?:${OF_MESSAGE.source})|${FAILED}`, 'i');

/** What failed is told in words of its own, above the next try. */
function tellsFailure(begun: string): boolean {
  return /\d,\d{3}/.test(begun) && paymentStateIn(begun)?.is === 'failed';
}

/** "Salio lako ni Tsh 712,400" */
function tellsOnlyBalance(text: string): boolean {
  const figures = figuresIn(text);
  return figures.length > 0 && figures.every(({ role }) => role === 'balance');
}

/** Behind its number, or the moment above it: before that, another message may have told a balance. */
const HAS_MONEY = new RegExp(String.raw`(?:${OF_MESSAGE.source}|${MOMENT_OF_PHONE.source})[\s\S]*\d,\d{3}`, 'im');

/** "13:51" alone, below what came then: its first letters may lie beyond the edge of the picture. */
function messagesAboveTimes(text: string): readonly string[] {
  const parts = text.split(/^\W*\d{1,2}:\d\d\W*$/m).filter((part) => /\d,\d{3}/.test(part));
  return parts.every((part) => TELLS_STATE.test(part) && isSlipText(part)) ? parts : [];
}

/** The messages on a screen, each with what stands between it and the one before. */
function messagesIn(text: string): readonly string[] {
  const apart = messagesAboveTimes(text);
  if (apart.length > 1) return apart;
  const messages: string[] = [];
  let begun = '';
  const starts = [...text.matchAll(EACH_MESSAGE)].map(({ index }) => index);
  for (const [at, start] of [0, ...starts].entries()) {
    const next = text.slice(start, starts[at]);
    if (IS_MESSAGE_BEGUN.test(next) && tellsFailure(begun)) {
      messages.push(begun);
      begun = '';
    }
    begun += next;
    const isWhole = IS_MESSAGE.test(begun) || HAS_MONEY.test(begun);
    if (!isWhole && !(at === starts.length && tellsFailure(begun))) continue;
    messages.push(begun);
    begun = '';
  }
  const last = messages.pop();
  return last === undefined ? [] : [...messages, last + begun];
}

/** A screen also says "Umelipa", above its labels: then the amount may stand above that. */
const SENT = new RegExp(
  wrapped`
    \b(?:ume(?:tuma|lipa|pokea|toa)|you have (?:sent|paid|received))\b
    (?:(?!\b(?:namba|number|no|till|ada|makato|tozo|fee|charges?|jumla|total)\b)[^.]){0,60}?
    \d[\d,]{2,}[\s\S]{0,400}\b(?:salio|bal(?:ance)?)\b
  `,
  'i',
);
const MONEY = /(?:\b[a-z\d]?shs?|\btzs)\W?\d[\d,]*(?:\.\d\d)?/gi;

/** What a wallet tells behind the payment ends with its balance or its number. */
const LAST_OF_MESSAGE = /[\s\S]*\b(?:salio|bal(?:ance)?|kumbukumbu|ref(?:erence)?)\b[^\d]*\d[\d,.]*\d/i;
/** In "TID: BP261" and "229.0805.C31982", it is a part of a code. */
const BARE_FIGURE = /(?<![\w/:.-])\d{1,3}(?:[,\s]\d{3})*(?![\d/:-]|\.\d{3})/g;

/**
 * Above a wallet's message stands the end of another one, such as "pata GB 5 kwa Tsh 5,000" or "ujishindie Tsh5,000,000", and
 * below it the beginning of the next.
 */
function withoutOffers(text: string): string {
  const start = Math.max(0, text.search(OF_MESSAGE), text.search(SENT));
  const above = text.slice(0, start);
  const [message = text.slice(start)] = (SENT.test(text) && LAST_OF_MESSAGE.exec(text.slice(start))) || [];
  const below = text.slice(start + message.length);
  return [
    TELLS_STATE.test(above) || paymentStateIn(above) ? above : above.replace(MONEY, ' '),
    message,
    isSlipText(below) || tellsFailure(below) ? below : below.replace(MONEY, ' ').replace(BARE_FIGURE, ' '),
  ].join('');
}

/** Does a phone's screen show several messages about money? Each tells of a payment of its own, with its fee and its balance. */
export const areMessages = (text: string) => messagesIn(withTornWords(text)).length > 1;

const LONG_NUMBER = /(?<![\d,.])\d{6,}(?![\d,.]*\d)/g;

/** A cheque and the slip with which it was paid in are one payment: that slip has the number and the amount of the cheque, too. */
function withoutPaidIn(slips: readonly string[]): readonly string[] {
  const sumsOn = (slip: string) => {
    const { amount, amountsFound = [] } = parseSlipHintsFromText(slip);
    return amount ? [amount] : amountsFound;
  };
  const isPaidInBy = (cheque: string, slip: string) =>
    !OF_CHEQUE.test(slip) &&
    cheque.match(LONG_NUMBER)?.some((number) => slip.match(LONG_NUMBER)?.includes(number)) &&
    sumsOn(cheque).some((sum) => sumsOn(slip).includes(sum));
  return slips.filter((slip) => !OF_CHEQUE.test(slip) || !slips.some((other) => isPaidInBy(slip, other)));
}

/** The texts of the slips that lie on one picture; one text where they can't be told apart for certain. */
export const slipsInText = (printed: string): readonly string[] => withoutPaidIn(textsApart(printed));

function textsApart(printed: string): readonly string[] {
  const listed = slipsOfList(printed);
  if (listed.length > 0) return listed;
  const text = withBillPaid(withoutOffers(withTornWords(printed)));
  const told = messagesIn(text);
  const payments = told.filter((message) => !tellsOnlyBalance(message));
  const messages = payments.length > 0 ? payments : told;
  if (told.length > 1) return messages;
  const papers = text.split(OCR_DOCUMENT_BREAK);
  const [, ...next] = papers;
  // Of three tickets, two together tell no amount.
  if (next.length > 1 && next.every((paper, place) => areTwoSlips(papers[place] ?? '', paper)))
    return papers.flatMap(textsApart);
  const apart = papers.findIndex(
    (_, place) => place > 0 && areTwoSlips(...halvesOf(papers, place, OCR_DOCUMENT_BREAK)),
  );
  if (apart > 0) return halvesOf(papers, apart, OCR_DOCUMENT_BREAK).flatMap(textsApart);
  const lines = text.split(/[\n\f]/);
  const second = secondSlipAt(lines) || secondPaymentAt(lines);
  const halves = halvesOf(lines, second, '\n');
  return second > 0 && halves.every(isSlipText) ? halves.flatMap(textsApart) : [partPaid(text)];
}

/** A picture that starts with its phone's clock is of a screen, and no other paper lies there. */
export const OF_PHONE = /^\s*\d{1,2}:\d\d\b(?!.*\d{4})/;

const lettersOf = (line: string) => line.toLowerCase().replace(/\P{L}+/gu, '');
const SHORTEST_TITLE = 8;
/** "Transaction" alone also begins "Transaction ID". */
const TITLE_OF_WORDS = 12;
const LINES_OF_HEAD = 6;
/** A time, or a number that may be the paper's own */
const OWN_MARK = /(?<![\d,.])\d{1,2}:\d\d(?!\d)|(?<![\d,.])\d{4,}(?![\d,.])/g;

/** Also "FEE T. NATIONAL ROADS TOLLING": beside the upper paper, the end of a line of the other one can be seen. */
function hasTitle(line: string, title: string): boolean {
  const letters = lettersOf(line);
  const isBeside = letters.startsWith(title) || letters.endsWith(title);
  const mostBeside = title.length < TITLE_OF_WORDS ? 0 : title.length / 3;
  return isBeside && letters.length - title.length <= mostBeside;
}

/** Where each paper of a picture begins that has the same title, and below it a number and a moment of its own. A copy has those of the first. */
function titlesIn(text: string): readonly number[] {
  const lines = text.split(/[\n\f]/);
  const title = lettersOf(lines[0] ?? '');
  if (title.length < SHORTEST_TITLE) return [0];
  const seen = new Set<string>();
  return lines.flatMap((line, at) => {
    if (!hasTitle(line, title)) return [];
    const below = lines.slice(at + 1, at + LINES_OF_HEAD);
    const next = below.findIndex((other) => hasTitle(other, title));
    const marks = below.slice(0, next < 0 ? undefined : next).flatMap((each) => each.match(OWN_MARK) ?? []);
    // Those of one day share its year.
    const own = marks.filter((mark) => !seen.has(mark));
    for (const mark of marks) seen.add(mark);
    return at === 0 || own.length > 1 ? lines.slice(0, at).join('\n').length : [];
  });
}

/** Also "Cash sale No. 3071" and "Tiketi Na. 118406": what a shop writes by hand may have a fiscal receipt beside it. */
const EACH_RECEIPT = new RegExp(`${numbered(`${RECEIPT}|cash sale|ticket|tiketi`)}.*`, 'gi');
/** Its seller's name, his place and his tax number stand above the number of a receipt. */
const LINES_ABOVE_NUMBER = 3;

/** The receipts of a text: each has a number, and its moment right below. */
const receiptsIn = (text: string) =>
  [...text.matchAll(EACH_RECEIPT)].flatMap(({ 0: line, index }) => {
    const [, below = '', next = ''] = text.slice(index + line.length).split(/[\n\f]/);
    const [day] = `${line}\n${below}\n${next}`.match(DAY_IN_LINE) ?? [];
    const [time] = TIME.exec(`${line}\n${below}\n${next}`) ?? [];
    const [number] = /\d{3,}/.exec(line) ?? [];
    return day ? { index, number, moment: `${readDay(day)} ${time}` } : [];
  });

type Receipt = ReturnType<typeof receiptsIn>[number];
const areOwnReceipts = (one?: Receipt, other?: Receipt) =>
  one !== undefined && other !== undefined && one.number !== other.number && one.moment !== other.moment;

/** Two slips, or two receipts with a number and a moment each, also where one of them hides the money of the other */
export function arePapersBeside(left: RecognisedText['blocks'], right: RecognisedText['blocks']): boolean {
  const [[one], [other]] = [receiptsIn(linearizeOcrBlocks(left)), receiptsIn(linearizeOcrBlocks(right))];
  return (isPaperBeside(left) && isPaperBeside(right)) || areOwnReceipts(one, other);
}

/** Where a second receipt begins, with a number and a moment of its own; 0 for a single one. */
function secondReceiptAt(text: string): number {
  const [first, ...others] = receiptsIn(text);
  const second = others.find((other) => areOwnReceipts(first, other));
  const above = text.slice(0, second?.index ?? 0).split(/[\n\f]/);
  return above.slice(0, -1 - LINES_ABOVE_NUMBER).join('\n').length;
}

/** Where one paper lies over another, or hides its end: what can be read of each. */
function papersOver(text: string): readonly [string, string] | undefined {
  if (OF_PHONE.test(text) || text.split('\n').length > MOST_LINES) return undefined;
  const second = titlesIn(text)[1] ?? secondReceiptAt(text);
  if (second) return [text.slice(0, second), text.slice(second + 1)];
  // Each for a truck of its own
  const [one, other, another] = text.split(OCR_DOCUMENT_BREAK).filter(onlyTruckIn);
  if (one && other && !another && onlyTruckIn(one) !== onlyTruckIn(other)) return [one, other];
  return partedAtHead(text);
}

/** Of two papers, the one that says all that both together say of the money: the other's name and number are none of its. */
function partPaid(text: string): string {
  const { amount } = parseSlipHintsFromText(text);
  const [part, another] = papersOver(text)?.filter((half) => parseSlipHintsFromText(half).amount === amount) ?? [];
  return part && amount && !another ? part : text;
}

function halvesOf(pieces: readonly string[], place: number, between: string): readonly [string, string] {
  return [pieces.slice(0, place).join(between), pieces.slice(place).join(between)];
}

/** Two papers with an amount each, or two payments of one amount, which may be one: the user looks. */
export function mayHoldAnother(text: string): boolean {
  const slips = text.split(OCR_DOCUMENT_BREAK).filter(isSlipText).map(parseSlipHintsFromText);
  const amounts = new Set(slips.map(({ amount }) => amount));
  const { amount: paid = 0, charges = 0, amountsFound = [] } = amounts.size > 1 ? parseSlipHintsFromText(text) : {};
  // "Remitted 2,900, credited 2,882", in two parts of one advice
  // Banks tell their fee in a message of its own.
  const told = OF_PHONE.test(text) ? [charges] : [];
  const ofWhole = [paid, paid + charges, ...told, ...amountsFound, ...(dollarsWithWorth(text) ?? [])];
  // Also where a part of it leaves its own amount open
  const isOfWhole = ({ amount = 0, amountsFound: found = [amount], rawText = '' }: SlipHints) =>
    [...found, sumOf(figuresIn(rawText))].some((sum) => ofWhole.includes(sum));
  return (amounts.size > 1 && !slips.every(isOfWhole)) || secondPaymentAt(text.split(/[\n\f]/), true) > 0;
}

/** Does a paper lie there whose money can't be read, beside so many others? A bill, and the receipt for its sum, are one purchase. */
export function hidesPaper(text: string, slips = 1): boolean {
  if (slips > 1) return titlesIn(text).length > slips;
  const [one, other] = papersOver(text)?.map(parseSlipHintsFromText) ?? [];
  // A head without a day and a number is that of the paper below it.
  const isPaper = (read?: SlipHints) => Boolean(read?.amount ?? read?.date ?? read?.reference);
  return isPaper(one) && isPaper(other) && one?.amount !== other?.amount;
}

/** By which people know a slip. */
export function factsOfSlip({ amount, currency, date, ...hints }: SlipHints): string {
  const reference = referenceToNote(hints);
  return [amount && formatMoneyWhole(amount, currency), date, reference && `ref ${reference}`]
    .filter(Boolean)
    .join(' · ');
}
