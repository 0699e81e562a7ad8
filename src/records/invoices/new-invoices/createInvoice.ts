import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedArrayQuiet } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { formatOutcomeMessage } from '@/core/http/formatOutcomeMessage';
import { closeSubmission, loadUnconfirmedSubmissions, submitOnce } from '@/core/http/submissionMemory';
import { readBookedFields, toStoredContent, type UnconfirmedSubmission } from '@/core/http/unconfirmedSubmission';
import { UNCONFIRMED_WRITE_MESSAGE } from '@/core/http/unconfirmedWrite';
import { isSameData } from '@/core/json/isSameData';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { fetchCompleteList } from '@/core/server-calls/pagedLists';
import {
  readRegistrationPersonId,
  registrationPersonLabel,
  resolveInvoicePersonForRoute,
} from '@/records/invoices/invoicePersons';
import {
  detectRouteInvoiceDuplicate,
  type InvoiceNumberResolution,
  mapInvoiceCreateApiError,
  type NumberedInvoiceDraft,
  resolveInvoiceNumberForRegistration,
} from '@/records/invoices/numbers/invoiceNumbers';
import {
  type BatchInvoiceLine,
  buildInvoiceCreateRequest,
  type InvoiceFieldErrors,
  invoicePersonRouteCustomerHint,
  type ManualInvoiceDraft,
  validateManualInvoiceDraft,
} from './manualInvoice';

type Invoices = readonly JsonRecord[];

interface CreatedInvoice {
  readonly ok: true;
  /** Tells the user if the invoice got another number than the typed one. */
  readonly adjustmentNote: string | null;
  readonly customerHint: string | null;
  readonly created: JsonRecord;
}

interface RefusedInvoice {
  readonly ok: false;
  /** `unconfirmed`: we don't know whether the invoice was saved. */
  readonly phase: 'blocked' | 'api' | 'unconfirmed';
  readonly message: string;
}

export type ManualInvoiceCreateResult =
  | CreatedInvoice
  | RefusedInvoice
  | { readonly ok: false; readonly phase: 'validation'; readonly fieldErrors: InvoiceFieldErrors };

export interface FailedBatchLine {
  readonly routeId: string;
  readonly routeLabel: string;
  readonly message: string;
  /** The invoice may have been saved anyway. */
  readonly isUnconfirmed?: boolean;
}

export interface ManualInvoiceBatchResult {
  readonly posted: number;
  readonly failed: readonly FailedBatchLine[];
  readonly notes: readonly string[];
}

export type SharedInvoiceValues = Omit<ManualInvoiceDraft, 'invoice_number' | 'amount' | 'amount_tzs'>;

/** The fields that we compare between the server's answer and what we sent. */
const INVOICE_FACTS = ['invoice_number', 'invoice_person', 'invoice_date', 'total_amount', 'total_amount_usd'];
const INVOICE_ROUTE_ID = fieldList('route_id', 'route.id');

/** Sends one invoice. If the existing invoices can't be loaded, this fails and nothing is sent. */
export async function submitManualInvoiceCreate(input: {
  readonly token: string;
  readonly routeId: string;
  readonly route?: JsonRecord | null;
  readonly draft: ManualInvoiceDraft;
  readonly invoices?: Invoices;
  /** Id of the form in which the invoice was typed. By default, each route has its own. */
  readonly form?: string;
  /** Allows an invoice in dollars without its amount in shillings. */
  readonly mayLackShillings?: boolean;
}): Promise<ManualInvoiceCreateResult> {
  const { token, routeId, route, draft, form, mayLackShillings } = input;
  const { amount_tzs: lacksShillings, ...otherErrors } = validateManualInvoiceDraft(draft);
  const isAllowed = !lacksShillings || (mayLackShillings && !draft.amount_tzs);
  const fieldErrors = isAllowed ? otherErrors : { ...otherErrors, amount_tzs: lacksShillings };
  if (Object.keys(fieldErrors).length > 0) return { ok: false, phase: 'validation', fieldErrors };
  const duplicate = detectRouteInvoiceDuplicate({}, route);
  if (duplicate) return { ok: false, phase: 'blocked', message: duplicate };

  const invoices = input.invoices ?? (await fetchCompleteList(token, '/invoices'));
  const written = await writeInvoice(token, routeId, draft, invoices, form);
  if (!written.ok) return written;
  return { ...written, customerHint: invoicePersonRouteCustomerHint(route, personLabel(draft)) };
}

function personLabel(draft: ManualInvoiceDraft): string {
  return (draft.invoice_person_label ?? draft.invoice_person).trim();
}

async function writeInvoice(
  token: string,
  routeId: string,
  draft: ManualInvoiceDraft,
  invoices: Invoices,
  typedIn?: string,
): Promise<CreatedInvoice | RefusedInvoice> {
  const path = apiPath`/invoices/${routeId}`;
  const earlier = (await loadUnconfirmedSubmissions()).find((open) => open.path === path);
  // Must come before the number is checked, because the earlier attempt may have taken it.
  const settled = earlier && (await settleEarlier(earlier, routeId, draft, invoices));
  if (settled) return settled;

  const typed: NumberedInvoiceDraft = {
    invoiceNumber: draft.invoice_number.trim(),
    invoicePersonId: draft.invoice_person.trim(),
    invoicePersonLabel: personLabel(draft),
  };
  const numbered: InvoiceNumberResolution<NumberedInvoiceDraft> = resolveInvoiceNumberForRegistration(typed, invoices);
  const { adjustmentNote, blockedReason } = numbered;
  if (blockedReason) return blocked(blockedReason);
  const request = buildInvoiceCreateRequest(draft, numbered.draft.invoiceNumber ?? '');
  const outcome = await submitOnce(token, {
    path,
    content: request,
    title: `Invoice ${fieldText(request.invoice_number)}`,
    // All attempts for a route share a key, so that it gets only one invoice.
    form: earlier?.form || typedIn || path,
    judge: earlier && ((answer) => ({ bookedFields: readBookedFields(answer, INVOICE_FACTS) })),
  });
  switch (outcome.status) {
    case 'booked': {
      const invoice = isJsonRecord(outcome.answer) ? outcome.answer : { id: `local-${Date.now()}`, status: 'open' };
      return createdInvoice(routeId, request, invoice, adjustmentNote);
    }
    case 'booked before':
      return blocked(earlierText(outcome.bookedFields ?? {}));
    case 'unknown': {
      const invoice = findInvoice(await fetchCompleteList(token, '/invoices').catch(() => []), routeId, request);
      if (!invoice) return { ok: false, phase: 'unconfirmed', message: UNCONFIRMED_WRITE_MESSAGE };
      await closeSubmission(outcome.unconfirmed.key);
      return createdInvoice(routeId, request, invoice, adjustmentNote);
    }
    case 'refused': {
      const message = parseApiError(outcome.error, 'Failed to create invoice.');
      return { ok: false, phase: 'api', message: mapInvoiceCreateApiError(message, typed) };
    }
    case 'held':
      return blocked(formatOutcomeMessage(outcome, '')[1]);
  }
}

function createdInvoice(
  routeId: string,
  request: JsonRecord,
  invoice: JsonRecord,
  adjustmentNote: string | null = null,
): CreatedInvoice {
  // The answer may lack some of the fields that we sent.
  const created = { ...request, ...invoice, route_id: invoice.route_id ?? routeId };
  return { ok: true, adjustmentNote, customerHint: null, created };
}

const blocked = (message: string): RefusedInvoice => ({ ok: false, phase: 'blocked', message });

/** Looks for an earlier, unconfirmed invoice of this route among the saved ones. Null if it isn't there. */
async function settleEarlier(
  { key, contents }: UnconfirmedSubmission,
  routeId: string,
  draft: ManualInvoiceDraft,
  invoices: Invoices,
): Promise<CreatedInvoice | RefusedInvoice | null> {
  const written = contents.flatMap((sent) => {
    const invoice = findInvoice(invoices, routeId, sent);
    return invoice ? { sent, invoice } : [];
  });
  const [first] = written;
  if (!first) return null;
  await closeSubmission(key);
  const { sent, invoice } = first;
  const number = fieldText(sent.invoice_number);
  // The number may have got zeros in front.
  const isSameNumber = number.replace(/^0+/, '') === draft.invoice_number.trim().replace(/^0+/, '');
  const isAsTyped = isSameNumber && isSameData(toStoredContent(buildInvoiceCreateRequest(draft, number)), sent);
  return isAsTyped ? createdInvoice(routeId, sent, invoice) : blocked(earlierText(invoice));
}

function earlierText({ invoice_number }: JsonRecord): string {
  return `Nothing was saved now, because an earlier attempt was already saved as invoice ${fieldText(invoice_number)}. If that invoice is wrong, correct it in the invoice list.`;
}

/** Finds the invoice that was sent. */
function findInvoice(invoices: Invoices, routeId: string, { invoice_number }: JsonRecord): JsonRecord | undefined {
  return invoices.find(
    (invoice) =>
      firstPresentText(invoice, INVOICE_ROUTE_ID) === routeId &&
      fieldText(invoice.invoice_number) === fieldText(invoice_number),
  );
}

/**
 * Sends one invoice after another, because each number is checked against those just saved. If one fails, the others
 * are sent anyway.
 */
export async function submitManualInvoiceBatchCreate(input: {
  readonly token: string;
  readonly shared: SharedInvoiceValues;
  readonly lines: readonly BatchInvoiceLine[];
}): Promise<ManualInvoiceBatchResult> {
  const { token, shared } = input;
  const lines = input.lines.filter(({ selected }) => selected !== false);
  const failed: FailedBatchLine[] = [];
  const notes: string[] = [];
  const fail = ({ routeId, routeLabel }: BatchInvoiceLine, message: string, isUnconfirmed = false) =>
    failed.push({ routeId, routeLabel, message, isUnconfirmed });
  if (!shared.invoice_date.trim()) {
    for (const line of lines) fail(line, 'Invoice date is required.');
    return { posted: 0, failed, notes };
  }
  if (lines.length === 0) return { posted: 0, failed, notes };

  let invoices = await fetchCompleteList(token, '/invoices');
  const needsPersons = lines.some((line) => !line.invoice_person?.trim() && line.route);
  const persons = needsPersons ? await fetchAuthedArrayQuiet('/registration-names', token) : [];
  let posted = 0;
  for (const line of lines) {
    const result = await submitManualInvoiceCreate({
      token,
      routeId: line.routeId,
      route: line.route,
      draft: draftOfLine(line, shared, persons),
      invoices,
    });
    if (!result.ok) {
      fail(line, refusalInOneLine(result), result.phase === 'unconfirmed');
      continue;
    }
    posted += 1;
    invoices = [...invoices, result.created];
    if (result.adjustmentNote) notes.push(`${line.routeLabel}: ${result.adjustmentNote}`);
  }
  return { posted, failed, notes };
}

function refusalInOneLine(result: Exclude<ManualInvoiceCreateResult, CreatedInvoice>): string {
  if (result.phase === 'validation') return Object.values(result.fieldErrors).join(' ');
  return result.phase === 'unconfirmed' ? `Not confirmed. ${result.message}` : result.message;
}

function draftOfLine(
  line: BatchInvoiceLine,
  shared: SharedInvoiceValues,
  persons: readonly JsonRecord[],
): ManualInvoiceDraft {
  const { invoice_number, amount, amount_tzs, route } = line;
  const chosen = line.invoice_person?.trim() || shared.invoice_person.trim();
  const found = !chosen && route ? resolveInvoicePersonForRoute(route, persons) : null;
  const label = line.invoice_person_label?.trim() || shared.invoice_person_label?.trim() || chosen;
  return {
    ...shared,
    invoice_number,
    amount,
    amount_tzs,
    invoice_person: found ? readRegistrationPersonId(found) : chosen,
    invoice_person_label: (found && registrationPersonLabel(found)) || label,
  };
}
