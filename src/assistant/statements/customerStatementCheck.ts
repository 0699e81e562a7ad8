import { toMatchRow } from '@/assistant/statements/invoice-search/checkedInvoice';
import {
  type FoundInvoices,
  lookupInvoicesForStatementNumbers,
  type Progress,
} from '@/assistant/statements/invoice-search/invoiceSearch';
import { spellAsInBooks } from '@/assistant/statements/invoice-search/invoiceSpelling';
import { invoicesNotListed } from '@/assistant/statements/invoice-search/notListed';
import {
  isOfCustomer,
  resolveCustomer,
  type StatementCustomer,
} from '@/assistant/statements/invoice-search/statementCustomer';
import { currencySaid, withCurrencyTold } from '@/assistant/statements/listed-lines/statementCurrency';
import { withOurNumbers } from '@/assistant/statements/listed-lines/theirNumbers';
import {
  othersText,
  withoutTrucksOfOthers,
  withTrucksOfTrailers,
} from '@/assistant/statements/listed-lines/trucksListed';
import { problemsOfMissing, problemsText } from '@/assistant/statements/new-invoices/missingInvoices';
import { claimedText } from '@/assistant/statements/payments/claimedPayments';
import { withAllSent } from '@/assistant/statements/payments/listOfPayments';
import {
  paymentsText,
  withDayOfList,
  withDayOfPayment,
  withOwedOnList,
  withoutBookedPayments,
  withPaidAccount,
  withPaidSaid,
  withRestsProven,
  withSharesInBooks,
} from '@/assistant/statements/payments/paidByCustomer';
import { withClaimsTakenOff } from '@/assistant/statements/payments/paidInAll';
import {
  lackingOnAccount,
  onAccountText,
  sharedOut,
  unknownPaymentsText,
  withPaymentsAlone,
} from '@/assistant/statements/payments/paymentsAlone';
import {
  currencyOfList,
  differencesOf,
  differencesText,
  listsOnlyOpen,
  periodOfList,
} from '@/assistant/statements/questions/heldAgainstBooks';
import { apiPath } from '@/core/http/apiPath';
import { closeSubmission, readSubmissions } from '@/core/http/submissionMemory';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import {
  type CustomerStatementLine,
  type StatementPart,
  totalOfStatement,
  uniqueStatementLines,
} from '@/records/invoices/customer-statements/customerStatementLines';
import { isPaymentAdvice } from '@/records/invoices/customer-statements/paidOnStatement';
import { readInvoiceCustomerId, readInvoiceParty } from '@/records/invoices/invoiceParties';
import { findInvoicesByNumberQueryStrict } from '@/records/invoices/numbers/invoiceNumberMatch';
import { readTruckFromInvoiceRow } from '@/records/invoices/numbers/invoiceNumbers';
import { truckPlatesMatch } from '@/records/trucks/plates';
import { NoInvoices } from '../uploads/upload';
import { formatCustomerInvoiceStatementReport } from './customerStatementReport';
import {
  type CustomerStatementCheckResult,
  type CustomerStatementCheckRow,
  type CustomerStatementDraft,
  lacksOnlyPayments,
  summed,
  type UnansweredInvoice,
} from './statementDraft';

type Rows = readonly JsonRecord[];

const PICTURE = /\.(?:jpe?g|png|webp|heic|gif)$/i;
const NOTHING_IN_PICTURE =
  'Hakuna invoice kwenye picha. OCR haijapata namba kama 2026-JUNE001. Pakia Excel (.xlsx) yenye column Invoice Number, au picha wazi zaidi.';
const NOTHING_IN_FILE =
  'Hakuna invoice kwenye statement. Tumia Excel na column Invoice Number, au PDF/picha yenye namba za invoice.';
const notRead = (numbers: readonly string[]) =>
  `Statement inataja ${numbers.join(', ')}, lakini sikuweza kusoma mistari yake, kwa hiyo sijakagua kitu. Ipakie kama Excel yenye column Invoice Number, lori, tarehe na kiasi.`;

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
    isOfCustomer(customer, readInvoiceCustomerId(match.row), readInvoiceParty(match.row)),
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

/** Which invoices of a statement are in the books, under that customer. */
export function checkCustomerInvoiceStatementLines(
  lines: readonly CustomerStatementLine[],
  invoices: Rows,
  customerId: string,
  customerLabel: string,
  { customerWords = customerLabel, notChecked = [] }: { customerWords?: string; notChecked?: readonly string[] } = {},
): CustomerStatementCheckResult {
  const customer = { id: customerId, label: customerLabel, ownWords: customerWords };
  return summed(uniqueStatementLines(lines).map((line) => checkLine(line, { rows: invoices, notChecked }, customer)));
}

/** An invoice that was sent without an answer has turned up in the books. */
async function closeAnswered(answered: readonly UnansweredInvoice[]): Promise<void> {
  const paths = new Set(answered.map(({ routeId }) => apiPath`/invoices/${routeId}`));
  const open = answered.length > 0 ? await readSubmissions() : [];
  for (const { path, key } of open) if (paths.has(path)) await closeSubmission(key);
}

/** The statement as the books are now. */
export async function checkAgain(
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

const SHEET_OFF =
  '\n\n⚠ Jumla ya karatasi moja hailingani na mistari iliyosomeka: huenda kuna iliyokosekana, iangalie.';

const SHEETS_PROVEN = '\n\n✓ Mistari iliyosomeka inafikia jumla zote za statement.';

/** Says whether all of the list was read: its lines come to its total, and no invoice that it names is missing. */
function proofText(lines: readonly CustomerStatementLine[], unread: readonly string[]): string {
  if (unread.length > 0) return `\n\n⚠ Statement inataja pia ${unread.join(', ')}, na sikuisoma kama mstari: iangalie.`;
  const total = totalOfStatement(lines);
  // Of several sheets, one may not come to its total.
  if (!total && lines.some(({ isUnproven }) => isUnproven)) return SHEET_OFF;
  if (!total) return lines.every(({ isInTotal }) => isInTotal) ? SHEETS_PROVEN : '';
  if (total.isOfEach) return SHEETS_PROVEN;
  const [stated, read] = [total.stated, total.read].map((amount) => formatMoneyWhole(amount, total.currency));
  const other = total.inOther ? ` na ${formatMoneyWhole(total.inOther.read, total.inOther.currency)}` : '';
  return total.isProven
    ? `\n\n✓ Mistari iliyosomeka inafikia jumla ya statement: ${stated}${other}.`
    : `\n\n⚠ Statement inasema jumla ${stated}, mistari iliyosomeka ni ${read}.`;
}

function withProof(
  lines: readonly CustomerStatementLine[],
  unread: readonly string[],
): readonly CustomerStatementLine[] {
  const isProven = unread.length === 0 && (totalOfStatement(lines)?.isProven ?? true);
  return isProven ? lines : lines.map((line) => ({ ...line, isUnproven: true }));
}

interface SaidOfStatement {
  /** Beside the file. */
  readonly words?: string;
  readonly head?: string;
  /** The numbers on all of its sheets. */
  readonly listed?: readonly string[];
  /** Those that stand in none of the lines. */
  readonly unread?: readonly string[];
  /** Rows with a truck of which nothing was read. */
  readonly unreadRows?: readonly string[];
  readonly onProgress?: Progress;
}

/** What they lack stands in the report, and what they say to have paid below it. */
export function differencesBelow(draft: CustomerStatementDraft): string {
  const text = differencesText(differencesOf(draft), ['another amount', 'paid with us', 'only ours']);
  return [text, claimedText(draft)].map((each) => each && `\n\n${each}`).join('');
}

interface CheckedStatement {
  readonly message: string;
  /** What the customer says that it has paid. */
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
    listed = [],
    unread = [],
    unreadRows = [],
    onProgress,
  }: { fileName?: string } & SaidOfStatement = {},
): Promise<CheckedStatement> {
  const unique = uniqueStatementLines(stated);
  if (unique.length === 0) {
    if (unread.length > 0) throw new NoInvoices(notRead(unread));
    throw new NoInvoices(PICTURE.test(fileName ?? '') ? NOTHING_IN_PICTURE : NOTHING_IN_FILE);
  }
  const { id: customerId, label: customerLabel, ownWords: customerWords } = await resolveCustomer(token, customerQuery);
  const customer = { id: customerId, label: customerLabel, ownWords: customerWords };
  const read = await withOurNumbers(await withTrucksOfTrailers(unique, token), customer, token);
  const numbers = read.map(({ invoiceNumber }) => invoiceNumber);
  const { rows: known, notChecked } = await lookupInvoicesForStatementNumbers(token, numbers, onProgress);
  const isOwn = (row: JsonRecord) => isOfCustomer(customer, readInvoiceCustomerId(row), readInvoiceParty(row));
  const spelled = await spellAsInBooks(token, numbers, known, isOwn);
  const rows = [...new Map([...known, ...spelled.rows].map((row) => [fieldText(row.id) || row, row])).values()];
  const inBooks = read.map((line) => ({ ...line, invoiceNumber: spelled.inBooks(line.invoiceNumber) }));
  const whole = withProof(withCurrencyTold(inBooks, rows, currencySaid(words)), unread);
  const { lines: stands, plates: ofOthers } = await withoutTrucksOfOthers(whole, token);
  const alone = await withPaymentsAlone(stands, rows.filter(isOwn), token);
  const rests = withRestsProven(alone.lines, rows);
  const sentOnly = withAllSent(rests, rows, [head, fileName, words].join(' · '));
  const said = withSharesInBooks(withPaidSaid(sentOnly, words), rows);
  const told = withOwedOnList(withDayOfList(withDayOfPayment(said, rows), head));
  const isOfPayments =
    told.every(({ paid, paidInBooks }) => paid || paidInBooks) ||
    (told.some(({ paid }) => paid) && isPaymentAdvice(`${head} ${words}`));
  const resultOf = (listed: readonly CustomerStatementLine[]) =>
    checkCustomerInvoiceStatementLines(listed, rows, customerId, customerLabel, { customerWords, notChecked });
  // Less what they have kept back, it may be another payment than the one that the books have.
  const sent = withClaimsTakenOff({ lines: told, result: resultOf(told) });
  const booked = await withoutBookedPayments(sent, token, isOfPayments);
  const lines = await withPaidAccount(booked, head, rows, token);
  const result = resultOf(lines);
  const onAccount = await lackingOnAccount(lines, customerId, token).catch(() => undefined);
  const notListed = isOfPayments ? [] : await invoicesNotListed(told, isOwn, token, listed);
  const shared = { lines: sharedOut({ lines, result }, onAccount), result, onAccount };
  const opened = { missingVuzazo: 0, agreedToPost: false, unanswered: [] };
  const about = {
    isOfPayments,
    listsOpen: listsOnlyOpen(head, { lines, result }),
    period: periodOfList(head, words),
    currency: currencyOfList(head, words, { lines }),
  };
  const draft = {
    customerId,
    customerLabel,
    customerWords,
    customerQuery,
    fileName,
    ...shared,
    ...opened,
    ...about,
    notListed,
    unread,
    unreadRows,
  };
  // Of a list of payments, those that the books lack come first.
  const isFound = isOfPayments && lacksOnlyPayments(draft) && result.rows.every(({ status }) => status === 'posted');
  const report = [
    !isFound && formatCustomerInvoiceStatementReport(customerLabel, result, stands, unreadRows),
    problemsText(await problemsOfMissing(token, draft)),
    othersText(ofOthers),
    proofText(whole, unread),
    differencesBelow(draft),
    unknownPaymentsText(alone.unknown),
  ]
    .filter(Boolean)
    .join('')
    .trimStart();
  return {
    message: report,
    payments: [paymentsText(shared), onAccountText(shared)].filter(Boolean).join('\n\n'),
    draft,
  };
}

/** The check of a file that was handed over. */
export function startCustomerInvoiceStatementFromFile(
  token: string,
  customerQuery: string,
  fileName: string,
  lines: readonly CustomerStatementLine[],
  said: SaidOfStatement = {},
) {
  return runCustomerInvoiceStatementCheck(token, customerQuery, lines, { fileName, ...said });
}
