import { tellLowered } from '@/assistant/imports/suppliers/creditNotes';
import { formatMoneyWhole } from '@/core/money/moneyText';
import type { GivenCosts } from '@/records/documents/customer-papers/givenCosts';
import { isFuelLabel, titleCaseWord } from '@/records/documents/fuelWords';
import { formatInvoiceDualBalancePair } from '@/records/invoices/invoiceBalance';
import { computeInvoiceCreditProjection } from '@/records/invoices/invoiceCredit';
import { totalLine } from '../importTexts';
import type { CustomerExpenseDraft } from './expenseDraft';
import { needsRate, type ResolvedExpense } from './expenseResolution';

const bulleted = (lines: readonly string[]) => lines.map((text) => `  • ${text}`).join('\n');

/** What else a list of costs says: no line with an amount stays out without a word. */
export function formatRestOfList({ left, reversed = [], lowered = [], totals = [] }: GivenCosts): string {
  return [
    lowered.length > 0 && `Faili yenyewe imepunguza: ${lowered.map(tellLowered).join(' · ')}.`,
    reversed.length > 0 && `Zimefutwa na faili yenyewe, haziingizwi: ${reversed.join(' · ')}.`,
    left.length > 0 && `⚠ Mistari mingine ya faili haimo — iangalie:\n${bulleted(left)}`,
    ...totals.map(totalLine),
  ]
    .filter(Boolean)
    .map((text) => `\n\n${text}`)
    .join('');
}

export function moneyOf({ expenseCurrency }: CustomerExpenseDraft, amount = 0): string {
  // A litre may cost USD 1.15.
  return Number.isInteger(amount)
    ? formatMoneyWhole(amount, expenseCurrency.toUpperCase())
    : `${expenseCurrency.toUpperCase()} ${amount}`;
}

export function creditOf({ draft, invoice }: ResolvedExpense) {
  if (!invoice || !draft.totalAmount) return null;
  return computeInvoiceCreditProjection({
    invoiceUnpaid: invoice.unpaid,
    invoiceCurrency: invoice.currency,
    expenseCurrency: draft.expenseCurrency,
    expenseTotal: draft.totalAmount,
    exchangeRateTzsPerUsd: invoice.rate,
  });
}

const rateOf = (resolved: ResolvedExpense) =>
  needsRate(resolved) && resolved.invoice?.rate ? Math.round(resolved.invoice.rate).toLocaleString('en-US') : '';

/** "invoice #HC-0350: USD 358 kwa rate 2,600"; of the same currency, the number says enough. */
export function invoiceOfFill(resolved: ResolvedExpense): string {
  const [number = ''] = resolved.invoice?.header.split(' · ') ?? [];
  const [credit, rate] = [creditOf(resolved), rateOf(resolved)];
  if (!credit || !rate) return number && `invoice ${number}`;
  const { creditUsd, creditTzs } = credit;
  const taken = creditUsd > 0 ? formatMoneyWhole(creditUsd, 'USD') : formatMoneyWhole(creditTzs, 'TZS');
  return `invoice ${number}: ${taken} kwa rate ${rate}`;
}

/** What the customer owes before and after. */
function formatInvoiceBalanceLines(resolved: ResolvedExpense): readonly string[] {
  const { draft, invoice } = resolved;
  if (!invoice) return [];
  const { unpaid, rate, header } = invoice;
  const isOwed = unpaid.tzs > 0 || unpaid.usd > 0;
  const owed = isOwed ? [`Baki sasa (haijalipwa): ${formatInvoiceDualBalancePair(unpaid)}`] : [];
  const after = (text: string) => `Baki baada ya expense: ${text}`;
  const lines = [`Invoice: ${header}`, ...owed];
  if (!draft.totalAmount) return isOwed ? [...lines, after('— andika bei na jumla ili kuona makadirio')] : lines;
  const credit = creditOf(resolved);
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
  const { draft, route, type, blocked, warning } = resolved;
  const { quantity, unitPrice, totalAmount, routeCandidates } = draft;
  const line = (label: string, value: string | number | false | undefined) => (value ? [`${label}: ${value}`] : []);
  const rate = rateOf(resolved);
  const note = blocked ?? warning;
  return [
    'Expense kutoka invoice ya mteja (malipo yatakata kwenye invoice ya route):',
    `Lori: ${draft.truckPlate ?? '—'}`,
    ...line('Mteja kwenye fomu', draft.customerLabel),
    ...line('Mteja wa route', route?.customer),
    `Tarehe: ${draft.expenseDate}`,
    ...line('Route', route?.detail),
    ...line('Qty', quantity && (isFuelLabel(draft.expenseTypeLabel) ? `${quantity} L` : quantity)),
    ...line('Bei', unitPrice && moneyOf(draft, unitPrice)),
    ...line('Jumla', totalAmount && moneyOf(draft, totalAmount)),
    `Aina: ${type?.label ?? titleCaseWord(draft.expenseTypeLabel)}`,
    ...line('Maelezo', draft.description),
    ...formatInvoiceBalanceLines(resolved),
    ...(rate ? [`FX (kutoka invoice): 1 USD = ${rate} TZS`] : []),
    ...(note ? ['', `⚠ ${note}`] : []),
    '',
    blocked
      ? 'Thibitisha ndio kuchapisha expense na kukata kwenye invoice ya mteja, au ghairi.'
      : 'Jibu ndio kuchapisha, ghairi kuacha.',
    ...(routeCandidates
      ? ['', 'Chagua route (namba):', ...routeCandidates.map(({ detail }, at) => `  ${at + 1}. ${detail}`)]
      : []),
  ].join('\n');
}
