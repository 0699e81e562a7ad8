import { formatMoneyWhole, formatMoneyWithCents, formatWithCents } from '@/core/money/moneyText';
import type { CustomerStatementLine } from '@/records/invoices/customer-statements/customerStatementLines';
import { explainZeroVariantMatch } from '@/records/invoices/numbers/invoiceNumberMatch';

import { formatDifferentBookedAmount, formatInvoiceChoice, formatPostedInvoice } from './checkedInvoice';
import type { CustomerStatementCheckResult, CustomerStatementCheckRow } from './statementDraft';
import { formatStatementPart } from './statementInvoice';

const MOST_CHOICES = 4;
const MOST_SUGGESTIONS = 8;

function formatStatementLineAmounts(row: CustomerStatementCheckRow): string {
  if (row.parts) return ` · ${row.parts.map(formatStatementPart).join('; ')}`;
  const {
    statementAmount: tzs,
    statementAmountUsd: usd,
    statementTruck,
    statementDate,
    sharesAmount,
    otherCurrency,
    lacksCurrency,
  } = row;
  const together = sharesAmount ? ' kwa pamoja' : '';
  return [
    usd && formatMoneyWhole(usd, 'USD') + together,
    tzs && (lacksCurrency ? `${formatWithCents(tzs)} (shilingi au dola?)` : formatMoneyWhole(tzs) + together),
    otherCurrency && `kiasi ni ${otherCurrency}`,
    statementTruck,
    statementDate,
  ]
    .filter(Boolean)
    .map((part) => ` · ${part}`)
    .join('');
}

function formatFound(row: CustomerStatementCheckRow): readonly string[] {
  const [invoice] = row.matches;
  if (!invoice) return [];
  const note = explainZeroVariantMatch(row.query, invoice.invoiceNumber);
  return [formatPostedInvoice(row.query, invoice) + formatStatementLineAmounts(row) + (note && ` — ${note}`)];
}

/** Shows amounts that the customer and the books state differently. */
function formatOtherAmount(row: CustomerStatementCheckRow): readonly string[] {
  const { matches, query, parts, sharesAmount, lacksCurrency, statementAmount, statementAmountUsd } = row;
  const [invoice] = matches;
  if (!invoice || parts || sharesAmount || lacksCurrency) return [];
  const booked = formatDifferentBookedAmount(invoice, { amount: statementAmount, amountUsd: statementAmountUsd });
  const stated = statementAmountUsd
    ? formatMoneyWithCents(statementAmountUsd, 'USD')
    : formatMoneyWithCents(statementAmount ?? 0);
  return booked ? [`• ${query}: statement ${stated}, mfumo ${booked}`] : [];
}

function section(title: string, lines: readonly string[]): readonly string[] {
  return lines.length > 0 ? ['', title, ...lines] : [];
}

export function formatCustomerInvoiceStatementReport(customer: string, result: CustomerStatementCheckResult): string {
  const { rows, multiple, notPosted, notChecked, customerMismatch } = result;
  const posted = rows.filter(({ status }) => status === 'posted');
  const others = rows.filter((row) => row.customerMismatch);
  const missing = rows.filter((row) => row.status === 'not_posted' && !row.customerMismatch);
  const several = multiple > 0 ? ` (+ ${multiple} zenye zaidi ya moja chini ya ${customer})` : '';
  const bullet = (row: CustomerStatementCheckRow) => `• ${row.query}${formatStatementLineAmounts(row)}`;
  return [
    `📋 Statement ya invoice — ${customer} (${rows.length})`,
    '',
    `• Zimepost kwa ${customer}: ${posted.length}${several}`,
    `• Hazijapost kwa ${customer}: ${notPosted}`,
    ...(customerMismatch > 0
      ? [`• ⚠️ Namba kama hizi zipo chini ya mteja mwingine (si ${customer}): ${customerMismatch}`]
      : []),
    ...(notChecked > 0 ? [`• Hazikukaguliwa: ${notChecked}`] : []),
    '',
    'Ukaguzi hutumia namba sahihi ya invoice (202605-01 si 2026MARCH01). 0 mbele tu = registration name tofauti.',
    ...section(`✓ Zimepost kwa ${customer}:`, posted.flatMap(formatFound)),
    ...section('⚠️ Kiasi ni tofauti na kilicho kwenye mfumo. Muulize mteja:', posted.flatMap(formatOtherAmount)),
    ...section(
      `ℹ️ Zaidi ya moja chini ya ${customer} (registration tofauti — chagua):`,
      rows
        .filter(({ status }) => status === 'multiple')
        .flatMap((row) => [`${bullet(row)}:`, ...row.matches.slice(0, MOST_CHOICES).map(formatInvoiceChoice)]),
    ),
    ...section(
      `⚠️ Namba ipo kwenye mfumo lakini si chini ya ${customer}:`,
      others.map(
        (row) => `${bullet(row)} → ${row.matches[0]?.invoiceNumber || '—'} (mteja: ${row.actualCustomer || '—'})`,
      ),
    ),
    ...section(
      '❔ Hazikukaguliwa, kwa sababu mfumo haukujibu. Sema "Kagua tena":',
      rows.filter(({ status }) => status === 'not_checked').map(bullet),
    ),
    ...(notPosted > 0
      ? [
          '',
          `❌ Hazijapost kwa ${customer} — baada ya makubaliano tunaweza kuweka pamoja:`,
          ...missing.map(bullet),
          '',
          '1) Thibitisha na mteja — sema "Tumekubaliana"',
          '2) Kisha "Post zisizokuwa" kuweka invoice zilizokosekana.',
        ]
      : []),
    ...(rows.some(({ lacksCurrency }) => lacksCurrency)
      ? ['', '❔ Faili haionyeshi currency, na kiasi ni kidogo mno kuwa shilingi. Sema **ni dola** au **ni shilingi**.']
      : []),
    ...(posted.length === rows.length
      ? ['', `Invoice zote kwenye statement zimepost kwa ${customer} — hakuna ya kuongeza.`]
      : []),
  ].join('\n');
}

/** The request that creates one invoice, with all details from the statement. */
export function buildCreateInvoiceCommand(
  customer: string,
  number: string,
  lines: readonly CustomerStatementLine[],
): string {
  const line = lines.find(({ invoiceNumber }) => invoiceNumber.toLowerCase() === number.toLowerCase());
  const { truckHint, date, amountUsd, amount, sharesAmount } = line?.parts ? {} : (line ?? {});
  const money = amountUsd ? formatMoneyWhole(amountUsd, 'USD') : amount && formatMoneyWhole(amount);
  return [
    `Unda invoice ${number} mteja ${customer}`,
    truckHint && `lori ${truckHint}`,
    date && `tarehe ${date}`,
    !sharesAmount && money,
  ]
    .filter(Boolean)
    .join(' ');
}

export function postMissingForCustomerSuggestions(
  customerLabel: string,
  numbers: readonly string[],
  lines: readonly CustomerStatementLine[],
): readonly string[] {
  return numbers.slice(0, MOST_SUGGESTIONS).map((number) => buildCreateInvoiceCommand(customerLabel, number, lines));
}
