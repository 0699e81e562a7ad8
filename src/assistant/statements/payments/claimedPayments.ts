import { hasQuestionWord } from '@/assistant/language/questionTests';
import { loadBanks } from '@/assistant/lists/moneyLists';
import { accountRecords } from '@/assistant/money/order-frame/recordNames';
import { tellsOwnPayment } from '@/assistant/statements/meantForOthers';
import { type CustomerStatementDraft, numbersThatAre } from '@/assistant/statements/statementDraft';
import { isWordOf } from '@/assistant/uploads/line-orders/bookingOrders';
import { factsIn } from '@/assistant/uploads/told/factsIn';
import { LEAVES } from '@/assistant/uploads/told/putOff';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { currenciesIn } from '@/core/money/namedCurrency';
import { wrapped } from '@/core/text/wrapped';
import { titleLineOf } from '@/records/documents/payment-proof/paperTitle';
import { normalizeInvoiceNumberKey } from '@/records/invoices/numbers/invoiceNumberMatch';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import { CAME_IN, OF_ALL, OF_OTHERS, saysNoMore } from './moneyPlaced';
import { claimedPayments, missingPayments, PAYS, paymentsLacking, SAYS_PAID } from './paidByCustomer';
import { namesOthers, paymentsNamed } from './paymentsNamed';
import { IS_TO_COME, NOT_YET, type PaymentsTold, paymentsTold, SAYS_NOT_PAID, saysWhere } from './paymentsTold';

type Draft = CustomerStatementDraft;

/** "Wanasema wamelipa baadhi", "they say …": whose word that is */
const THEY_SAY =
  /\b(?:wana(?:sema|dai|andika)\w*|wame(?:sema|andika|dai)\w*|they (?:say|claim|wrote)|according to|eti)\b/i;
/** "Nimeziona benki", "I see both in HARBO dollars" */
const SEEN = new RegExp(
  wrapped`
    \b(?:
      (?:ni|tu)me(?:sha)?(?:i|zi|ya)?(?:on|hakikish|angali|thibitish|poke|pat)\w*|(?:i|we)(?: can| have|'ve)? (?:see|saw|seen|checked|got)|
      (?:(?:i|zi|ya)(?:ko|po)|(?:is|are|it's|they're) (?:in|on))\b[^?]*\b
      (?:petty|float|akaunti|accounts?|benki?|bank|operations?|ops|collections?|dollars?|dola|usd|tzs)
    )\b
  `,
  'i',
);
/** "They just paid", "wamemalizia", but not "wametuma list yao" */
const HAVE_PAID =
  /\b(?:they|he|she|has|have|was|were|been|just|also)\s+(?:paid|cleared|settled|wired|transferred)\b|\b(?:wa|a|i|zi)me(?:sha)?(?:mali[zk]|tuma (?:hela|pesa|fedha|malipo))\w*/i;
/** "The shilling one", "za dola", but not "akaunti ya dola" */
const OF_CURRENCY =
  /(?<!\b(?:akaunti|account|benki|bank) )\b(?:[yz]a|ile|zile|hiyo|hizo|the)\s+(?:dola|dollar|usd|shilingi|shilling|tsh|tzs)\b/i;
const CLAUSES = /[,;.]\s+(?:(?:na|and)\s+)?/;

const isDenied = (clause: string) => [SAYS_NOT_PAID, LEAVES, NOT_YET].some((each) => each.test(clause));

/** Does a user say himself that money of a customer came, or order it to be booked? */
function saysMoneyCame(words: string): boolean {
  if (hasQuestionWord(words) || words.includes('?')) return false;
  return words.split(CLAUSES).some((clause) => {
    if (isDenied(clause)) return false;
    return (
      SEEN.test(clause) ||
      PAYS.test(clause) ||
      (!THEY_SAY.test(clause) && [SAYS_PAID, HAVE_PAID, CAME_IN].some((each) => each.test(clause)))
    );
  });
}

/** Of which payments a message speaks that says money came: where it names none, or only what hasn't come, of all. */
function spokenOf(words: string, draft: Draft): readonly string[] | 'all' {
  const claimed = claimedPayments(draft);
  const lines = draft.lines.flatMap(({ isClaimed, ...line }) => (isClaimed ? line : []));
  const open = { ...draft, lines };
  if (namesOthers(words, open)) return [];
  const clauses = words.split(CLAUSES).map((clause) => {
    const [currency] = currenciesIn(OF_CURRENCY.exec(clause)?.[0] ?? '');
    const ofCurrency = claimed.filter((each) => each.currency === currency);
    return { clause, named: paymentsNamed(clause, open)?.payments ?? ofCurrency };
  });
  const areOthers = clauses.some(({ clause }) => OF_OTHERS.test(clause) && !isDenied(clause));
  const isAnySeen = clauses.some(({ clause, named }) => named.length > 0 && !isDenied(clause));
  const numbers = new Set(clauses.flatMap(({ named }) => named.map(({ number }) => number)));
  // Whoever calls all of them seen means those, too, whose invoice isn't found yet.
  return isAnySeen && !areOthers && numbers.size < claimed.length ? [...numbers] : 'all';
}

/** What only their list called paid waits to be booked once its user says of it that the money came. */
function moneySeen(words: string, draft: Draft): PaymentsTold | null {
  if (!saysMoneyCame(words)) return null;
  const meant = spokenOf(words, draft);
  if (meant.length === 0) return null;
  const lines = draft.lines.map((line) =>
    meant === 'all' || meant.includes(line.invoiceNumber) ? { ...line, isClaimed: undefined } : line,
  );
  const areInvoicesLeft = numbersThatAre(draft, 'not_posted').length > 0 && draft.asks === 'invoices';
  const asks = areInvoicesLeft ? 'invoices' : 'payments';
  return { draft: { ...draft, lines, asks, awaitingConfirmation: false } };
}

const OF_LIST =
  /^(?:invoices?|ankara|list|orodha|statement|taarifa|za|ya|wa|of|from|hii|this|ni|post|weka|ingiza|rekodi|book|record|save)$/;

/** "Invoices za Karanga", beside their list, and "post" */
export function namesList(text: string, { customerLabel }: Draft): boolean {
  const isOfCustomer = isWordOf(customerLabel);
  return (text.toLowerCase().match(/[\p{L}\d']+/gu) ?? []).every((word) => isOfCustomer(word) || OF_LIST.test(word));
}

const JOINS = /^(?:ya|za|wa|ni|hii|hiyo|ndio|of|from|the|this|is)$/;
const LONGEST_TITLE = 2;

/** "Payment voucher ya Umoja Relief", below theirs, only says which paper it is. */
export function namesPaper(text: string, { customerLabel }: Draft): boolean {
  const isOfCustomer = isWordOf(customerLabel);
  const words = text.toLowerCase().match(/[\p{L}\d']+/gu) ?? [];
  const title = words.filter((word) => !isOfCustomer(word) && !JOINS.test(word));
  const isTitle = title.length === LONGEST_TITLE && titleLineOf(title.join(' ')) !== undefined;
  return isTitle && words.length > title.length;
}

const MOST_BESIDE_NAME = 4;

/** "Malipo ya Jengo Cement", right behind that list: it names whose it is, and changes nothing. */
export function onlyNamesCustomer(words: string, { customerLabel }: Draft): boolean {
  const isOfCustomer = isWordOf(customerLabel);
  const said = words.toLowerCase().match(/[\p{L}\d']+/gu) ?? [];
  const others = said.filter((word) => !isOfCustomer(word));
  const isOther = hasQuestionWord(words) || /\d/.test(words) || isDenied(words);
  return others.length < said.length && others.length <= MOST_BESIDE_NAME && !isOther;
}

/** "Nimeangalia, hakuna kitu HARBO dollars", "haijaingia hata moja": it names none, and says that money hasn't come. */
export function noneCame(words: string, draft: Draft): boolean {
  const clauses = words.split(CLAUSES);
  const denied = clauses.filter((clause) => SAYS_NOT_PAID.test(clause));
  // "Mbili za kwanza HARBO dollars, ya mwisho sijaiona"
  if (
    clauses.some(
      (clause) => !denied.includes(clause) && saysWhere(clause, { ...draft, asks: 'payments' }) && !SEEN.test(clause),
    )
  )
    return false;
  const lines = draft.lines.map((line) => ({ ...line, isClaimed: undefined }));
  const isNamed = (clause: string) => paymentsNamed(clause, { ...draft, lines }, true) !== null;
  const namesCurrency = (clause: string) => currenciesIn(clause.replace(/\b(?:dola|dollars?)\W*$/i, '')).length > 0;
  return (
    paymentsLacking(draft).length > 0 &&
    denied.length > 0 &&
    !hasQuestionWord(words) &&
    !clauses.some(isNamed) &&
    !denied.some(namesCurrency) &&
    !OF_OTHERS.test(words)
  );
}

/** Of a list that calls nothing paid, its user may say so. */
function withAllClaimed(words: string, draft: Draft): Draft['lines'] {
  const isOfAll =
    paymentsLacking(draft).length === 0 && [SAYS_PAID, HAVE_PAID, CAME_IN].some((each) => each.test(words));
  return isOfAll && draft.lines.every(({ paid, paidInBooks }) => !paid && !paidInBooks)
    ? draft.lines.map((line) => ({ ...line, paid: line.amountUsd ?? line.amount, isClaimed: true as const }))
    : draft.lines;
}

/**
 * "QT ziende QIM dollars, HC HARBO dollars": whoever says where money went, or how much of it came, has seen it. What he doesn't
 * speak of stays their word.
 */
export async function withMoneyPlaced(words: string, draft: Draft, token: string): Promise<PaymentsTold | null> {
  if (
    hasQuestionWord(words) ||
    tellsOwnPayment(words) ||
    IS_TO_COME.test(words) ||
    namesList(words, draft) ||
    noneCame(words, draft)
  )
    return null;
  const open = { ...draft, lines: withAllClaimed(words, draft) };
  const claimed = claimedPayments(open);
  const areSome = missingPayments(open).length > 0;
  const ofClaimed = { ...open, lines: open.lines.flatMap(({ isClaimed, ...line }) => (isClaimed ? line : [])) };
  const areMeant = OF_OTHERS.test(words) || OF_ALL.test(words) || paymentsNamed(words, ofClaimed) !== null;
  // What is summed up is changed first.
  if (claimed.length === 0 || (areSome && !areMeant)) return null;
  const lines = open.lines.map((line) =>
    line.isClaimed ? { ...line, isClaimed: undefined, paidInto: undefined } : line,
  );
  const told = await paymentsTold(words, { ...open, lines }, token, areSome ? claimed : []);
  if (!told) return moneySeen(words, draft);
  if (told.unheard !== undefined) {
    const { facts, rest } = factsIn(told.unheard, accountRecords(await loadBanks(token)), []);
    const saysOnlyWhere = saysNoMore(rest) && facts.every(({ is }) => is === 'party' || is === 'day');
    const isOfThem = saysOnlyWhere || saysMoneyCame(told.unheard) || paymentsNamed(told.unheard, ofClaimed) !== null;
    return isOfThem ? { draft, unheard: told.unheard } : null;
  }
  const heard = told.draft.lines.map((line, at) => {
    const before = open.lines[at] ?? line;
    const isSpokenOf = line.paid && (line.paidInto || line.paid !== before.paid || line.paidOn !== before.paidOn);
    if (before.isClaimed && !isSpokenOf) return draft.lines[at] ?? line;
    return { ...line, paidInto: line.paidInto ?? before.paidInto };
  });
  const isAnyPlaced = heard.some((line, at) => open.lines[at]?.isClaimed && line.paid && !line.isClaimed);
  return isAnyPlaced ? { draft: { ...told.draft, lines: heard } } : null;
}

/** What to do about them. */
export function claimedText(draft: Draft): string {
  const [first, ...others] = claimedPayments(draft);
  if (!first) return '';
  const named = [first, ...others].map(({ number, amount, currency, paidOn }) =>
    [`• ${number}`, formatMoneyWithCents(amount, currency), paidOn].filter(Boolean).join(' · '),
  );
  return [
    '⚠️ Wanasema wamelipa, vitabu havina malipo:',
    ...named,
    `Siweki kitu kwa neno lao: angalia benki, au waombe uthibitisho. Ikiwa imeingia, sema ipi na wapi, mfano "${first.number} imeingia ${first.currency === 'USD' ? 'akaunti ya dola' : 'operations'}".`,
  ].join('\n');
}

/** Is money told of invoices on which the list has no payment? What it has in the books already is only said again. */
export function isPaymentBeside(words: string, draft: Draft): boolean {
  const keys = invoiceNumbersIn(words).map(normalizeInvoiceNumberKey);
  const has = (number: string) => keys.includes(normalizeInvoiceNumberKey(number));
  const isOfList =
    paymentsLacking(draft).some(({ number }) => has(number)) ||
    draft.lines.some(({ invoiceNumber, paidInBooks }) => has(invoiceNumber) && paidInBooks && draft.isOfPayments);
  const isNotInvoiced = numbersThatAre(draft, 'not_posted', 'not_checked').some(has);
  return keys.length > 0 && !isOfList && !isNotInvoiced && saysMoneyCame(words);
}
