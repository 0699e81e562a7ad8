import type { NamedRecord } from '@/assistant/money/order-frame/recordNames';
import type { CustomerStatementDraft } from '@/assistant/statements/statementDraft';
import type { Fact } from '@/assistant/uploads/told/fact';
import { factsIn } from '@/assistant/uploads/told/factsIn';
import { restMatters } from '@/assistant/uploads/told/restMatters';
import { currenciesIn } from '@/core/money/namedCurrency';
import { wrapped } from '@/core/text/wrapped';
import { businessDay } from '@/core/time/businessTime';
import { normalizeBankAccountListCurrency } from '@/records/treasury/accountCurrency';
import { type MissingPayment, missingPayments, nameOfAccount, SAYS_PAID, withPayments } from './paidByCustomer';
import { namesOthers, paymentsNamed } from './paymentsNamed';

type Draft = CustomerStatementDraft;

/** It was heard, and changes nothing: that is an answer only while the payments are summed up. */
export const unchanged = (draft: Draft) => (draft.asks === 'payments' ? draft : null);

export const OF_ALL = /\b(?:zote|yote|all|both|any)\b/i;
/** "The other one went to operations": those that nobody has named before in the message */
export const OF_OTHERS =
  /\b(?:the )?(?:others?(?: (?:one|two|ones))?|rest|remaining(?: ones?)?|(?:ny|[zlwy])?ingine|(?:zili|ili)(?:yo|zo)?baki\w*)\b/i;
export const CAME_IN =
  /\b(?:(?:i|zi|ya|li)(?:me|li)(?:sha)?(?:ingi|fik|kuj)\w*|(?:i|tu)me(?:sha)?(?:pokea|pata)|came|went|received|reached|landed|arrived|(?:is|are) in(?=\W*$))\b/i;

const COUNTS = ['', '', 'mbili|two', 'tatu|three', 'nne|four', 'tano|five'];
/** "Ya 1,950 iko QIM, hizo mbili HARBO", of three */
const areCounted = (clause: string, { length }: readonly MissingPayment[]) =>
  length > 1 && new RegExp(String.raw`\b(?:hizo|zile|those|these)\s+(?:${COUNTS[length]})\b`, 'i').test(clause);

/** Without them, "QIM" may be whoever issues the invoice. */
const SAYS_ACCOUNT =
  /\b(?:petty|float|akaunti|account|a\/c|benki?|bank|operations?|ops|collections?|dollars?|dola|usd|acc|(?:i|zi|ya)(?:me|li)(?:ingia|fika|kuja)|came|went|received|kwenye|into)\b/i;
/** They say nothing beside the account or the day. */
const ONLY_SAYS_WHERE = new RegExp(
  wrapped`
    \b(?:
      hapana|weka|iwe|ni|ilikuwa|yalikuwa|was|were|ile|hiyo|hayo|hizo|zote|yote|malipo|tarehe|date|payments?|kwenye|
      kwa|into|in|to|the|on|pesa|hela|fedha|money|went|tafadhali|please|ya|za|it|is|they|all|both|mbili|tatu|sio|si|
      na|and
    )\b|[^\p{L}]+
  `,
  'giu',
);

/** Beside an account, a day or a payment that was named */
export const saysNoMore = (rest: string) => !/\d/.test(rest) && rest.replace(ONLY_SAYS_WHERE, '') === '';

type Party = Extract<Fact, { is: 'party' }>;
const accountsOf = ({ named }: Party) => named.account?.records ?? [];
const isIn = (currency: MissingPayment['currency']) => (record: NamedRecord) =>
  normalizeBankAccountListCurrency(record.row) === currency;

/** "Kila moja kwake", "each to its own company" */
const EACH_TO_OWN = /\b(?:kila (?:moja|mmoja|kampuni)|each|respective|(?:its|their) own)\b/i;

/** Of several that are named, each payment went to that of the company that issued its invoice: "dola za HARBO na QIM". */
function accountFor({ currency, company }: MissingPayment, named: readonly NamedRecord[]): NamedRecord | undefined {
  const accounts = new Set(named.filter(isIn(currency)));
  if (accounts.size === 1) return [...accounts][0];
  const [begins] = company.toLowerCase().split(/\s+/);
  const [own, another] = [...accounts].filter(({ names }) => names[0]?.[0] === begins);
  return another ? undefined : own;
}

/** "Za QIM ziende HARBO dollars": the first name tells whose invoices they are. */
const GOES_TO =
  /^\W*(?:(?:kwa|kwenye|katika|ni|to|into|in|(?:i|zi)(?:end|ing|pel|wek|me|li|ko|po)\p{L}*|went|go|goes|came|are|is)\W+)+$|^\s*:\s*$/iu;

function issuedBy(parties: readonly Party[], clause: string, payments: readonly MissingPayment[]) {
  const [whose, where, another] = parties;
  if (!whose || !where || another || !GOES_TO.test(clause.slice(whose.to, where.from))) return null;
  if (SAYS_ACCOUNT.test(clause.slice(whose.from, whose.to))) return null;
  const companies = accountsOf(whose).map(({ names }) => names[0]?.[0]);
  const own = payments.filter(({ company }) => companies.includes(company.toLowerCase().split(/\s+/)[0]));
  return own.length > 0 ? { payments: own, where } : null;
}

/** "Tsh zimeingia operations", "QT-0313 QIM dollars jana": where payments went, and when. Null where the clause tells neither. */
export function placed(
  clause: string,
  draft: Draft,
  known: readonly NamedRecord[],
  spokenOf: readonly MissingPayment[],
  others: readonly MissingPayment[],
  onlyDay?: string,
): Draft | 'unclear' | null {
  const payments = missingPayments(draft);
  const areOthers = (others.length > 0 && OF_OTHERS.test(clause)) || areCounted(clause, others);
  const byName = areOthers ? { payments: others, rest: clause.replace(OF_OTHERS, ' ') } : paymentsNamed(clause, draft);
  const said = byName?.rest ?? clause;
  const told = factsIn(said, known, []);
  const { facts, rest } = told;
  const allParties = facts.filter((fact): fact is Party => fact.is === 'party' && !fact.isDenied);
  const issued = byName ? null : issuedBy(allParties, said, payments);
  const named = byName ?? issued;
  const parties = issued ? [issued.where] : allParties;
  const isAll = saysNoMore(rest);
  const isEachToOwn = parties.length === 0 && EACH_TO_OWN.test(rest);
  const isAccount = isEachToOwn || (parties.length > 0 && (SAYS_ACCOUNT.test(clause) || isAll || named !== null));
  // "Jana tarehe 28" is one day.
  const [day, anotherDay] = new Set(facts.flatMap((fact) => (fact.is === 'day' && !fact.isDenied ? fact.day : [])));
  const hasDay =
    day !== undefined &&
    day <= businessDay() &&
    (draft.asks === 'payments' ||
      named !== null ||
      isAccount ||
      isAll ||
      SAYS_PAID.test(clause) ||
      CAME_IN.test(clause));
  if (!isAccount && !hasDay) return null;
  const [currency, other] = currenciesIn(rest);
  // "Ya shilingi operations", where all that is missing is in dollars.
  const isOfOther = currency && !other && payments.every((each) => each.currency !== currency);
  if (isOfOther && named) return 'unclear';
  if (isOfOther || namesOthers(clause, draft)) return unchanged(draft);
  const isOfGroup = (payment: MissingPayment) => !currency || other !== undefined || payment.currency === currency;
  // "QT-0331 kweli imeingia, nimeiona leo" goes on about that one.
  const goesOn = spokenOf.length > 0 && !currency && !OF_ALL.test(clause);
  const about = named?.payments ?? (goesOn ? spokenOf : payments);
  const meant = about.filter(isOfGroup).map(({ number }) => number);
  const accountOf = (payment: MissingPayment) => accountFor(payment, isEachToOwn ? known : parties.flatMap(accountsOf));
  const reached = payments.filter((payment) => meant.includes(payment.number) && accountOf(payment));
  const sum = payments.reduce((all, { amount }) => all + amount, 0);
  const isOtherFigure = facts.some(
    (fact) =>
      fact.is === 'figure' && ![sum, ...payments.map(({ amount }) => amount)].includes(fact.value) && fact.value > 12,
  );
  if (anotherDay || (isAccount && reached.length === 0) || isOtherFigure || restMatters(told, false)) return 'unclear';
  // "Jana", where some have no day yet, is theirs.
  const isOfDated =
    payments.every(({ paidOn }) => paidOn) && (draft.asks === 'payments' || isAccount || isAll || CAME_IN.test(clause));
  return withPayments(draft, (payment) => {
    if (!meant.includes(payment.number)) return {};
    const account = isAccount ? accountOf(payment)?.row : undefined;
    const isOfDay = named !== null || goesOn || currency !== undefined || isOfDated || !payment.paidOn;
    // "Shilingi iliingia operations jana, dola QIM dollars"
    const paidOn = hasDay ? (isOfDay ? day : undefined) : payment.paidOn ? undefined : onlyDay;
    return { ...(paidOn && { paidOn }), ...(account && { paidInto: nameOfAccount(account) }) };
  });
}
