import { formatMoneyWhole } from '@/core/money/moneyText';
import { isFuelLabel, titleCaseWord } from '@/records/documents/fuelWords';
import { formatInvoiceDualBalancePair } from '@/records/invoices/invoiceBalance';
import { computeInvoiceCreditProjection } from '@/records/invoices/invoiceCredit';

import type { CustomerExpenseDraft } from './expenseDraft';
import { needsRate, type ResolvedExpense } from './expenseResolution';

export function formatDraftAmount({ expenseCurrency }: CustomerExpenseDraft, amount = 0): string {
  // A price per litre may have cents, such as USD 1.15.
  return Number.isInteger(amount)
    ? formatMoneyWhole(amount, expenseCurrency.toUpperCase())
    : `${expenseCurrency.toUpperCase()} ${amount}`;
}

/** The invoice's balance before and after the expense. */
function formatInvoiceBalanceLines({ draft, invoice }: ResolvedExpense): readonly string[] {
  if (!invoice) return [];
  const { unpaid, rate, currency, header } = invoice;
  const isOwed = unpaid.tzs > 0 || unpaid.usd > 0;
  const owed = isOwed ? [`Baki sasa (haijalipwa): ${formatInvoiceDualBalancePair(unpaid)}`] : [];
  const after = (text: string) => `Baki baada ya expense: ${text}`;
  const lines = [`Invoice: ${header}`, ...owed];
  if (!draft.totalAmount) return isOwed ? [...lines, after('— andika bei na jumla ili kuona makadirio')] : lines;
  const credit = computeInvoiceCreditProjection({
    invoiceUnpaid: unpaid,
    invoiceCurrency: currency,
    expenseCurrency: draft.expenseCurrency,
    expenseTotal: draft.totalAmount,
    exchangeRateTzsPerUsd: rate,
  });
  if (credit) {
    const taken = formatInvoiceDualBalancePair({ tzs: credit.creditTzs, usd: credit.creditUsd });
    return [...lines, `Itakatwa kwenye invoice: ${taken}`, after(formatInvoiceDualBalancePair(credit.after))];
  }
  const lacksRate = needsRate({ draft, invoice }) && !((rate ?? 0) > 1);
  const why = lacksRate
    ? '— invoice haina FX ya kutosha kwa makadirio'
    : '— haiwezi kuhesabiwa (angalia bei/jumla na sarafu)';
  return [...lines, after(why)];
}

export function formatCustomerInvoiceExpenseIntro(resolved: ResolvedExpense): string {
  const { draft, route, type, invoice, blocked, warning } = resolved;
  const { quantity, unitPrice, totalAmount, routeCandidates } = draft;
  const line = (label: string, value: string | number | false | undefined) => (value ? [`${label}: ${value}`] : []);
  const rate = needsRate(resolved) && invoice?.rate ? Math.round(invoice.rate).toLocaleString('en-US') : '';
  const note = blocked ?? warning;
  return [
    'Expense kutoka invoice ya mteja (malipo yatakata kwenye invoice ya route):',
    `Lori: ${draft.truckPlate ?? '—'}`,
    ...line('Mteja kwenye fomu', draft.customerLabel),
    ...line('Mteja wa route', route?.customer),
    `Tarehe: ${draft.expenseDate}`,
    ...line('Route', route?.detail),
    ...line('Qty', quantity && (isFuelLabel(draft.expenseTypeLabel) ? `${quantity} L` : quantity)),
    ...line('Bei', unitPrice && formatDraftAmount(draft, unitPrice)),
    ...line('Jumla', totalAmount && formatDraftAmount(draft, totalAmount)),
    `Aina: ${type?.label ?? titleCaseWord(draft.expenseTypeLabel)}`,
    ...line('Maelezo', draft.description),
    ...formatInvoiceBalanceLines(resolved),
    ...(rate ? [`FX (kutoka invoice): 1 USD = ${rate} TZS`] : []),
    ...(note ? ['', `⚠ ${note}`] : []),
    '',
    blocked
      ? 'Expense hii bado haiwezi kurekodiwa. Rekebisha tatizo la hapo juu, au ghairi.'
      : 'Jibu ndio kuchapisha, ghairi kuacha.',
    ...(routeCandidates
      ? ['', 'Chagua route (namba):', ...routeCandidates.map(({ detail }, at) => `  ${at + 1}. ${detail}`)]
      : []),
  ].join('\n');
}
