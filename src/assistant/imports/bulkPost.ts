/*
 * Sends the lines that the user has agreed to, one after another, and turns the answers into a
 * report and the next state of the import. `executeBulkPost` takes the reviewed plan, reloads the
 * books if they are stale, and hands `postRows` the lines that are ready both before and after.
 * Rows are known by their position from 0, which also travels as the `item` of a request and leads
 * its answer back to the row. Outcomes stand in the order of the positions sent, and the report
 * depends on that. The session ends as null once no line is left to ask about or send again.
 */
import { apiPath } from '@/core/http/apiPath';
import { parseApiError } from '@/core/http/errorSentences';
import { isUnconfirmedWriteError } from '@/core/http/unconfirmedWrite';
import { fieldText } from '@/core/json/jsonRecord';
import { roundToCents } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { removeGeneratedDescription } from '@/records/documents/expenseFileRow';
import { expensePaymentPayload } from '@/records/funding/expensePaymentDraft';
import { dateInRouteRange } from '@/records/invoices/route-invoices/invoiceRouteMatch';

import { type BookedRecord, confirmAndPost, type SendOnce } from '../money/confirmAndPost';
import { findDraftResendTime } from '../money/unconfirmedMessages';
import { isBankChargeRow, postChargeAsWithdrawal } from './bankChargeRows';
import { areBooksFresh, INCOMPLETE_BOOKS_MESSAGE, reloadBooks } from './books';
import { buildBulkReviewPlan, countIssuesByStatus, formatDuplicateLines, selectImportRows } from './bulkReview';
import { countRowsBySupplier, importTruckLabel } from './importTexts';
import type { ExpenseImportRow, ExpenseImportSession, ImportReply, LinePayer, SaveImport } from './importTypes';
import { postMonthlyRow } from './monthlyLines';
import { requestKey } from './requestKey';
import { routeById, routeDateRangeLabel } from './routeResolution';

const MOST_FAILURES = 10;
/** After this many lines in a row without an answer, we stop sending. */
const LINE_IS_DOWN = 3;

/**
 * What became of one line. "unknown" means that it was sent and may have been saved, while "not
 * sent" means that it was never tried because the connection seemed down.
 */
type LineOutcome =
  | { readonly status: 'booked' }
  /** The server already had this expense, so nothing new was booked. */
  | { readonly status: 'there before' }
  | { readonly status: 'refused'; readonly reason: string }
  | { readonly status: 'unknown' }
  | { readonly status: 'not sent' };

/** Throws an error with the reason if the line can't be booked on its trip. */
function assertExpenseRouteInDateRange(
  { file, routeId }: ExpenseImportRow,
  routes: ExpenseImportSession['routesCatalog'],
): void {
  // The lookup comes first, but its result is judged after the checks for a missing id and a
  // missing date, so that the user reads the most basic reason.
  const route = routeById(routes, routeId);
  if (!routeId) throw new Error('Route lazima ijulikane kabla ya kuchapisha.');
  if (!file.expenseDate) throw new Error('Tarehe ya expense haijulikani.');
  if (!route) throw new Error('Route haipo kwenye mfumo.');
  if (!dateInRouteRange(file.expenseDate, route)) {
    throw new Error(
      `Expense tarehe ${file.expenseDate} haiko ndani ya route (${routeDateRangeLabel(route)}). Chagua route nyingine ` +
        'au badilisha tarehe.',
    );
  }
}

/** The payment fields that the expense form sends, too. */
function paymentOf({ id, isCash }: LinePayer, payDate: string) {
  const funding = isCash ? 'cash' : 'bank';
  return expensePaymentPayload({
    intent: 'record_payment',
    funding,
    sourceId: id,
    sourceQuery: '',
    amount: '',
    payDate,
  });
}

function postExpenseRow(sendOnce: SendOnce, row: ExpenseImportRow, item: string, token: string): Promise<BookedRecord> {
  const { file, routeId, expenseTypeId, expenseTypeLabel, supplierId, paidBy, dollars } = row;
  const title = `${importTruckLabel(row)} · ${file.expenseDate} · ${formatMoneyWhole(file.total)}`;
  // Without a payer no payment fields are sent at all, which is the case that the review announces
  // as debt.
  const payment = paidBy ? paymentOf(paidBy, file.expenseDate) : {};
  // Bank charges and monthly costs have no trip, so they must branch off before the check for a
  // route and an expense type below.
  if (isBankChargeRow(row)) return postChargeAsWithdrawal(sendOnce, row, { token, title, item });
  if (row.monthly) return postMonthlyRow(sendOnce, row, { token, title, item, payment });
  // The key is built from the facts of the line, so sending the same line again gives the same
  // key. It goes out both as `client_request_id` and as `newKey`.
  const key = requestKey(row);
  if (!routeId || !expenseTypeId || !key) throw new Error('Missing route or expense type.');
  // In dollars the total is sent beside the rounded price, because the price alone may not give it
  // back: 100 dollars for 3 items is 33.33 each, which makes 99.99.
  const content = {
    expense_type_id: expenseTypeId,
    item_number: file.qty,
    // Accounts that pay lines hold shillings, so only unpaid lines are booked in dollars.
    ...(dollars && !paidBy
      ? {
          item_price: roundToCents(dollars.total / file.qty),
          total_amount: dollars.total,
          expense_currency: 'usd',
          exchange_rate_tzs_per_usd: dollars.rate,
        }
      : { item_price: file.unitPrice, total_amount: file.total, expense_currency: 'tzs' }),
    description: removeGeneratedDescription(file.description) || expenseTypeLabel || 'Imported expense',
    expense_date: file.expenseDate,
    ...(supplierId && { supplier_id: supplierId }),
    ...payment,
    client_request_id: key,
  };
  return sendOnce.submit({ path: apiPath`/expenses/${routeId}`, content, title, newKey: key }, item);
}

function withBooked(open: ExpenseImportSession, booked: readonly BookedRecord[]): ExpenseImportSession {
  // `item` was written as `String(position)`, so `Number` turns it back into the index of the row.
  const answered = new Map(booked.map((each) => [Number(each.item), each]));
  const rows = open.rows.map((row, position): ExpenseImportRow => {
    const answer = answered.get(position);
    if (!answer) return row;
    // An empty id becomes undefined, so that the row doesn't claim a match with a blank expense.
    const matchedExpenseId = fieldText(answer.record.id) || undefined;
    return { ...row, status: 'posted_ok', isBooked: true, onTruck: true, routeConfirmed: true, matchedExpenseId };
  });
  return { ...open, rows };
}

/** Sends each line once. A refused line doesn't stop the rest. */
export async function postRows(
  open: ExpenseImportSession,
  positions: readonly number[],
  token: string,
  keep?: SaveImport,
): Promise<{ readonly session: ExpenseImportSession; readonly outcomes: readonly LineOutcome[] }> {
  // Ids of expenses that were in the books or matched to a row before this run. An answer with one
  // of these ids is no new booking.
  const known = new Set([...open.systemExpenses.map(({ id }) => id), ...open.rows.map((row) => row.matchedExpenseId)]);
  const outcomes: LineOutcome[] = [];
  // Counts lines in a row that ended without a clear answer, and is shared by all calls of `post`.
  let lostInRow = 0;

  async function post(sendOnce: SendOnce, position: number): Promise<LineOutcome> {
    const row = open.rows[position];
    // Once three lines in a row are lost, the count no longer changes, so the rest of the run is
    // "not sent". With seven lines and the third to fifth lost, the last two stay behind.
    if (!row || lostInRow >= LINE_IS_DOWN) return { status: 'not sent' };
    try {
      // Monthly costs and bank charges aren't tied to a trip, so its dates can't refuse them.
      if (!row.monthly && !isBankChargeRow(row)) assertExpenseRouteInDateRange(row, open.routesCatalog);
      const { record, isEarlier } = await postExpenseRow(sendOnce, row, String(position), token);
      lostInRow = 0;
      const id = fieldText(record.id);
      const isNew = !isEarlier && !(id && known.has(id));
      // Remembering the id also covers this run: if two lines are answered with the same expense,
      // the second is "there before" and isn't counted as new.
      known.add(id);
      return { status: isNew ? 'booked' : 'there before' };
    } catch (error) {
      const isLost = isUnconfirmedWriteError(error);
      // Any other error starts the count again, since just an unbroken run of lost answers stops
      // the sending.
      lostInRow = isLost ? lostInRow + 1 : 0;
      // An error is returned as an outcome and not thrown, which lets the loop go on with the next
      // line.
      return isLost ? { status: 'unknown' } : { status: 'refused', reason: parseApiError(error, 'Unknown error') };
    }
  }

  // If the app is closed while lines are sent, `booksReadAt: 0` makes it reload the books to see which lines arrived.
  const save = async (now: ExpenseImportSession) => keep?.({ ...now, booksReadAt: 0, sending: positions });
  await save(open);
  // The reloaded books have expenses only, so each bank charge is saved when it is booked.
  async function saveCharge(answered: readonly BookedRecord[]): Promise<void> {
    // The last answer is the newest one. Without answers the index is NaN, which finds no row, and
    // nothing is saved.
    const row = open.rows[Number(answered.at(-1)?.item)];
    if (row && isBankChargeRow(row)) await save(withBooked(open, answered));
  }
  const { booked } = await confirmAndPost({ token, id: open.postingId, keep: saveCharge }, async (sendOnce) => {
    // Each line is awaited before the next is sent. Sending them together would break both the
    // count of lost lines and the check for known ids.
    for (const position of positions) outcomes.push(await post(sendOnce, position));
  });
  const isNew = ({ status }: LineOutcome) => status === 'booked';
  // The running total grows by new bookings alone: from 4, two "booked" and one "there before"
  // make 6.
  return { session: { ...withBooked(open, booked), posted: open.posted + outcomes.filter(isNew).length }, outcomes };
}

/**
 * Lines of a supplier that the system doesn't know are booked on the trip without one, and the
 * user is warned of it.
 */
function supplierResult(booked: readonly ExpenseImportRow[]): readonly string[] {
  return countRowsBySupplier(booked).map(({ label, isKnown, count }) =>
    isKnown
      ? `Supplier: ${label} — zitaonekana chini ya supplier huyu.`
      : `⚠ Supplier "${label}" haijulikani kwenye mfumo — ${count} zimepost kwenye route TU, si chini ya supplier.`,
  );
}

function listed(title: string, lines: readonly string[]): readonly string[] {
  if (lines.length === 0) return [];
  // The title keeps the full count while the list is cut: of 12 failures, 10 are shown and the
  // last line says that 2 more exist.
  const more = lines.length > MOST_FAILURES ? [`… na ${lines.length - MOST_FAILURES} zingine`] : [];
  return ['', `${title} ${lines.length}:`, ...lines.slice(0, MOST_FAILURES), ...more];
}

/** Posts the lines that are ready, and reports which ones weren't booked. */
export async function executeBulkPost(
  reviewed: ExpenseImportSession,
  token: string,
  keep?: SaveImport,
): Promise<ImportReply> {
  // Taken before the books are reloaded, because this is the list that the user saw when saying
  // yes.
  const wasReady = buildBulkReviewPlan(reviewed).ready;
  const current = areBooksFresh(reviewed) ? reviewed : await reloadBooks(reviewed, token);
  // With incomplete books a line could look unbooked when it isn't, so nothing is sent and the
  // pending yes is cancelled.
  if (!current.booksAreWhole)
    return { message: INCOMPLETE_BOOKS_MESSAGE, session: { ...current, awaitingBulkConfirm: false } };
  const { ready, alreadyPosted } = buildBulkReviewPlan(current);
  // The user has only agreed to lines that the review showed as ready.
  const positions = ready.filter((position) => wasReady.includes(position));
  const { session: sent, outcomes } = await postRows(current, positions, token, keep);

  // `positions` and `outcomes` are read at the same index, so neither may be filtered or sorted
  // before this. A position without an outcome counts as not sent.
  const withOutcome = (...statuses: readonly LineOutcome['status'][]) =>
    positions.filter((_, at) => statuses.includes(outcomes[at]?.status ?? 'not sent'));
  const lineOf = (position: number, reason: string) => {
    const row = sent.rows[position];
    return row ? `${position + 1}. ${importTruckLabel(row)} ${row.file.expenseDate}: ${reason}` : '';
  };
  const refused = positions.flatMap((position, at) => {
    const outcome = outcomes[at];
    return outcome?.status === 'refused' ? lineOf(position, outcome.reason) : [];
  });
  const unknown = withOutcome('unknown').map((position) => lineOf(position, 'mtandao ulikatika kabla ya jibu'));
  const booked = withOutcome('booked');
  const before = withOutcome('there before');
  const notSent = withOutcome('not sent').length;
  // Refused lines count too: they keep their status, so they can be corrected and sent with the
  // next yes.
  const isOpenStill = refused.length + unknown.length + notSent > 0;
  const resendTime = findDraftResendTime(sent.postingId);
  // Planned again from the rows after sending, so that lines booked just now are no longer counted
  // among the open ones.
  const { issues, repeated } = buildBulkReviewPlan(sent);
  const isAsked = issues.length + repeated.length > 0;

  const message = [
    `✓ Bulk post — imefanikiwa ${booked.length} mpya / ${wasReady.length} zilizokuwa tayari kuchapishwa.`,
    `Tayari ilikuwa imepost (mfumo au STATUS=DONE): ${alreadyPosted.length + before.length}.`,
    ...supplierResult(selectImportRows(sent, booked)),
    ...formatDuplicateLines(sent, repeated),
    ...listed('✗ Imeshindikana', refused),
    ...listed('? Hatuna uhakika kama zimerekodiwa', unknown),
    ...(notSent > 0 ? ['', `Mtandao umekatika: mistari ${notSent} bado haijatumwa.`] : []),
    ...(isOpenStill
      ? [
          '',
          'Andika **ndio** kutuma zilizobaki: hakuna mstari utakaorekodiwa mara mbili. Au ' +
            'rekebisha mstari (mf. "mstari 3 tarehe 2026-04-20"), au "ghairi".',
          ...(resendTime
            ? [`Makato ya benki ambayo hatuna uhakika nayo yatatumwa tena baada ya saa ${resendTime}.`]
            : []),
        ]
      : []),
  ];
  // Skipped lines don't keep the import open. Duplicates do, because the user may still say that
  // one is a separate cost.
  if (!isAsked && !isOpenStill) {
    const end = `Ukaguzi umekamilika — posted: ${sent.posted}, skipped: ${sent.skipped}.`;
    return { message: [...message, '', end].join('\n'), session: null, booked: booked.length };
  }
  // The hint about trips is added just when one of the open lines lacks a definite route.
  const isOfTrips = selectImportRows(sent, issues).some(
    ({ status }) => status === 'pick_route' || status === 'missing_route',
  );
  const byHand = [
    '',
    `Bado mistari ${issues.length} inahitaji mkono — ${countIssuesByStatus(sent, issues)}.`,
    (isOfTrips ? 'Sababu kuu: lori lina GOING + RETURN kwa tarehe moja, au tarehe haiko ndani ya route. ' : '') +
      'Sema "post zote" tena baada ya kusahihisha, au "mstari mmoja".',
  ];
  return {
    message: [...message, ...(issues.length > 0 ? byHand : [])].join('\n'),
    booked: booked.length,
    session: {
      ...sent,
      // An unconfirmed line may have been saved, so the books are reloaded first.
      booksReadAt: isOpenStill ? 0 : sent.booksReadAt,
      awaitingBulkConfirm: isOpenStill,
      awaitingConfirm: false,
      oneByOneMode: false,
      index: issues[0] ?? 0,
    },
  };
}
