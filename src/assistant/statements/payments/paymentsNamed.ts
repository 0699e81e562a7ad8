import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { withoutDays } from '@/assistant/reading/amounts-days/readReplyDate';
import type { CustomerStatementDraft } from '@/assistant/statements/statementDraft';
import { byPlace } from '@/assistant/uploads/line-orders/sortedLines';
import { linesNamedIn } from '@/assistant/uploads/which-line/spokenLine';
import { normalizeInvoiceNumberKey } from '@/records/invoices/numbers/invoiceNumberMatch';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import { type MissingPayment, missingPayments } from './paidByCustomer';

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

const seriesOf = (number: string) => /^\p{L}+(?=\W?\d)/u.exec(number)?.[0].toUpperCase() ?? '';

/** "QT ziko QIM dollars": those whose numbers begin so, where others begin otherwise. */
function seriesNamed(words: string, payments: readonly MissingPayment[], { lines }: CustomerStatementDraft) {
  const series = new Set(lines.map(({ invoiceNumber }) => seriesOf(invoiceNumber)).filter(Boolean));
  const isSeries = (word: string) => series.size > 1 && series.has(word.toUpperCase());
  const named = (words.match(/(?<![\p{L}\d-])\p{L}+(?![\p{L}\d-])/gu) ?? []).filter(isSeries);
  if (named.length === 0) return null;
  const isNamed = ({ number }: MissingPayment) => named.some((word) => word.toUpperCase() === seriesOf(number));
  const rest = named.reduce((left, word) => left.replace(word, ' '), words);
  return { payments: payments.filter(isNamed), rest };
}

/** "Za QIM", "hela ya HARBO", but not "ya QIM dollars": the payments of one company's invoices. */
function companyNamed(words: string, payments: readonly MissingPayment[]): NamedPayments | null {
  const brandOf = ({ company }: MissingPayment) => company.split(/\s+/)[0]?.toLowerCase() ?? '';
  const brands = new Set(payments.map(brandOf));
  const found = [...words.matchAll(OF_COMPANY)].find(([, name = '']) => brands.has(name.toLowerCase()));
  const own = payments.filter((payment) => brandOf(payment) === found?.[1]?.toLowerCase());
  return found ? { payments: own, rest: words.replace(found[0], ' ') } : null;
}
const OF_COMPANY =
  /(?<!\p{L})(?:[yz]a|of|for)\s+(\p{L}{3,})(?!\p{L}|\s+(?:dola|dollars?|usd|collections?|operations?|ops|akaunti|account|benki?|bank)(?!\p{L}))/giu;

/** "Cheque iache": the one that was paid so, by what stands beside its invoice */
const MEANS = [
  /\b(?:cheques?|chqs?|checks?|hundi)\b/i,
  /\b(?:transfer(?:s|red)?|tt|eft|swift|rtgs|tiss|wired?|virements?)\b/i,
  /\b(?:cash|taslimu)\b/i,
];

function meansNamed(words: string, payments: readonly MissingPayment[], { lines }: CustomerStatementDraft) {
  const [means, another] = MEANS.filter((each) => each.test(words.replace(/\bpetty cash\b/gi, ' ')));
  const text = new Map(lines.map((line) => [line.invoiceNumber, line.words ?? '']));
  const own = means && !another ? payments.filter(({ number }) => means.test(text.get(number) ?? '')) : [];
  const isName = own.length > 0 && own.length < payments.length;
  return means && isName ? { payments: own, rest: words.replace(means, ' ') } : null;
}

/** "PV 8811", "TT 40021": how the customer calls a payment of his own */
const OWN_NUMBER = /(?<![\p{L}\d-])[A-Z]{2,4}[ -]?\d{3,}(?![\p{L}\d-]|[.,]\d)/gu;
const lettersOf = (text: string) => text.replace(/[^\p{L}\d]/gu, '');

/** By his own number, where that stands beside one of them; else it says nothing, and the amount may tell. */
function ownNumberNamed(words: string, payments: readonly MissingPayment[], { lines }: CustomerStatementDraft) {
  const numbers = words.match(OWN_NUMBER) ?? [];
  const beside = new Map(
    lines.map((line) => [line.invoiceNumber, lettersOf(`${line.words ?? ''} ${line.paidAs ?? ''}`)]),
  );
  const named = payments.filter(({ number }) =>
    numbers.some((each) => beside.get(number)?.includes(lettersOf(each)) === true),
  );
  return { payments: named, rest: words.replace(OWN_NUMBER, ' ') };
}

/** "The ones marked 30/12", "zenye alama ya PAID", "zilizoandikwa 30/12": by what stands beside their invoices */
const MARKED =
  /(?<!\p{L})(?:marked|labell?ed|written|that say|which say|zenye(?:\s+alama)?|(?:zili|ili)(?:zo|yo)(?:andik|wek)\p{L}*(?:\s+alama)?)\s+(?:(?:as|with|na|ya)\s+)?["'“]?([\p{L}\d]+(?:[/.-][\p{L}\d]+)*)["'”]?/iu;

function markedSo(words: string, payments: readonly MissingPayment[], { lines }: CustomerStatementDraft) {
  const [said = '', mark = ''] = MARKED.exec(words) ?? [];
  const has = (text: string) =>
    text
      .toLowerCase()
      .split(/[^\p{L}\d/.-]+/u)
      .includes(mark.toLowerCase());
  const beside = new Map(lines.map((line) => [line.invoiceNumber, line.words ?? '']));
  const marked = payments.filter(({ number }) => said !== '' && has(beside.get(number) ?? ''));
  return marked.length > 0 ? { payments: marked, rest: words.replace(said, ' ') } : null;
}

/** "Mbili za kwanza", "the last two" */
const SOME_AT_END = /(?<!\p{L})(?:\p{L}+ za (?:kwanza|mwisho)|(?:first|last) \p{L}+)(?!\p{L})/iu;

/** So much of a payment may stay with the banks. */
const MOST_KEPT = 0.02;

/** "3,880 na 6,780": each amount with the payment that it can only be, where there are several. */
export function amountsOfEach(words: string, payments: readonly MissingPayment[]) {
  const amounts = readNamedAmounts(withoutDays(words)).map(({ value }) => value ?? 0);
  const found = amounts.flatMap((value) => {
    const exact = payments.filter(({ amount }) => amount === value);
    const near = payments.filter(({ amount }) => value < amount && value >= amount * (1 - MOST_KEPT));
    const [payment, another] = exact.length > 0 ? exact : near;
    return payment && !another ? { payment, value } : [];
  });
  const areApart = new Set(found.map(({ payment }) => payment)).size === amounts.length;
  return amounts.length > 1 && areApart ? found : null;
}

/** "USD 8,800", where all that is in dollars comes to it */
function sumNamed(words: string, payments: readonly MissingPayment[]): NamedPayments | null {
  for (const currency of ['USD', 'TZS'] as const) {
    const own = payments.filter((payment) => payment.currency === currency);
    const sum = own.reduce((all, { amount }) => all + amount, 0);
    const said = readNamedAmounts(words, currency).find(({ value }) => value === sum);
    if (said && own.length > 1) return { payments: own, rest: `${words.slice(0, said.from)} ${words.slice(said.to)}` };
  }
  return null;
}

/** The payments that a reply names by invoice, truck or amount: "hiyo 3,400 usd". By its day only where that can be nothing else. */
export function paymentsNamed(typed: string, draft: CustomerStatementDraft, byDay = false): NamedPayments | null {
  const payments = missingPayments(draft);
  const words = withWholeNumbers(typed, payments);
  const numbers = invoiceNumbersIn(words);
  const keys = numbers.map(normalizeInvoiceNumberKey);
  const byNumber = payments.filter(({ number }) => keys.includes(normalizeInvoiceNumberKey(number)));
  const rest = numbers.reduce((left, number) => left.replace(number, ' '), words);
  if (numbers.length > 0) return byNumber.length > 0 ? { payments: byNumber, rest } : null;
  const ofSeries = seriesNamed(words, payments, draft);
  if (ofSeries) return ofSeries.payments.length > 0 ? ofSeries : null;
  const marked = markedSo(words, payments, draft);
  if (marked) return marked;
  const byOwn = ownNumberNamed(words, payments, draft);
  if (byOwn.payments.length > 0) return byOwn;
  const each = amountsOfEach(byOwn.rest, payments);
  if (each) {
    const rest = readNamedAmounts(byOwn.rest).reduceRight(
      (left, { from, to }) => `${left.slice(0, from)} ${left.slice(to)}`,
      byOwn.rest,
    );
    return { payments: each.map(({ payment }) => payment), rest };
  }
  const inAll = sumNamed(byOwn.rest, payments);
  if (inAll) return inAll;
  const lines = payments.map(({ amount, invoice, paidOn = '' }, at) => ({
    ...{ line: at + 1, words: '', amount, truck: invoice.truck ?? '', day: byDay ? paidOn : '' },
  }));
  const [placed] = SOME_AT_END.exec(byOwn.rest) ?? [];
  const atEnd = placed ? byPlace(placed, lines) : [];
  if (placed && atEnd.length > 0)
    return { payments: atEnd.flatMap(({ line }) => payments[line - 1] ?? []), rest: byOwn.rest.replace(placed, ' ') };
  const [named] = linesNamedIn(byOwn.rest, lines).filter(({ isPointed }) => isPointed);
  return named
    ? { payments: named.lines.flatMap((line) => payments[line - 1] ?? []), rest: named.rest }
    : (meansNamed(words, payments, draft) ?? companyNamed(words, payments));
}

/** "HC-0319 imeingia operations", of an invoice on which nothing is to be booked */
export const namesOthers = (words: string, draft: CustomerStatementDraft) =>
  paymentsNamed(words, draft) === null &&
  (invoiceNumbersIn(words).length > 0 || seriesNamed(words, [], draft) !== null);
