import { apiPath } from '@/core/http/apiPath';
import { closeSubmission, loadUnconfirmedSubmissions } from '@/core/http/submissionMemory';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import {
  type CustomerStatementLine,
  readStatementTotals,
  type StatementPart,
  uniqueStatementLines,
} from '@/records/invoices/customer-statements/customerStatementLines';
import { readInvoiceCustomerId, readInvoiceParty } from '@/records/invoices/invoiceParties';
import { findInvoicesByNumberQueryStrict } from '@/records/invoices/numbers/invoiceNumberMatch';
import { readTruckFromInvoiceRow } from '@/records/invoices/numbers/invoiceNumbers';
import { truckPlatesMatch } from '@/records/trucks/plates';

import { NoInvoicesError } from '../uploads/upload';
import { toMatchRow } from './checkedInvoice';
import { completePaymentOnlyLines, unknownPaymentsText } from './completePaymentOnlyLines';
import { formatCustomerInvoiceStatementReport } from './customerStatementReport';
import { type FoundInvoices, lookupInvoicesForStatementNumbers, type OnSearchProgress } from './invoiceSearch';
import { findBookedInvoiceSpellings } from './invoiceSpelling';
import {
  markPaidByMessage,
  missingPaymentsMessage,
  removeBookedPayments,
  withPaymentAccountName,
  withPaymentDate,
} from './missingPayments';
import { findMissingPaymentOnAccount, paymentOnAccountNote, splitPaymentInListOrder } from './paidOnAccount';
import { readStatementCurrency, withStatementCurrency } from './statementCurrency';
import { belongsToCustomer, resolveCustomer, type StatementCustomer } from './statementCustomer';
import {
  type CustomerStatementCheckResult,
  type CustomerStatementCheckRow,
  type CustomerStatementDraft,
  countStatementRows,
  type UnansweredInvoice,
} from './statementDraft';
import { loadUnlistedInvoices, unlistedInvoicesWarning } from './unlistedInvoices';

type Rows = readonly JsonRecord[];

const PICTURE = /\.(?:jpe?g|png|webp|heic|gif)$/i;
const NOTHING_IN_PICTURE =
  'Hakuna invoice kwenye picha. OCR haijapata namba kama 2026-JUNE001. Pakia Excel (.xlsx) yenye column Invoice Number, au picha wazi zaidi.';
const NOTHING_IN_FILE =
  'Hakuna invoice kwenye statement. Tumia Excel na column Invoice Number, au PDF/picha yenye namba za invoice.';

function checkLine(
  line: CustomerStatementLine,
  { rows, notChecked }: FoundInvoices,
  customer: StatementCustomer,
): CustomerStatementCheckRow {
  const { invoiceNumber: query, truckHint } = line;
  const row = {
    query,
    matches: [],
    statementAmount: line.amount,
    statementAmountUsd: line.amountUsd,
    statementDate: line.date,
    statementTruck: truckHint,
    sharesAmount: line.sharesAmount,
    otherCurrency: line.otherCurrency,
    lacksCurrency: line.lacksCurrency,
    parts: line.parts,
  };
  const found = findInvoicesByNumberQueryStrict(rows, query);
  const own = found.filter((match) =>
    belongsToCustomer(customer, readInvoiceCustomerId(match.row), readInvoiceParty(match.row)),
  );
  const [other] = found;
  if (own.length === 0 && notChecked.includes(query.trim())) return { ...row, status: 'not_checked' };
  if (!other) return { ...row, status: 'not_posted' };
  if (own.length === 0) {
    return {
      ...row,
      status: 'not_posted',
      matches: found.slice(0, 3).map(toMatchRow),
      customerMismatch: true,
      actualCustomer: readInvoiceParty(other.row),
    };
  }
  const plates = own.map((match) => readTruckFromInvoiceRow(match.row));
  const isMissing = ({ truckHint: truck = '' }: StatementPart) =>
    !plates.some((plate) => truckPlatesMatch(plate, truck));
  if (line.parts?.some(isMissing)) return { ...row, status: 'not_posted', matches: own.slice(0, 3).map(toMatchRow) };
  const onTruck = own.filter((match) => {
    const plate = readTruckFromInvoiceRow(match.row);
    return !truckHint || !plate || truckPlatesMatch(plate, truckHint);
  });
  const matches = (onTruck.length > 0 ? onTruck : own).map(toMatchRow);
  return { ...row, matches, status: matches.length > 1 ? 'multiple' : 'posted' };
}

export function checkCustomerInvoiceStatementLines(
  lines: readonly CustomerStatementLine[],
  invoices: Rows,
  customerId: string,
  customerLabel: string,
  { customerWords = customerLabel, notChecked = [] }: { customerWords?: string; notChecked?: readonly string[] } = {},
): CustomerStatementCheckResult {
  const customer = { id: customerId, label: customerLabel, ownWords: customerWords };
  return countStatementRows(
    uniqueStatementLines(lines).map((line) => checkLine(line, { rows: invoices, notChecked }, customer)),
  );
}

/** The books have these invoices, although their answers got lost. They needn't be sent again. */
async function closeAnswered(answered: readonly UnansweredInvoice[]): Promise<void> {
  const paths = new Set(answered.map(({ routeId }) => apiPath`/invoices/${routeId}`));
  const open = answered.length > 0 ? await loadUnconfirmedSubmissions() : [];
  for (const { path, key } of open) if (paths.has(path)) await closeSubmission(key);
}

/** Compares the statement with the books as they are now. */
export async function recheckCustomerStatement(
  token: string,
  draft: CustomerStatementDraft,
): Promise<{ readonly draft: CustomerStatementDraft; readonly invoices: Rows }> {
  const { lines, customerId, customerLabel } = draft;
  const { rows, notChecked } = await lookupInvoicesForStatementNumbers(
    token,
    lines.map(({ invoiceNumber }) => invoiceNumber),
  );
  const result = checkCustomerInvoiceStatementLines(lines, rows, customerId, customerLabel, { ...draft, notChecked });
  const posted = result.rows.flatMap(({ query, status }) =>
    status === 'posted' || status === 'multiple' ? query : [],
  );
  await closeAnswered(draft.unanswered.filter(({ number }) => posted.includes(number)));
  const unanswered = draft.unanswered.filter(({ number }) => !posted.includes(number));
  return { draft: { ...draft, result, unanswered, missingVuzazo: 0 }, invoices: rows };
}

/** Says whether the lines add up to the total of the list. */
function totalText(lines: readonly CustomerStatementLine[]): string {
  const total = readStatementTotals(lines);
  if (!total) return '';
  const [stated, read] = [total.stated, total.read].map((amount) => formatMoneyWhole(amount, total.currency));
  return stated === read
    ? `\n\n✓ Jumla ya mistari ni sawa na jumla ya statement: ${stated}.`
    : `\n\n⚠ Jumla ya statement ni ${stated}, lakini jumla ya mistari niliyosoma ni ${read}.`;
}

interface CheckedStatement {
  readonly message: string;
  /** Text about the payments that the customer reports. */
  readonly payments: string;
  readonly draft: CustomerStatementDraft;
}

export async function runCustomerInvoiceStatementCheck(
  token: string,
  customerQuery: string,
  stated: readonly CustomerStatementLine[],
  {
    fileName,
    words = '',
    head = '',
    onProgress,
  }: { fileName?: string; words?: string; head?: string; onProgress?: OnSearchProgress } = {},
): Promise<CheckedStatement> {
  const read = uniqueStatementLines(stated);
  if (read.length === 0) throw new NoInvoicesError(PICTURE.test(fileName ?? '') ? NOTHING_IN_PICTURE : NOTHING_IN_FILE);
  const { id: customerId, label: customerLabel, ownWords: customerWords } = await resolveCustomer(token, customerQuery);
  const numbers = read.map(({ invoiceNumber }) => invoiceNumber);
  const { rows: known, notChecked } = await lookupInvoicesForStatementNumbers(token, numbers, onProgress);
  const customer = { id: customerId, label: customerLabel, ownWords: customerWords };
  const isOwn = (row: JsonRecord) => belongsToCustomer(customer, readInvoiceCustomerId(row), readInvoiceParty(row));
  const spelled = await findBookedInvoiceSpellings(token, numbers, known, isOwn);
  const rows = [...new Map([...known, ...spelled.rows].map((row) => [fieldText(row.id) || row, row])).values()];
  const inBooks = read.map((line) => ({ ...line, invoiceNumber: spelled.inBooks(line.invoiceNumber) }));
  const stands = withStatementCurrency(inBooks, rows, readStatementCurrency(words));
  const alone = await completePaymentOnlyLines(stands, rows.filter(isOwn), token);
  const told = withPaymentDate(markPaidByMessage(alone.lines, words), rows);
  const lines = await withPaymentAccountName(await removeBookedPayments(told, token), head, token);
  const result = checkCustomerInvoiceStatementLines(lines, rows, customerId, customerLabel, {
    customerWords,
    notChecked,
  });
  const opened = { missingVuzazo: 0, agreedToPost: false, unanswered: [] };
  const onAccount = await findMissingPaymentOnAccount(lines, customerId, token).catch(() => undefined);
  const notListed = await loadUnlistedInvoices(told, isOwn, token);
  const shared = { lines: splitPaymentInListOrder({ lines, result }, onAccount), result, onAccount };
  const report =
    formatCustomerInvoiceStatementReport(customerLabel, result) +
    totalText(stands) +
    unlistedInvoicesWarning(lines, notListed) +
    unknownPaymentsText(alone.unknown);
  return {
    message: report,
    payments: [missingPaymentsMessage(shared), paymentOnAccountNote(shared)].filter(Boolean).join('\n\n'),
    draft: { customerId, customerLabel, customerWords, customerQuery, fileName, ...shared, ...opened, notListed },
  };
}

export function startCustomerInvoiceStatementFromFile(
  token: string,
  customerQuery: string,
  fileName: string,
  lines: readonly CustomerStatementLine[],
  said: { readonly words?: string; readonly head?: string; readonly onProgress?: OnSearchProgress } = {},
) {
  return runCustomerInvoiceStatementCheck(token, customerQuery, lines, { fileName, ...said });
}
