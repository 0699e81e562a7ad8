import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { wrapped } from '@/core/text/wrapped';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import type { InvoicePaymentDraft } from '../invoice-payment/paymentDraft';

/** "QT one goes to …", "ile ya Kopa iende …", "the 2.2m one is …" */
const CALLED = new RegExp(
  wrapped`
    (?<=^|[,;]\s*)(?:(?:na|and|ila|lakini|but)\s+)?(?:
      (?:(?:the|that)\s+)?(?<called>[^\s,;]+(?:\s+[^\s,;]+)?)\s+(?<one>ones?)|
      (?:(?:ile|hiyo)\s+)?ya\s+(?<ya>[^\s,;]+(?:\s+[^\s,;]+)?)
    )(?=\s+(?:goes|go|went|should|came|is|was|to|into|in|iende|iingie|(?:i|ili|ime)(?:end|ingi)a|ni|iwe)\s)
  `,
  'giu',
);

const GOES = /^\s+(?:should\s+)?(?:goes|go|went|to|into)\s/i;

/** The letters before the digits of a number, its customer or its amount. */
function isCalled({ invoiceNumber = '', invoiceLabel = '', amount, amountUsd }: InvoicePaymentDraft, called: string) {
  const [sum] = readNamedAmounts(called);
  if (sum?.value) return [amount, amountUsd].includes(sum.value);
  const [, customer = ''] = invoiceLabel.split(' · ');
  const names = normalizeAssistantText(customer).split(' ');
  const isCustomer = normalizeAssistantText(called)
    .split(' ')
    .every((word) => names.includes(word));
  return isCustomer || invoiceNumber.toLowerCase().startsWith(`${called.toLowerCase()}-`);
}

const isAmong = (payments: readonly InvoicePaymentDraft[], called: string) =>
  payments.filter((payment) => isCalled(payment, called));

/** "QT one goes to collections" with the number of the only one that may be meant. */
export function withNumbersOfCalled(words: string, payments: readonly InvoicePaymentDraft[]): string {
  return words.replace(CALLED, (said, called = '', one = '', ya = '') => {
    const meant = isAmong(payments, called || ya);
    const isMeant = meant.length === 1 || (/s$/i.test(one) && meant.length > 0);
    return isMeant ? meant.map(({ invoiceNumber }) => invoiceNumber).join(' na ') : said;
  });
}

/** Several of them may be meant by what is said of one. */
export function speaksOfOne(words: string, payments: readonly InvoicePaymentDraft[]): boolean {
  return [...words.matchAll(CALLED)].some(({ 0: said, index, groups }) => {
    const { called, one, ya = '' } = groups ?? {};
    // "The ops one is full, use collections" is about an account.
    const isMoved = one !== undefined && GOES.test(words.slice(index + said.length));
    return isMoved || isAmong(payments, called ?? ya).length > 0;
  });
}
