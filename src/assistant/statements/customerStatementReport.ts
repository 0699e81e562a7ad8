import { formatChoice, formatPosted } from '@/assistant/statements/invoice-search/checkedInvoice';
import { isLikelyFare, lacksPrice, partText } from '@/assistant/statements/listed-lines/statementInvoice';
import { formatMoneyWhole, formatWithCents } from '@/core/money/moneyText';
import {
  type CustomerStatementLine,
  creditsOf,
  type UnnumberedTrip,
} from '@/records/invoices/customer-statements/customerStatementLines';
import { explainZeroVariantMatch } from '@/records/invoices/numbers/invoiceNumberMatch';
import {
  type CustomerStatementCheckResult,
  type CustomerStatementCheckRow,
  type CustomerStatementDraft,
  ofOthersText,
} from './statementDraft';

const MOST_CHOICES = 4;
const MOST_SUGGESTIONS = 8;

function formatStatementLineAmounts(row: CustomerStatementCheckRow): string {
  if (row.parts) return ` · ${row.parts.map(partText).join('; ')}`;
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
  return [formatPosted(row.query, invoice) + formatStatementLineAmounts(row) + (note && ` — ${note}`)];
}

/** A part of the report, when there is something in it. */
function section(title: string, lines: readonly string[]): readonly string[] {
  return lines.length > 0 ? ['', title, ...lines] : [];
}

/** What was paid on an invoice of an earlier list */
const isPaymentAlone = ({ payments, amount, amountUsd }: CustomerStatementLine) =>
  payments !== undefined && (amount ?? amountUsd) === undefined;

export function formatCustomerInvoiceStatementReport(
  customer: string,
  result: CustomerStatementCheckResult,
  lines: readonly CustomerStatementLine[] = [],
  unreadRows: readonly string[] = [],
): string {
  const unnumbered = unnumberedText(lines);
  const isAllRead = unreadRows.length === 0 && !lines.some(({ isUnproven }) => isUnproven);
  const { rows, multiple, notPosted, notChecked, customerMismatch } = result;
  const paidAlone = new Set(lines.flatMap((line) => (isPaymentAlone(line) ? line.invoiceNumber : [])));
  const listed = rows.filter(({ query }) => !paidAlone.has(query));
  const posted = listed.filter(({ status }) => status === 'posted');
  const others = rows.filter((row) => row.customerMismatch);
  const missing = rows.filter((row) => row.status === 'not_posted' && !row.customerMismatch);
  const several = multiple > 0 ? ` (+ ${multiple} zenye zaidi ya moja chini ya ${customer})` : '';
  const bullet = (row: CustomerStatementCheckRow) => `• ${row.query}${formatStatementLineAmounts(row)}`;
  return [
    `📋 Statement ya invoice — ${customer} (${listed.length})`,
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
    ...section(
      'ℹ️ Wamelipa pia invoice ambazo haziko kwenye orodha yao:',
      rows.filter(({ query }) => paidAlone.has(query)).flatMap(formatFound),
    ),
    ...section(
      `ℹ️ Zaidi ya moja chini ya ${customer} (registration tofauti — chagua):`,
      rows
        .filter(({ status }) => status === 'multiple')
        .flatMap((row) => [`${bullet(row)}:`, ...row.matches.slice(0, MOST_CHOICES).map(formatChoice)]),
    ),
    ...section(
      `⚠️ Namba ipo kwenye mfumo lakini si chini ya ${customer}:`,
      others.map(
        (row) => `${bullet(row)} → ${row.matches[0]?.invoiceNumber || '—'} (mteja: ${row.actualCustomer || '—'})`,
      ),
    ),
    ...section(
      '❔ Hazikukaguliwa — mtandao au server haikujibu. Sema "Kagua tena":',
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
      ? ['', '❔ Faili haitaji sarafu, na kiasi ni kidogo kwa shilingi. Sema **ni dola** au **ni shilingi**.']
      : []),
    ...section(
      'ℹ️ Zinapunguza deni, si invoice: hakuna kinachowekwa.',
      creditsOf(lines).map((credit) => `• ${[credit.number, partText(credit)].filter(Boolean).join(' · ')}`),
    ),
    ...section(
      'ℹ️ Safari hizi zimefutwa kwenye orodha yao, hazihitaji invoice:',
      lines.flatMap(({ cancelled = [] }) => cancelled.map((part) => `• ${partText(part)}`)),
    ),
    ...(unnumbered ? ['', unnumbered] : []),
    ...section(UNREAD_ROWS, rowsShown(unreadRows)),
    ...(posted.length === listed.length && !unnumbered && isAllRead
      ? ['', `Invoice zote kwenye statement zimepost kwa ${customer} — hakuna ya kuongeza.`]
      : []),
  ].join('\n');
}

const UNREAD_ROWS = '⚠️ Mistari hii inataja lori, lakini sikuielewa, na sijaweka kitu kwayo — iangalie:';
const MOST_UNREAD = 10;

function rowsShown(rows: readonly string[]): readonly string[] {
  const more = rows.length > MOST_UNREAD ? [`… na ${rows.length - MOST_UNREAD} zingine`] : [];
  return [...rows.slice(0, MOST_UNREAD).map((row) => `• ${row.replace(/\s+/g, ' ').trim()}`), ...more];
}

/** Nothing of it is left to book, as far as it was read. */
export function allPostedText(draft: CustomerStatementDraft): string {
  const { customerLabel, lines, unreadRows = [] } = draft;
  if (unreadRows.length > 0)
    return [
      `Invoice nilizosoma zimepost zote kwa ${customerLabel}.`,
      ...section(UNREAD_ROWS, rowsShown(unreadRows)),
    ].join('\n');
  if (ofOthersText(draft)) return ofOthersText(draft);
  return lines.some(({ isUnproven }) => isUnproven)
    ? `Invoice nilizosoma zimepost zote kwa ${customerLabel}, lakini jumla ya statement hailingani nazo: huenda kuna iliyokosekana, iangalie.`
    : `Invoice zote kwenye statement ya ${customerLabel} zimepost tayari.`;
}

const MOST_UNNUMBERED = 10;

/** Trips that their customer has without an invoice: the number is ours to give. */
export function unnumberedText(lines: readonly CustomerStatementLine[]): string {
  const parts = lines.flatMap(({ unnumbered = [] }) => unnumbered);
  if (parts.length === 0) return '';
  const unpriced = parts.find(lacksPrice);
  const whole = parts.find((part) => part.truckHint && !lacksPrice(part));
  const lacking = (part: UnnumberedTrip) =>
    (lacksPrice(part) ? ' · bado haina bei' : '') +
    (part.truckHint ? '' : ' · lori halijatajwa') +
    (part.times ? ` · iko mara ${part.times} kwenye orodha yao, nimeihesabu mara moja` : '');
  return [
    `❔ Hawajapata invoice za safari ${parts.length}, na namba ni yetu kutoa:`,
    ...parts.slice(0, MOST_UNNUMBERED).map((part) => `• ${partText(part)}${lacking(part)}`),
    ...(unpriced ? [`Isiyo na bei inasubiri: sema mfano "${unpriced.truckHint} bei ni USD 900".`] : []),
    ...(whole
      ? [`Sema **Post zote** zipate namba zinazofuata, au taja ya kila moja, mfano "${whole.truckHint} ni HC-0100".`]
      : []),
  ].join('\n');
}

/** The request that creates one invoice, with all that the statement says of it. */
export function createCommand(customer: string, number: string, lines: readonly CustomerStatementLine[]): string {
  const line = lines.find(({ invoiceNumber }) => invoiceNumber.toLowerCase() === number.toLowerCase());
  const { truckHint, date, writtenOn = date, amountUsd, amount, sharesAmount } = line?.parts ? {} : (line ?? {});
  const isStated = !sharesAmount && line && isLikelyFare(line);
  const money = amountUsd ? formatMoneyWhole(amountUsd, 'USD') : amount && formatMoneyWhole(amount);
  return [
    `Unda invoice ${number} mteja ${customer}`,
    truckHint && `lori ${truckHint}`,
    writtenOn && `tarehe ${writtenOn}`,
    isStated && money,
  ]
    .filter(Boolean)
    .join(' ');
}

export function postMissingForCustomerSuggestions(
  customerLabel: string,
  numbers: readonly string[],
  lines: readonly CustomerStatementLine[],
): readonly string[] {
  // Their own number is none for our invoice.
  const theirs = lines.flatMap(({ isTheirs, invoiceNumber }) => (isTheirs ? invoiceNumber : []));
  const ours = numbers.filter((number) => !theirs.includes(number));
  return ours.slice(0, MOST_SUGGESTIONS).map((number) => createCommand(customerLabel, number, lines));
}
