import { requireNoDuplicate } from '@/core/http/confirmPossibleDuplicate';
import { parseApiError } from '@/core/http/errorSentences';
import { requireBooked } from '@/core/http/requireBooked';
import { submitOnce } from '@/core/http/submissionMemory';
import { isUnconfirmedWriteError } from '@/core/http/unconfirmedWrite';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { parseExpenseWholeAmount } from '@/core/money/typedAmounts';
import { buildRouteExpenseSubmission } from '@/finance/expenses/route/buildRouteExpenseSubmission';
import { showAlert } from '@/platform/dialogs';
import { readRouteFromToCorridor } from '@/records/tracking/trackingFacts';
import type { ReloadHandler } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { readReferenceList } from '@/resource-list/engine/referenceLists';
import { closeDatedForm } from '@/resource-list/forms/datedForms';
import { isSending, sendForm } from '@/resource-list/forms/sendForm';
import { correctEarlierRecords } from '@/resource-list/forms/submitBookingForm';
import { confirmAction } from '@/ui/dialogs/confirmAction';
import { buildEarlierRecord, type EarlierRecord } from '@/ui/submissions/earlierRecord';

import { changeExpenseBatchLine, getRoutesAndTrips, removeExpenseBatchLine } from './batchViewModel';
import {
  type BatchLineRoute,
  looksLikeIsoDate,
  newSupplierExpenseBatchLineId,
  resolveRouteForBatchExpenseLine,
  type SupplierExpenseBatchLine,
} from './expenseBatchLines';
import { checkSupplierExpenseForm } from './postSupplierExpense';
import { getSupplierExpenseForm, loadRoutesAndTrips } from './supplierComposer';
import { buildSupplierExpenseLine } from './supplierExpenseBody';
import type { SupplierExpenseDraft } from './supplierExpenseDraft';

interface MatchedLine extends BatchLineRoute {
  readonly line: SupplierExpenseBatchLine;
}

interface MatchedBatch {
  readonly matched: readonly MatchedLine[];
  /** Why some lines can't be posted, with one sentence for each. */
  readonly skipped: readonly string[];
}

interface BatchResult {
  readonly booked: number;
  /** How many of the booked lines had already been sent before. */
  readonly repeated: number;
  readonly failures: readonly string[];
  /** The first failure after which the line may have been recorded anyway. */
  readonly unclear: string | undefined;
  /** Lines that an earlier attempt booked with other values. */
  readonly earlier: readonly EarlierLine[];
  readonly amount: string;
}

interface EarlierLine extends EarlierRecord {
  readonly lineId: string;
}

/** Posts the same bill for each line. Only booked lines disappear from the form. */
export async function postSupplierExpenseBatch(list: OpenList, supplier: Row, reload: ReloadHandler): Promise<void> {
  if (isSending(list) || !checkSupplierExpenseForm(list, supplier)) return;
  const done: { result?: BatchResult } = {};
  await sendForm(list, {
    async send(token) {
      await loadRoutesAndTrips(list, true);
      // Check again, because the user may have changed the form during the load.
      if (!checkSupplierExpenseForm(list, supplier)) return;
      const { draft } = getSupplierExpenseForm(list, supplier).state;
      const batch = matchLines(list, supplier, draft.lines);
      if (!batch || !(await isConfirmed(batch, amountOf(draft)))) return;
      done.result = await postLines(list, supplier, draft, batch.matched, token);
      const left = done.result.failures.length + done.result.earlier.length + batch.skipped.length;
      if (left === 0) closeDatedForm(getSupplierExpenseForm(list, supplier), 'expense_date');
    },
    reload: async () => {},
    failure: ['Failed', 'Could not create batch expenses.'],
  });
  const { result } = done;
  if (!result) return;
  void reload();
  if (result.booked + result.failures.length > 0) await tellResult(result);
  if (result.earlier.length === 0 || !(await correctEarlierRecords(list, result.earlier, { reload }))) return;
  for (const { lineId } of result.earlier) removeExpenseBatchLine(list, supplier, lineId);
}

function amountOf({ amount, expense_currency }: SupplierExpenseDraft): string {
  return formatMoneyWhole(parseExpenseWholeAmount(amount) ?? 0, expense_currency.toUpperCase());
}

/** Finds the route of each line, and marks lines that have none. Null if no line can be posted. */
function matchLines(list: OpenList, supplier: Row, lines: readonly SupplierExpenseBatchLine[]): MatchedBatch | null {
  const { error } = readReferenceList(list, 'routes');
  if (error) {
    void showAlert('No routes', error);
    return null;
  }
  const ways = getRoutesAndTrips(list);
  const noRoute =
    readReferenceList(list, 'trips').error ??
    'no route for this truck/trip date. Check Trips start date for that month.';
  const matched: MatchedLine[] = [];
  const skipped: string[] = [];
  const judged = lines.map((line, at) => {
    const { truck_filter_id, truck_query, expense_date } = line;
    const skip = (facts: readonly string[], reason: string) => {
      skipped.push(`Line ${at + 1}${facts.length > 0 ? ` (${facts.join(', ')})` : ''}: ${reason}`);
      return { ...line, problem: reason.charAt(0).toUpperCase() + reason.slice(1) };
    };
    if (!truck_filter_id) return skip([], 'choose a truck.');
    if (!looksLikeIsoDate(expense_date)) return skip([truck_query], 'invalid expense date.');
    const found = resolveRouteForBatchExpenseLine(line, ways);
    if (!found) return skip([truck_query, expense_date], noRoute);
    matched.push({ line, ...found });
    return { ...line, problem: '' };
  });
  getSupplierExpenseForm(list, supplier).updateDraft({ lines: judged });
  if (matched.length > 0) return { matched, skipped };
  void showAlert('No routes', skipped.join('\n'));
  return null;
}

function isConfirmed({ matched, skipped }: MatchedBatch, amount: string): Promise<boolean> {
  const lines = matched.map(
    ({ line, route }) =>
      `• ${line.truck_query} · ${line.expense_date} · ${readRouteFromToCorridor(route) || 'route'} · ${amount}`,
  );
  const texts = [`${matched.length} line(s) will be posted (same amount each):`, '', ...lines];
  if (skipped.length > 0) texts.push('', 'Skipped:', ...skipped);
  const title = skipped.length > 0 ? 'Post partial batch?' : 'Post batch expenses?';
  return confirmAction(title, texts.join('\n'), { confirmText: 'Post' });
}

/** Posts one line after the other, even if one fails. */
async function postLines(
  list: OpenList,
  supplier: Row,
  draft: SupplierExpenseDraft,
  matched: readonly MatchedLine[],
  token: string,
): Promise<BatchResult> {
  const failures: string[] = [];
  const earlier: EarlierLine[] = [];
  let [booked, repeated] = [0, 0];
  let unclear: string | undefined;
  for (const { line, routeId } of matched) {
    const { lineId, truck_query, expense_date: day } = line;
    const expense = buildSupplierExpenseLine(draft, { routeId, day, key: `sup-batch-${lineId}` });
    try {
      const submission = { ...buildRouteExpenseSubmission(token, expense), form: lineId };
      await requireNoDuplicate(submission);
      const outcome = requireBooked(await submitOnce(token, submission));
      if (outcome.status === 'booked') {
        booked += 1;
        if (outcome.isRepeat) repeated += 1;
        removeExpenseBatchLine(list, supplier, lineId);
      } else {
        // With a new id, the line is booked as a separate expense if the user posts it again.
        const anotherId = newSupplierExpenseBatchLineId();
        changeExpenseBatchLine(list, supplier, lineId, {
          lineId: anotherId,
          problem: 'This line was already recorded with other values.',
        });
        earlier.push({ ...buildEarlierRecord(outcome, expense.body, submission.correctable), lineId: anotherId });
      }
    } catch (error) {
      const reason = parseApiError(error, 'Failed');
      const failure = `${truck_query} · ${day}: ${reason}`;
      failures.push(failure);
      if (isUnconfirmedWriteError(error)) unclear ??= failure;
      changeExpenseBatchLine(list, supplier, lineId, { problem: reason });
    }
  }
  return { booked, repeated, failures, unclear, earlier, amount: amountOf(draft) };
}

function tellResult({ booked, repeated, failures, unclear, amount }: BatchResult): Promise<void> {
  if (booked === 0) return showAlert(unclear ? 'Not confirmed' : 'Failed', unclear ?? failures[0]);
  const once = repeated > 0 ? `\n${repeated} of these had been sent before. Nothing was recorded twice.` : '';
  if (failures.length > 0) {
    const failed = `${unclear ? 'Failed or unconfirmed' : 'Failed'} ${failures.length}:`;
    const text = [`Created ${booked} expense(s). ${failed}`, ...failures.slice(0, 3)].join('\n') + once;
    return showAlert('Partially posted', text);
  }
  return showAlert('Success', `Created ${booked} supplier expense(s) — ${amount} on each line.${once}`);
}
