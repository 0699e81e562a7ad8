import { periodPlacesIn } from '@/assistant/language/periods/askedPeriod';
import type { Period } from '@/assistant/language/periods/calendarPeriods';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import type { CheckedInvoice } from '@/assistant/statements/invoice-search/checkedInvoice';
import { paymentsLacking } from '@/assistant/statements/payments/paidByCustomer';
import type { CustomerStatementDraft } from '@/assistant/statements/statementDraft';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { currenciesIn } from '@/core/money/namedCurrency';
import { wrapped } from '@/core/text/wrapped';
import { DAY_IN_LINE, readDay } from '@/records/documents/sheets/sheetDays';
import { normalizeInvoiceNumberKey } from '@/records/invoices/numbers/invoiceNumberMatch';

type Currency = 'USD' | 'TZS';
type Draft = Pick<
  CustomerStatementDraft,
  'lines' | 'result' | 'notListed' | 'listsOpen' | 'isOfPayments' | 'period' | 'currency'
>;

/** "All they owe us for December", "kopa novemba", but not "they pay at the end of December" */
function monthIn(text: string): Period | undefined {
  const [only, another] = periodPlacesIn(text.replace(DAY_IN_LINE, ' ')).filter(({ period, from }) => {
    const isMonth = period.from.endsWith('-01') && period.from.slice(0, 7) === period.to.slice(0, 7);
    const isWhen = /(?:end|mwisho|before|kabla|by|until|hadi|mpaka)\W+(?:(?:of|wa|ya)\W+)?$/i.test(text.slice(0, from));
    return isMonth && period.from < period.to && !isWhen;
  });
  return another ? undefined : only?.period;
}

/** What a list is about, where it or its user says so: "invoices of December", "01/12/2026 - 31/12/2026". "As at 29/12/2026" is all until then. */
export function periodOfList(head: string, words: string): Period | undefined {
  const [from, to, another] = (head.match(DAY_IN_LINE) ?? []).map((day) => readDay(day) ?? '');
  const isRange = from && to && !another && from < to && /\b(?:to|hadi|mpaka|au)\b|[–-]/i.test(head);
  return isRange ? { from, to, name: `${from} – ${to}` } : (monthIn(head) ?? monthIn(words));
}

/** "Ya shilingi tu", "TZS invoices only": what a list is about, where all of its lines are in that currency. */
export function currencyOfList(head: string, words: string, { lines }: Pick<Draft, 'lines'>): Currency | undefined {
  const isListed = (currency: Currency) =>
    lines.every(({ amount, amountUsd }) => (currency === 'USD' ? amount : amountUsd) === undefined);
  // "Amount TZS" is only what a column has.
  const isTitle = /\b(?:only|tu|pekee|account|akaunti)\b/i.test(head);
  const isSaid = currenciesIn(words).length > 0 && readNamedAmounts(words).length === 0;
  const [only, another] = currenciesIn(isSaid ? words : isTitle ? head : '');
  return another ? undefined : (['TZS', 'USD'] as const).find((each) => each === only && isListed(each));
}

/** Is an invoice, which a list doesn't have, of those that the list is about? */
const isAbout = ({ period, currency }: Draft, invoice: { readonly day: string; readonly currency: Currency }) =>
  (!period || (invoice.day >= period.from && invoice.day <= period.to)) && (!currency || invoice.currency === currency);

export const SAYS_OPEN = new RegExp(
  wrapped`
    \b(?:
      open|outstanding|balance|age?ing|unpaid|ow(?:e|ed|ing)|due|payables?|creditors?|0\s?[-–]\s?30|hazijalipwa|
      (?:ma)?deni|(?:wa|tuna)\w*daiw\w*|salio|solde|reste|encours
    )\b
  `,
  'i',
);

/** Does a list have what its customer still owes, and nothing else? Its head tells, or one of its own amounts. */
export function listsOnlyOpen(head: string, { lines, result }: Pick<Draft, 'lines' | 'result'>): boolean {
  if (lines.some(({ paid }) => paid)) return false;
  return (
    SAYS_OPEN.test(head) ||
    lines.some((line) => {
      const { owed = 0, total = 0 } = booksOf(line, result) ?? {};
      return owed > 0 && owed < total && (line.amountUsd ?? line.amount) === owed;
    })
  );
}

interface InBooks {
  readonly invoice: CheckedInvoice;
  readonly currency: Currency;
  readonly owed: number;
  readonly total: number;
}

function booksOf({ invoiceNumber }: Draft['lines'][number], { rows }: Draft['result']): InBooks | undefined {
  const key = normalizeInvoiceNumberKey(invoiceNumber);
  const row = rows.find(({ query, status }) => status === 'posted' && normalizeInvoiceNumberKey(query) === key);
  const [invoice] = row?.matches ?? [];
  if (!invoice) return undefined;
  const { totalUsd = 0, totalTzs = 0, unpaidUsd, unpaidTzs, paid } = invoice;
  const [currency, total, unpaid] =
    totalUsd > 0 ? (['USD', totalUsd, unpaidUsd] as const) : (['TZS', totalTzs, unpaidTzs] as const);
  return { invoice, currency, total, owed: paid ? 0 : unpaid };
}

/** An invoice of which their list and our books say different things, with what each says is still owed on it. */
export interface Difference {
  readonly is: 'only theirs' | 'only ours' | 'paid with us' | 'paid with them' | 'another amount' | 'part paid';
  readonly number: string;
  readonly day?: string;
  readonly currency: Currency;
  readonly theirs: number;
  readonly ours: number;
}

/** All on which the two don't agree, both ways: an open rest is held against the open rest. */
export function differencesOf(draft: Draft): readonly Difference[] {
  const { lines, result, notListed = [], listsOpen, isOfPayments } = draft;
  const tellsPaid = lines.some(({ paid, owedOnList }) => paid || owedOnList !== undefined);
  const unpaidWithUs = paymentsLacking(draft).map(({ number }) => number);
  const ofLines = lines.flatMap((line): readonly Difference[] => {
    const {
      invoiceNumber: number,
      date: day,
      amount,
      amountUsd,
      owedOnList,
      parts,
      sharesAmount,
      lacksCurrency,
    } = line;
    const listed = amountUsd ?? amount;
    // A list of payments has only what was paid.
    const isOnlyPayment = line.paidInBooks !== undefined && line.paidInBooks === listed;
    if (parts || sharesAmount || listed === undefined || isOnlyPayment) return [];
    const known = booksOf(line, result);
    const stated: Currency = amountUsd === undefined ? 'TZS' : 'USD';
    const theirs = tellsPaid ? (owedOnList ?? listed) : listed;
    if (!known) {
      const isMissing = result.rows.some(({ query, status }) => query === number && status === 'not_posted');
      return isMissing && !lacksCurrency ? [{ is: 'only theirs', number, day, currency: stated, theirs, ours: 0 }] : [];
    }
    const { currency, owed: ours, total } = known;
    const of = { number, day, currency, theirs, ours };
    if (currency !== stated && !lacksCurrency) return [];
    // Beside what it pays, an advice has the whole amount of the others.
    if (isOfPayments && !line.paid && isAsMuch(theirs, total, currency)) return [];
    if (unpaidWithUs.includes(number)) return [{ ...of, is: 'paid with them' }];
    if (ours === 0) return theirs > 0 && (listsOpen || tellsPaid) ? [{ ...of, is: 'paid with us' }] : [];
    if (isAsMuch(theirs, ours, currency)) return [];
    const isWhole = !listsOpen && !tellsPaid && isAsMuch(theirs, total, currency);
    return [{ ...of, is: isWhole ? 'part paid' : 'another amount' }];
  });
  const ofBooks = notListed
    .filter((each) => isAbout(draft, each))
    .map(({ number, day, owed: ours, currency }) => ({
      is: 'only ours' as const,
      number,
      day,
      currency,
      theirs: 0,
      ours,
    }));
  return [...ofLines, ...ofBooks];
}

/** Customers count the VAT of their invoices in shillings, too. */
const WITH_VAT = 1.18;
const isAsMuch = (stated: number, owed: number, currency: Currency) =>
  Math.abs(stated - owed) < 1 || (currency === 'TZS' && Math.abs(stated - owed * WITH_VAT) < 1);

const TITLES: Readonly<Record<Difference['is'], string>> = {
  'only theirs': 'Wanazo wao, sisi hatuna',
  'only ours': 'Hazijalipwa kwenye vitabu, na hazipo kwenye orodha yao',
  'paid with us': 'Zimelipwa kwenye vitabu, kwao bado ni deni',
  'paid with them': 'Wanasema wamelipa, vitabu havina malipo',
  'another amount': 'Deni lililobaki si sawa',
  'part paid': 'Sehemu imelipwa, kwao iko nzima',
};
const KINDS = ['another amount', 'part paid', 'paid with us', 'paid with them', 'only theirs', 'only ours'] as const;
const MOST_NAMED = 12;

export function sumsOf(items: readonly { readonly currency: Currency; readonly amount: number }[]): string {
  const sums = (['TZS', 'USD'] as const).flatMap((currency) => {
    const sum = items.reduce((all, each) => (each.currency === currency ? all + each.amount : all), 0);
    return sum > 0 ? formatMoneyWithCents(sum, currency) : [];
  });
  return sums.join(' + ') || '0';
}

/** Of what they have paid, a part may still be open with them, too. */
const amountOf = ({ is, theirs, ours }: Difference) => (is === 'paid with them' ? ours - theirs : ours || theirs);

function lineOf(difference: Difference): string {
  const { is, number, day, currency, theirs } = difference;
  const [listed, booked] = [theirs, amountOf(difference)].map((amount) => formatMoneyWithCents(amount, currency));
  const money =
    is === 'another amount'
      ? `wao ${listed}, sisi ${booked}`
      : is === 'paid with us' || is === 'only theirs'
        ? listed
        : booked;
  return [`• ${number}`, money, day].filter(Boolean).join(' · ');
}

/** Each kind of difference with its invoices, and what those come to. */
export function differencesText(
  differences: readonly Difference[],
  kinds: readonly Difference['is'][] = KINDS,
): string {
  return kinds
    .flatMap((is) => {
      const own = differences
        .filter((each) => each.is === is)
        .toSorted((a, b) => (b.day ?? '').localeCompare(a.day ?? ''));
      if (own.length === 0) return [];
      const sum = sumsOf(own.map((each) => ({ currency: each.currency, amount: amountOf(each) })));
      const more = own.length > MOST_NAMED ? [`… na nyingine ${own.length - MOST_NAMED}`] : [];
      const title = own.length > 1 ? `${TITLES[is]} (${own.length}, ${sum}):` : `${TITLES[is]}:`;
      return [`⚠️ ${title}`, ...own.slice(0, MOST_NAMED).map(lineOf), ...more];
    })
    .join('\n');
}

/** What the customer owes by the list, and by the books, of the time that the list is about. */
export function owedByBoth(draft: Draft) {
  const { lines, result, notListed = [] } = draft;
  const currencyOf = ({ amountUsd }: Draft['lines'][number]): Currency => (amountUsd === undefined ? 'TZS' : 'USD');
  const theirs = lines.flatMap((line) => {
    const { amount, amountUsd, owedOnList = amountUsd ?? amount ?? 0, onAccount = [] } = line;
    const taken = onAccount.map(({ paid, currency }) => ({
      currency: currency === 'USD' || currency === 'TZS' ? currency : currencyOf(line),
      amount: -paid,
    }));
    return [{ currency: currencyOf(line), amount: owedOnList }, ...taken];
  });
  const listed = lines
    .flatMap((line) => booksOf(line, result) ?? [])
    .map(({ currency, owed: amount }) => ({ currency, amount }));
  const others = notListed
    .filter((each) => isAbout(draft, each))
    .map(({ currency, owed: amount }) => ({ currency, amount }));
  return { theirs, listed, others, ours: [...listed, ...others] };
}
