import { orderIn } from '@/assistant/imports/line-orders/orderInWords';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { loadBanks } from '@/assistant/lists/moneyLists';
import { accountRecords, type NamedRecord } from '@/assistant/money/order-frame/recordNames';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { ONLY } from '@/assistant/reading/amounts-days/onlySoMuch';
import { dayPlacesIn, readReplyDate, withoutDays } from '@/assistant/reading/amounts-days/readReplyDate';
import { withoutDenied } from '@/assistant/reading/left-out/withoutDenied';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import type { CustomerStatementDraft } from '@/assistant/statements/statementDraft';
import { PUTS_IN } from '@/assistant/uploads/line-orders/bookingOrders';
import { staysOwed } from '@/assistant/uploads/line-orders/goAhead';
import { puts } from '@/assistant/uploads/line-orders/sortedLines';
import { paymentPlacesIn } from '@/assistant/uploads/told/paymentSaid';
import { LEAVES } from '@/assistant/uploads/told/putOff';
import { currenciesIn } from '@/core/money/namedCurrency';
import { wrapped } from '@/core/text/wrapped';
import { businessDay } from '@/core/time/businessTime';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import { CAME_IN, OF_ALL, OF_OTHERS, placed, saysNoMore, unchanged } from './moneyPlaced';
import { asksForPayments, type MissingPayment, missingPayments, withPayments } from './paidByCustomer';
import { paidTooMuch } from './paidInAll';
import { amountsOfEach, namesOthers, paymentsNamed } from './paymentsNamed';

type Draft = CustomerStatementDraft;
type Line = Draft['lines'][number];

const EXCEPT = /\b(?:isipokuwa|kasoro|ila|except|but not|bila|without|sio|siyo|not)\b/i;

/** "Weka HL tu", while the payments are summed up, and "only the shilling one has arrived", but not "HL-0347 imeingia 6,750 tu" */
const wantsOnly = (words: string, draft: Draft) =>
  ((draft.asks === 'payments' && puts(words)) || (draft.asks !== 'invoices' && CAME_IN.test(words))) &&
  ONLY.test(words) &&
  !hasQuestionWord(words) &&
  words.split(ENDS).every((clause) => lessCame(clause, draft) === null);

/** "Ambazo wamelipa tu", before it is told where each went */
function chosenIn(words: string): string {
  const only = words.split(ENDS).find((clause) => ONLY.test(clause)) ?? words;
  // "HC-0361, hiyo tu"
  return only.trim().split(/\s+/).length > 2 ? only : words;
}

/** "Ya shilingi tu", where others are in dollars */
function paymentsIn(words: string, draft: Draft): readonly MissingPayment[] | undefined {
  const [currency, another] = currenciesIn(chosenIn(words).replace(/\b(?:dollars?|dola) (?:account|akaunti)\b/gi, ' '));
  const own = missingPayments(draft).filter((payment) => payment.currency === currency);
  return another || own.length === 0 ? undefined : own;
}

/** "Ya dola nimeona, iweke": only what it names is ordered. */
const PUTS_IT = /\b(?:i(?:wek|ingiz|rekod|andik)\w+|ipost\w*|(?:put|book|post|enter|record) (?:it|that(?: one)?))\b/i;

/** "Ya QT iweke dola za QIM" says where it went. */
const putsItOnly = (words: string) => {
  const [verb = ''] = PUTS_IT.exec(words) ?? [];
  return verb !== '' && !WHERE.test(words.slice(words.indexOf(verb)).split(ENDS)[0] ?? '');
};

/** "Weka malipo yote. Za QT ziliingia dola za QIM": whatever is told of some, all are ordered. */
const ordersAll = (words: string, draft: Draft) =>
  words
    .split(ENDS)
    .some((clause) => puts(clause) && OF_ALL.test(clause) && !ONLY.test(clause) && !paymentsNamed(clause, draft));

const onlyPuts = (rest: string) => puts(rest) && saysNoMore(rest.replace(new RegExp(PUTS_IN.source, 'gi'), ' '));

/** "Post za HARBO": payments that an order names, and nothing else. */
export const ordersNamed = (words: string, draft: Draft) => onlyPuts(paymentsNamed(words, draft)?.rest ?? '');

/** "Weka malipo ya HC-0361 tu": the statement without the other payments, which come back once that is booked. */
export function withPaymentsChosen(words: string, draft: Draft): Draft {
  const isOnly = wantsOnly(words, draft) || (putsItOnly(words) && !hasQuestionWord(words));
  const isChoice = (asksForPayments(words, draft) && !ordersAll(words, draft)) || isOnly || ordersNamed(words, draft);
  const named = isChoice
    ? (paymentsNamed(isOnly ? chosenIn(words) : words, draft, isOnly)?.payments ??
      (isOnly ? paymentsIn(words, draft) : undefined))
    : undefined;
  if (!named) return draft;
  const isWanted = ({ number }: MissingPayment) => named.some((each) => each.number === number) !== EXCEPT.test(words);
  const later = draft.lines.filter(({ invoiceNumber, paid }) =>
    missingPayments(draft).some((payment) => paid && payment.number === invoiceNumber && !isWanted(payment)),
  );
  if (later.length === 0) return draft;
  const chosen = withPayments(draft, (payment) => (isWanted(payment) ? {} : { paid: undefined }));
  return { ...chosen, paidLater: [...(draft.paidLater ?? []), ...later] };
}

export function withPaidLater({ paidLater = [], ...draft }: Draft): Draft {
  const lines = draft.lines.map(
    (line) => paidLater.find(({ invoiceNumber }) => invoiceNumber === line.invoiceNumber) ?? line,
  );
  return { ...draft, lines };
}

/** What a line says was sent, where it has no more than that, goes with it. */
function withAmount({ paid, amount, amountUsd }: Line, sent: number): Partial<Line> {
  return {
    paid: sent,
    ...(amount === paid && { amount: sent }),
    ...(amountUsd !== undefined && amountUsd === paid && { amountUsd: sent }),
  };
}

const HAS_NOT_COME = wrapped`
  (?:
    ha(?:wa|i|zi|ya|ja)(?:ja)?\w*(?:lip|tum|ingi|fik|ja|onek)\w*|
    ha(?:ku|m)na(?! (?:shida|tatizo|noma|wasiwasi))|nothing|no money|bounced|rejected|returned|(?:hatu|si)ja(?:i|zi|ya)?(?:on|pat|pokea)\w*|
    (?:don['’]?t|do not|can['’]?t|cannot) see|(?:haven['’]?t|have not|didn['’]?t) (?:seen?|received?|got|get)|
    (?:not|has(?:n't| not)|haven't|isn't) (?:yet |been )*(?:paid|received|in|arrived|come|cleared|reached|landed)
  )
`;
/** "Ya tatu hawajalipa", "QT-0294 haijaingia" */
const NOT_PAID = new RegExp(String.raw`^\D*\b${HAS_NOT_COME}\b\D*$`, 'i');
export const SAYS_NOT_PAID = new RegExp(String.raw`\b${HAS_NOT_COME}\b`, 'i');
/** "Toa kwenye QT-0342", "take it off the second one" */
const TAKES_OFF =
  /\b(?:(?:i|zi)?(?:toe|toa|punguz[ae]|kat[ae])|take|deduct)\b[^,;.]*\b(?:kwenye|katika|kutoka|from|off|on)\b/i;

const owedOn = ({ currency, invoice }: MissingPayment) => (currency === 'USD' ? invoice.unpaidUsd : invoice.unpaidTzs);

/** A lower figure may be a day. */
const MOST_DAYS = 31;

interface Correction {
  readonly number: string;
  /** 0 for what is left out. */
  readonly sent: number;
}

/** "Leave the 150 open on the invoice", "toa kwenye ya pili": what the customer has kept back of a payment, which may be known already. */
function keptBack(clause: string, draft: Draft, spokenOf: readonly MissingPayment[]): Correction | null {
  const isOpen = staysOwed(clause) || /\biache wazi\b/i.test(clause);
  if (!isOpen && !TAKES_OFF.test(clause)) return null;
  const payments = missingPayments(draft);
  const numbers = invoiceNumbersIn(clause);
  const [said] = readNamedAmounts(numbers.reduce((left, number) => left.replace(number, ' '), clause));
  const left = said?.value ?? Math.max(0, paidTooMuch(draft.lines));
  const own = numbers.length > 0 ? (paymentsNamed(clause, draft)?.payments ?? []) : [];
  // "Ibaki kwenye HL-0359", on which nothing is to be booked, says nothing of the others.
  if (numbers.length > 0 && own.length === 0) return null;
  const isKnown = (payment: MissingPayment) =>
    Math.abs(owedOn(payment) - payment.amount - left) < 1 || (!said && owedOn(payment) - payment.amount >= 1);
  const known = payments.filter(isKnown);
  const meant = [own, known, spokenOf, payments].find(({ length }) => length > 0) ?? [];
  // "Ile WHT ibaki kwenye invoice" is so of all from which something was kept back.
  const [only, another] = meant === known && !said ? known.slice(0, 1) : meant;
  if (!only || another) return null;
  const { number, amount } = only;
  if (isKnown(only)) return { number, sent: amount };
  return left > 0 && left < amount ? { number, sent: amount - left } : null;
}

/** "Came short by 25", "wamekata 25", "pungufu kwa 25" */
const IS_SHORT =
  /(?<!\p{L})(?:short|less|minus|pungu\p{L}+|(?:wa|i|zi)me(?:pungu|kat)\p{L}+|(?:wa|i|zi)likat\p{L}+)(?:\s+(?:by|of|kwa|ya|usd|tzs|dola|shilingi|\$))*\s*$/iu;

/** "HL-0347 imeingia 6,750 tu", of 6,800; and what else is said of that payment */
function lessCame(clause: string, draft: Draft): (Correction & { readonly rest: string }) | null {
  const payments = missingPayments(draft);
  const { payments: named, rest: saidOfIt } = paymentsNamed(clause, draft) ?? { payments, rest: clause };
  const [only, another] = named;
  if (!only || another || namesOthers(clause, draft)) return null;
  // "5,000 tu, sio 6,800"
  const rest = withoutDenied(saidOfIt);
  const left = withoutDays(rest);
  const [said, other] = readNamedAmounts(left, only.currency);
  const { value, from, to } = said ?? { value: null, from: 0, to: 0 };
  if (value && !other && value < only.amount / 2 && IS_SHORT.test(left.slice(0, from)))
    return { number: only.number, sent: only.amount - value, rest: rest.replace(left.slice(from, to), ' ') };
  // "HL-0237 wamelipa 5,000 tu", but not "HL-0237: 1,800 bado"
  const isPaid = ONLY.test(rest) || paymentPlacesIn(rest).some(({ is }) => is === 'paid');
  const isOwed = staysOwed(clause) || paymentPlacesIn(rest).some(({ is }) => is === 'owed');
  if (!CAME_IN.test(rest) && (!isPaid || isOwed)) return null;
  if (other || !value || value >= only.amount || value <= MOST_DAYS) return null;
  return { number: only.number, sent: value, rest: rest.replace(left.slice(from, to), ' ') };
}

/** "3,880 na 6,780 zimeingia", of 3,900 and 6,800: what the bank has kept is missing. */
function withAmountsShown(clause: string, draft: Draft): Draft {
  const shown = amountsOfEach(clause, missingPayments(draft)) ?? [];
  return shown.reduce((now, { payment, value }) => corrected(now, { number: payment.number, sent: value }), draft);
}

/** "Imeingia 13,550 tu", of several that come to 13,600: which of them was less has to be asked. */
function lessInAll(clause: string, draft: Draft): Draft | null {
  const payments = missingPayments(draft);
  const [first, ...others] = payments;
  const isOfOne = others.length > 0 && others.every(({ currency }) => currency === first?.currency);
  if (!first || !isOfOne || !CAME_IN.test(clause) || paymentsNamed(clause, draft)) return null;
  const [said, another] = readNamedAmounts(withoutDays(clause), first.currency);
  const most = Math.max(...payments.map(({ amount }) => amount));
  const less = payments.reduce((sum, { amount }) => sum + amount, 0) - (said?.value ?? 0);
  if (another || !said?.value || said.value <= most || less < 1) return null;
  const [line, ...lines] = draft.lines;
  return line ? { ...draft, lines: [{ ...line, paidTooMuch: less }, ...lines.map(withoutSurplus)] } : null;
}

const withoutSurplus = ({ paidTooMuch: _, ...line }: Line): Line => line;

/** "Ile ya pili walilipa 2500 sio 2000", "ya HC-0321 iache": of a single payment, its amount or that it is left out. */
function correctionIn(words: string, draft: Draft): Correction | null {
  const { payments: [only, another] = [], rest = '' } = paymentsNamed(words, draft) ?? {};
  if (!only || another) return null;
  const { number, amount } = only;
  const order = NOT_PAID.test(rest) ? 'ruka' : orderIn(rest);
  if (order === 'ruka') return { number, sent: 0 };
  if (/^\D*\b(?:nusu|half)\b\D*$/i.test(rest)) return { number, sent: amount / 2 };
  const sent = Number(/^jumla ([\d,.]+)$/.exec(order ?? '')?.[1]?.replaceAll(',', ''));
  return sent > 0 ? { number, sent } : null;
}

const corrected = (draft: Draft, { number, sent }: Correction) =>
  withPayments(draft, (payment, line) => {
    if (payment.number !== number || sent === payment.amount) return {};
    return sent > 0 ? withAmount(line, sent) : { paid: undefined };
  });

/** "Hiyo moja nitawauliza, zingine post": where no line of the list stands beside the payments, nobody knows which one waits. */
export function lacksOneLeft(words: string, draft: Draft): boolean {
  const known = draft.lines.flatMap(({ amount, amountUsd, paid, paidInBooks }) => [
    amount,
    amountUsd,
    paid,
    paidInBooks,
  ]);
  const isElsewhere = readNamedAmounts(withoutDays(words)).some(
    ({ value }) => value !== null && value > MOST_DAYS && !known.includes(value),
  );
  return (
    OF_OTHERS.test(words) &&
    (isElsewhere || missingPayments(draft).filter(({ unheard }) => !unheard).length === draft.lines.length)
  );
}

/** "Ile ya 1,700 bado" */
export const NOT_YET = /\b(?:bado(?: kwanza)?|not yet|(?:i|zi)?(?:subiri|ngoj[ae])|waits?|on hold)\W*$/i;
/** "The rest is for January", "zingine ni za mwezi ujao" */
const COMES_LATER =
  /(?<!\p{L})(?:(?:for|in|ni|ya|za|mwezi wa)\s+(?:januari|january|next (?:month|year|week))|(?:mwezi|mwaka|wiki) (?:ujao|ijayo)|baada(?:ye|e)|later|kesho|tomorrow)(?!\p{L})/iu;
/** "Post zote ila ile ya 500" */
const ALL_BUT = new RegExp(String.raw`\b(?:zote|yote|all|everything)\b.*?${EXCEPT.source}(?<left>.+)$`, 'i');

/** "Ile ya tar 30 usiiweke": where something is left out, whatever is said names it, and changes nothing else. */
function withoutLeft(clause: string, draft: Draft): Draft | null {
  const left = ALL_BUT.exec(clause)?.groups?.left;
  const isLeftOut = [LEAVES, SAYS_NOT_PAID, NOT_YET].some((each) => each.test(clause));
  if (left === undefined && !isLeftOut) return null;
  // "Shilingi bado"
  const ofCurrency = paymentsIn(left ?? clause, draft);
  const named = paymentsNamed(left ?? clause, draft, true) ?? (ofCurrency ? { payments: ofCurrency } : null);
  const isOther = named === null && dayPlacesIn(clause).length + invoiceNumbersIn(clause).length > 0;
  const areAll = !named && !isOther && OF_ALL.test(clause) && !EXCEPT.test(clause);
  if (!named && !areAll) return isOther ? unchanged(draft) : null;
  const isLeft = ({ number }: MissingPayment) => areAll || named?.payments.some((each) => each.number === number);
  // It stays their word.
  return withPayments(draft, (payment) => (isLeft(payment) ? { isClaimed: true } : {}));
}

/** They stay their customer's word. */
const withoutPayments = (draft: Draft, payments: readonly MissingPayment[]) =>
  withPayments(draft, ({ number }) => (payments.some((each) => each.number === number) ? { isClaimed: true } : {}));

/** "QT-0331 kweli imeingia" says what the list has. */
const HAS_COME =
  /^\D*\b(?:(?:i|zi|ya|li)me(?:sha)?\w*(?:ingi|fik|onek|lip)\w*|(?:ni|tu)me(?:sha)?(?:i|zi|ya)?on\w+|(?:has|have|was|were|is) (?:indeed )?(?:come|received|in|there|paid)|came in|arrived|received|seen|saw)\b\D*$/i;

const notSeen = (draft: Draft, seen: readonly MissingPayment[], others: readonly MissingPayment[]) =>
  seen.length === 0
    ? others
    : missingPayments(draft).filter(({ number }) => seen.every((each) => each.number !== number));

/** "Andaa list ya invoice hazijalipwa" */
const OF_INVOICES = /\b(?:invoices?|ankara)\b/i;
const ENDS = /[,;.]\s+(?:(?:na|and|but|lakini|ila)\s+)?|\s+(?:but|lakini)\s+(?!not\b)/;
/** "HC-0190 tarehe 12 na QT-0354 tarehe 18", but not "tarehe 12 na 13" */
const JOINED = /\s+(?:na|and)\s+/i;
/** "HC-0360 came short, 1,450": so much came. */
const CAME_SHORT = /(?<=(?<!\p{L})(?:came (?:in )?short|was short|imepungua|ilipungua|pungufu)),\s+(?=\D{0,6}\d)/giu;
/** "Subiri, QT-0378 walilipa …" */
const BEGINS = /^\W*(?:(?:subiri|ngoja|wait|hold on|hapana|no|basi|sawa|ok|samahani|sorry)\b[\s,]+)+(?=\S)/i;

/** "Ya 1,700, HARBO dollars": what only names a payment belongs to the next clause. */
function withNamesAhead(clauses: readonly string[], draft: Draft): readonly string[] {
  const whole: string[] = [];
  let ahead = '';
  for (const [at, clause] of clauses.entries()) {
    const next = clauses[at + 1];
    const named = next === undefined || paymentsNamed(next, draft) ? null : paymentsNamed(clause, draft);
    const isName = named !== null && saysNoMore(named.rest);
    if (!isName) whole.push(ahead + clause);
    ahead = isName ? `${ahead}${clause} ` : '';
  }
  return whole;
}

/** "Tarehe 23 siyo 22" */
const NOT_OF_DAY =
  /(?<=\b(?:tarehe|tar|date) \d{1,2}),? (?:siyo|sio|si|not)(?: (?:tarehe|tar|date))? \d{1,2}(?!\d|[.,/]\d)/gi;
/** "HARBO dollars isipokuwa ya 3,700": that one is left. */
const BUT = /,?\s+(?:isipokuwa|kasoro|ila|except(?: for)?|but not|bila)\s+(?=\S)/i;

/** "1,950 QIM zingine HARBO" */
const BEFORE_OTHERS = /\s+(?=(?:(?:na|and)\s+)?(?:(?:ny|[zl])ingine|zilizobaki|the (?:others?|rest))(?!\p{L}))/iu;

function apartFromOthers(clause: string, draft: Draft): readonly string[] {
  const [named = '', others] = clause.split(BEFORE_OTHERS);
  return others !== undefined && paymentsNamed(named, draft) !== null
    ? [named, clause.slice(named.length).trim()]
    : [clause];
}

function apartFromLeft(clause: string, draft: Draft): readonly string[] {
  const [said = '', left] = clause.split(BUT);
  const isApart = left !== undefined && WHERE.test(said) && paymentsNamed(left, draft, true) !== null;
  return isApart ? [said, LEAVES.test(left) ? left : `${left} iache`] : [clause];
}

function clausesOf(words: string, draft: Draft): readonly string[] {
  return withNamesAhead(
    words
      .replace(/\b(?:this morning|leo asubuhi|asubuhi hii)\b/gi, 'leo')
      .replace(NOT_OF_DAY, '')
      .split(ENDS),
    draft,
  )
    .flatMap((clause) => apartFromOthers(clause, draft))
    .flatMap((clause) => apartFromLeft(clause, draft))
    .flatMap((clause) => {
      const parts = clause.split(JOINED);
      const tellsMore = (part: string) =>
        WHERE.test(part) || dayPlacesIn(part).length > 0 || readNamedAmounts(part).length > 0;
      return parts.length > 1 && parts.every((part) => paymentsNamed(part, draft) && tellsMore(part)) ? parts : clause;
    });
}

export interface PaymentsTold {
  readonly draft: Draft;
  /** The clause that speaks of a payment, and that nobody has understood: then nothing is changed. */
  readonly unheard?: string;
}

/** "Mwambie walipe HARBO dollars", "nitaangalia kesho": what shall be hasn't come. */
export const IS_TO_COME =
  /(?<!\p{L})(?:(?:ni|tu|wa|a|i|zi|ya)ta(?!ngu)\p{L}{3,}|(?:wa|a)(?:lip|tum|ingiz|wek)\p{L}?e|m?w?a?ambi\p{L}+|kesho|tomorrow|will|should|must|let|tell|ask|lazima|inabidi|ikiingia|zikiingia|if|when|once)(?!\p{L})/iu;

/** "The balance", "iliyobaki", "the other 500" */
const OF_REST = /(?<!\p{L})(?:the (?:rest|balance|remainder|other)|(?:ili)?(?:yo)?baki|salio|nyingine)(?!\p{L})/iu;

/** "Only 1,200 came in, they'll pay the other 500 in January": what a customer still owes of a payment is no other payment. */
function tellsWhatIsOwed(clause: string, draft: Draft, short: Correction | null): boolean {
  const payment = missingPayments(draft).find(({ number }) => number === short?.number);
  if (!short || !payment || short.sent === 0 || short.sent >= payment.amount || invoiceNumbersIn(clause).length > 0)
    return false;
  const [said] = readNamedAmounts(withoutDays(clause), payment.currency);
  return said ? said.value === payment.amount - short.sent : OF_REST.test(clause) && IS_TO_COME.test(clause);
}

const firstWord = (name = '') => name.toLowerCase().split(/\s+/)[0] ?? '';

/** "QT-0285 iache, ya QIM nitaiangalia kwenye statement": of the same company as what was left out, it is that payment. */
function isOfLeft(said: string, draft: Draft, open: Draft, known: readonly NamedRecord[]): boolean {
  const kept = missingPayments(open).map(({ number }) => number);
  const left = missingPayments(draft).filter(({ number }) => !kept.includes(number));
  const words = said.toLowerCase().match(/\p{L}+/gu) ?? [];
  const companies = words.filter((word) => known.some(({ names }) => names[0]?.[0] === word));
  return companies.every((word) => left.some(({ company }) => firstWord(company) === word));
}

/**
 * What a message changes of the payments that are summed up, clause by clause: "tsh zimeingia operations, hiyo dola HARBO dollars".
 * Null where it speaks of none. `others` are those that "the other one" means, where the message has named none before.
 */
export async function paymentsTold(
  words: string,
  draft: Draft,
  token: string,
  others: readonly MissingPayment[] = [],
): Promise<PaymentsTold | null> {
  if (words === '') return null;
  const known = accountRecords(await loadBanks(token));
  let told: Draft | null = null;
  let spokenOf: readonly MissingPayment[] = [];
  const seen: MissingPayment[] = [];
  let hasLeft = false;
  let short: Correction | null = null;
  const [onlyDay, anotherDay] = new Set(dayPlacesIn(words).map(({ day }) => day));
  const day = anotherDay || !onlyDay || onlyDay > businessDay() ? undefined : onlyDay;
  for (const said of clausesOf(words.replace(BEGINS, '').replace(CAME_SHORT, ' '), draft)) {
    const open: Draft = withAmountsShown(said, told ?? draft);
    if (hasQuestionWord(said) || (hasLeft && IS_TO_COME.test(said) && isOfLeft(said, draft, open, known))) continue;
    if (tellsWhatIsOwed(said, draft, short)) continue;
    // "Ya pili" is so as the list was shown.
    const less = lessCame(said, draft);
    const correction = less ?? keptBack(said, draft, spokenOf) ?? correctionIn(said, draft);
    short = correction ?? short;
    const { payments: named, rest } = paymentsNamed(said, draft) ?? { payments: [], rest: said };
    const isKnown = named.length > 0 && (HAS_COME.test(rest) || readAnswer(rest) === 'yes' || onlyPuts(rest));
    const place = (clause: string, at: Draft, of = spokenOf) =>
      placed(clause, at, known, of, notSeen(at, seen, others), day);
    const now = correction && corrected(open, correction);
    const later =
      OF_OTHERS.test(said) && COMES_LATER.test(said) && named.length === 0 ? notSeen(open, seen, others) : [];
    const put = later.length > 0 && seen.length > 0 ? withoutPayments(open, later) : null;
    const heard =
      put ??
      (less && now
        ? (place(less.rest, now, named) ?? now)
        : (now ?? withoutLeft(said, open) ?? lessInAll(said, open) ?? place(said, open)));
    const changed = heard ?? (isKnown ? open : null);
    // What hasn't come is booked only once it is clear which that is. "Ya pili iache, hela haijaja" has said so.
    const isHeldBack =
      !changed &&
      !hasLeft &&
      draft.asks === 'payments' &&
      (SAYS_NOT_PAID.test(said) || NOT_YET.test(said)) &&
      !OF_INVOICES.test(said);
    if (changed === 'unclear' || isHeldBack || (!changed && (named.length > 0 || staysOwed(said))))
      return { draft, unheard: said };
    hasLeft ||= changed !== null && [LEAVES, SAYS_NOT_PAID, NOT_YET].some((each) => each.test(said));
    spokenOf = named.length > 0 ? named : spokenOf;
    seen.push(...named);
    told = changed ?? told;
  }
  const isSpokenOf = ({ number }: MissingPayment) => seen.some((each) => each.number === number);
  return told && { draft: withPayments(told, (payment) => (isSpokenOf(payment) ? { unheard: undefined } : {})) };
}

/** "Tarehe ni 14 okt, nimeona bank", while the payments are summed up. */
export function saysDay(words: string, { asks }: Draft): boolean {
  return asks === 'payments' && readReplyDate(words) !== null && readNamedAmounts(words).length === 0;
}

const WHERE = /\b(?:petty|float|akaunti|account|a\/c|benki?|bank|operations|collections|dollars?|dola)\b/i;

/** "Ziko petty cash dar", while the payments are summed up; "yote imeingia HARBO dollars", while they wait for missing invoices. */
export function saysWhere(words: string, draft: Draft): boolean {
  const isOfAll = draft.asks === undefined && CAME_IN.test(words) && readNamedAmounts(words).length === 0;
  return WHERE.test(words) && (draft.asks === 'payments' || (isOfAll && missingPayments(draft).length > 0));
}
