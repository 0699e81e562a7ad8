import { currenciesIn } from '@/core/money/namedCurrency';
import { wrapped } from '@/core/text/wrapped';
import { businessDay } from '@/core/time/businessTime';
import { normalizeInvoiceNumberKey } from '@/records/invoices/invoiceNumberMatch';
import { invoiceNumbersIn } from '@/records/invoices/invoiceReferences';
import { normalizeBankAccountListCurrency } from '@/records/treasury/accountCurrency';

import { orderIn } from '../imports/lineOrder';
import { hasQuestionWord } from '../language/questionTests';
import { loadBanks } from '../lists/moneyLists';
import { accountRecords, type NamedRecord } from '../money/order-frame/recordNames';
import { readNamedAmounts } from '../reading/namedAmounts';
import { dayPlacesIn, readReplyDate } from '../reading/readReplyDate';
import { staysOwed } from '../uploads/goAhead';
import { linesNamedIn } from '../uploads/spokenLine';
import type { Fact } from '../uploads/told/fact';
import { factsIn } from '../uploads/told/factsIn';
import { restMatters } from '../uploads/told/restMatters';
import { asksForPayments, type MissingPayment, missingPayments, nameOfAccount, withPayments } from './paidByCustomer';
import { paidTooMuch } from './paidInAll';
import type { CustomerStatementDraft } from './statementDraft';

type Draft = CustomerStatementDraft;
type Line = Draft['lines'][number];

interface NamedPayments {
  readonly payments: readonly MissingPayment[];
  /** What else is said. */
  readonly rest: string;
}

/** "0375" for HC-0375, where that is paid */
const withWholeNumbers = (words: string, payments: readonly MissingPayment[]) =>
  words.replace(/(?<![\w,.-])\d{4}(?![\w,.-]\w)/g, (digits) => {
    const [only, another] = payments.filter(({ number }) => number.endsWith(digits));
    return only && !another ? only.number : digits;
  });

/** The payments that a reply names by invoice, truck or amount: "hiyo 3,400 usd". */
export function paymentsNamed(typed: string, draft: Draft): NamedPayments | null {
  const payments = missingPayments(draft);
  const words = withWholeNumbers(typed, payments);
  const numbers = invoiceNumbersIn(words);
  const keys = numbers.map(normalizeInvoiceNumberKey);
  const byNumber = payments.filter(({ number }) => keys.includes(normalizeInvoiceNumberKey(number)));
  const rest = numbers.reduce((left, number) => left.replace(number, ' '), words);
  if (byNumber.length > 0 || numbers.length > 0) return byNumber.length > 0 ? { payments: byNumber, rest } : null;
  const lines = payments.map(({ amount, invoice }, at) => ({
    ...{ line: at + 1, words: '', amount, truck: invoice.truck ?? '', day: '' },
  }));
  const [named] = linesNamedIn(words, lines).filter(({ isPointed }) => isPointed);
  return named ? { payments: named.lines.flatMap((line) => payments[line - 1] ?? []), rest: named.rest } : null;
}

const EXCEPT = /\b(?:isipokuwa|kasoro|ila|except|but not|bila|without|sio|siyo|not)\b/i;

/** "Weka malipo ya HC-0361 tu": the statement without the other payments. */
export function withPaymentsChosen(words: string, draft: Draft): Draft {
  const named = asksForPayments(words, draft) ? paymentsNamed(words, draft)?.payments : undefined;
  if (!named) return draft;
  const isWanted = ({ number }: MissingPayment) => named.some((each) => each.number === number) !== EXCEPT.test(words);
  return withPayments(draft, (payment) => (isWanted(payment) ? {} : { paid: undefined }));
}

/** What a line says was sent, where it has no more than that, goes with it. */
function withAmount({ paid, amount, amountUsd }: Line, sent: number): Partial<Line> {
  return {
    paid: sent,
    ...(amount === paid && { amount: sent }),
    ...(amountUsd !== undefined && amountUsd === paid && { amountUsd: sent }),
  };
}

/** "Ya tatu hawajalipa", "QT-0294 haijaingia" */
const NOT_PAID =
  /^\D*\b(?:ha(?:wa|i|zi|ya|ja)(?:ja)?\w*(?:lip|tum|ingi|fik)\w*|(?:not|hasn't|haven't|isn't) (?:yet |been )*(?:paid|received|in))\b\D*$/i;
/** "Toa kwenye QT-0342", "take it off the second one" */
const TAKES_OFF =
  /\b(?:(?:i|zi)?(?:toe|toa|punguz[ae]|kat[ae])|take|deduct)\b[^,;.]*\b(?:kwenye|katika|kutoka|from|off|on)\b/i;

const owedOn = ({ currency, invoice }: MissingPayment) => (currency === 'USD' ? invoice.unpaidUsd : invoice.unpaidTzs);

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

/** Without them, "QIM" may be whoever issues the invoice. */
const SAYS_ACCOUNT =
  /\b(?:petty|float|akaunti|account|a\/c|benki?|bank|operations?|ops|collections?|dollars?|dola|(?:i|zi|ya)(?:me|li)(?:ingia|fika|kuja)|came|went|received|kwenye|into)\b/i;
/** They say nothing beside the account or the day. */
const ONLY_SAYS_WHERE = new RegExp(
  wrapped`
    \b(?:
      hapana|weka|iwe|ni|ilikuwa|yalikuwa|was|were|ile|hiyo|hayo|hizo|zote|yote|malipo|tarehe|date|payments?|kwenye|
      kwa|into|in|to|the|on|pesa|hela|fedha|money|went|tafadhali|please|ya|za|it|is|they|all|both|mbili|tatu|sio|si
    )\b|[^\p{L}]+
  `,
  'giu',
);

type Party = Extract<Fact, { is: 'party' }>;
const accountsOf = ({ named }: Party) => named.account?.records ?? [];
const isIn = (currency: MissingPayment['currency']) => (record: NamedRecord) =>
  normalizeBankAccountListCurrency(record.row) === currency;

/** "Tsh zimeingia operations", "QT-0313 QIM dollars jana": where payments went, and when. Null where the clause tells neither. */
function placed(clause: string, draft: Draft, known: readonly NamedRecord[]): Draft | 'unclear' | null {
  const named = paymentsNamed(clause, draft);
  const told = factsIn(named?.rest ?? clause, known, []);
  const { facts, rest } = told;
  const parties = facts.filter((fact): fact is Party => fact.is === 'party' && !fact.isDenied);
  const isAccount =
    parties.length > 0 && (SAYS_ACCOUNT.test(clause) || rest.replace(ONLY_SAYS_WHERE, '') === '' || named !== null);
  const [day, another] = facts.flatMap((fact) => (fact.is === 'day' && !fact.isDenied ? fact.day : []));
  const hasDay =
    day !== undefined && !another && day <= businessDay() && (draft.asks === 'payments' || named !== null || isAccount);
  if (!isAccount && !hasDay) return null;
  const payments = missingPayments(draft);
  const [currency, other] = currenciesIn(rest);
  const isOfGroup = (payment: MissingPayment) => !currency || other !== undefined || payment.currency === currency;
  const meant = (named?.payments ?? payments).filter(isOfGroup).map(({ number }) => number);
  const accountOf = (payment: MissingPayment) => {
    const [only, second] = parties.flatMap(accountsOf).filter(isIn(payment.currency));
    return second ? undefined : only;
  };
  const reached = payments.filter((payment) => meant.includes(payment.number) && accountOf(payment));
  const sum = payments.reduce((all, { amount }) => all + amount, 0);
  const isOtherFigure = facts.some(
    (fact) =>
      fact.is === 'figure' && ![sum, ...payments.map(({ amount }) => amount)].includes(fact.value) && fact.value > 12,
  );
  if ((isAccount && reached.length === 0) || isOtherFigure || restMatters(told, false)) return 'unclear';
  // "Jana", where some have no day yet, is theirs.
  const areAllDated = payments.every(({ paidOn }) => paidOn);
  return withPayments(draft, (payment) => {
    if (!meant.includes(payment.number)) return {};
    const account = isAccount ? accountOf(payment)?.row : undefined;
    const isOfDay = named !== null || currency !== undefined || areAllDated || !payment.paidOn;
    return { ...(hasDay && isOfDay && { paidOn: day }), ...(account && { paidInto: nameOfAccount(account) }) };
  });
}

const ENDS = /[,;.]\s+(?:(?:na|and)\s+)?/;
/** "HC-0190 tarehe 12 na QT-0354 tarehe 18", but not "tarehe 12 na 13" */
const JOINED = /\s+(?:na|and)\s+/i;
/** "Subiri, QT-0378 walilipa …" */
const BEGINS = /^\W*(?:(?:subiri|ngoja|wait|hold on|hapana|no|basi|sawa|ok|samahani|sorry)\b[\s,]+)+(?=\S)/i;

function clausesOf(words: string, draft: Draft): readonly string[] {
  return words
    .replace(/\b(?:this morning|leo asubuhi|asubuhi hii)\b/gi, 'leo')
    .split(ENDS)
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

/**
 * What a message changes of the payments that are summed up, clause by clause: "tsh zimeingia operations, hiyo dola HARBO dollars".
 * Null where it speaks of none.
 */
export async function paymentsTold(words: string, draft: Draft, token: string): Promise<PaymentsTold | null> {
  if (words === '') return null;
  const known = accountRecords(await loadBanks(token));
  let told: Draft | null = null;
  let spokenOf: readonly MissingPayment[] = [];
  for (const said of clausesOf(words.replace(BEGINS, ''), draft)) {
    const open: Draft = told ?? draft;
    if (hasQuestionWord(said)) continue;
    // "Ya pili" is so as the list was shown.
    const correction = keptBack(said, draft, spokenOf) ?? correctionIn(said, draft);
    const changed = correction ? corrected(open, correction) : placed(said, open, known);
    const named = paymentsNamed(said, draft)?.payments ?? [];
    if (changed === 'unclear' || (!changed && named.length > 0) || (!changed && staysOwed(said)))
      return { draft, unheard: said };
    spokenOf = named.length > 0 ? named : spokenOf;
    told = changed ?? told;
  }
  return told && { draft: told };
}

/** "Tarehe ni 14 okt, nimeona bank", while the payments are summed up. */
export function saysDay(words: string, { asks }: Draft): boolean {
  return asks === 'payments' && readReplyDate(words) !== null && readNamedAmounts(words).length === 0;
}

const WHERE = /\b(?:petty|float|akaunti|account|a\/c|benki?|bank|operations|collections|dollars?|dola)\b/i;

/** "Ziko petty cash dar", while the payments are summed up. */
export function saysWhere(words: string, { asks }: Draft): boolean {
  return asks === 'payments' && WHERE.test(words);
}
