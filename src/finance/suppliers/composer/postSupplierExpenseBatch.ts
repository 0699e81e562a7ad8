import { parseApiError } from '@/core/http/errorSentences';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { parseExpenseWholeAmount } from '@/core/money/typedAmounts';
import { postExpenseLine, tellEarlierTries } from '@/finance/expenses/route/postExpenseLine';
import { type BookedLine, readBookedLine } from '@/finance/expenses/route/routeExpenseBody';
import { showAlert } from '@/platform/dialogs';
import { readRouteFromToCorridor } from '@/records/tracking/trackingFacts';
import type { ReadAgain } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { referenceList } from '@/resource-list/engine/referenceLists';
import { isSending, sendForm } from '@/resource-list/forms/sendForm';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import { changeBatchLine, removeBatchLine, truckWays } from './batchDesk';
import { isDay, type RouteOfLine, resolveRouteForBatchExpenseLine, type SupplierExpenseBatchLine } from './batchLines';
import { isCompleteSupplierExpense } from './postSupplierExpense';
import { loadTruckWays, supplierExpenseForm } from './supplierComposer';
import { supplierExpenseLine } from './supplierExpenseBody';
import type { SupplierExpenseDraft } from './supplierExpenseDraft';

interface MatchedLine extends RouteOfLine {
  readonly line: SupplierExpenseBatchLine;
}

interface MatchedBatch {
  readonly matched: readonly MatchedLine[];
  /** Why the other lines can't be posted. */
  readonly skipped: readonly string[];
}

interface BatchResult {
  readonly booked: readonly BookedLine[];
  readonly failures: readonly string[];
  readonly amount: string;
}

/** Posts the same bill on the route of each line. Only what is in the books leaves the form. */
export async function postSupplierExpenseBatch(list: OpenList, supplier: Row, readAgain: ReadAgain): Promise<void> {
  if (isSending(list) || !isCompleteSupplierExpense(list, supplier)) return;
  await sendForm(list, {
    async send(token) {
      await loadTruckWays(list, true);
      // The form stays open to its user during the load.
      if (!isCompleteSupplierExpense(list, supplier)) return null;
      const { draft } = supplierExpenseForm(list, supplier).state;
      const batch = matchLines(list, supplier, draft.lines);
      if (!batch || !(await isConfirmed(batch, amountOf(draft)))) return null;
      const result = await postLines(list, supplier, draft, batch.matched, token);
      if (result.failures.length + batch.skipped.length === 0) supplierExpenseForm(list, supplier).close();
      return result;
    },
    saved(result) {
      if (!result) return;
      void readAgain();
      tellResult(result);
    },
    readAgain: async () => {},
    failure: ['Failed', 'Could not create batch expenses.'],
  });
}

function amountOf({ amount, expense_currency }: SupplierExpenseDraft): string {
  return formatMoneyWhole(parseExpenseWholeAmount(amount) ?? 0, expense_currency.toUpperCase());
}

/** Finds the route of each line; one without a route says why. Null when there is nothing to post. */
function matchLines(list: OpenList, supplier: Row, lines: readonly SupplierExpenseBatchLine[]): MatchedBatch | null {
  const { error } = referenceList(list, 'routes');
  if (error) {
    void showAlert('No routes', error);
    return null;
  }
  const ways = truckWays(list);
  const noRoute =
    referenceList(list, 'trips').error ?? 'no route for this truck/trip date. Check Trips start date for that month.';
  const matched: MatchedLine[] = [];
  const skipped: string[] = [];
  const judged = lines.map((line, at) => {
    const { truck_filter_id, truck_query, expense_date } = line;
    const skip = (facts: readonly string[], reason: string) => {
      skipped.push(`Line ${at + 1}${facts.length > 0 ? ` (${facts.join(', ')})` : ''}: ${reason}`);
      return { ...line, problem: reason.charAt(0).toUpperCase() + reason.slice(1) };
    };
    if (!truck_filter_id) return skip([], 'choose a truck.');
    if (!isDay(expense_date)) return skip([truck_query], 'invalid expense date.');
    const found = resolveRouteForBatchExpenseLine(line, ways);
    if (!found) return skip([truck_query, expense_date], noRoute);
    matched.push({ line, ...found });
    return { ...line, problem: '' };
  });
  supplierExpenseForm(list, supplier).type({ lines: judged });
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

/** One after the other. A failure stays with its line, and the next one goes out all the same. */
async function postLines(
  list: OpenList,
  supplier: Row,
  draft: SupplierExpenseDraft,
  matched: readonly MatchedLine[],
  token: string,
): Promise<BatchResult> {
  const booked: BookedLine[] = [];
  const failures: string[] = [];
  for (const { line, routeId } of matched) {
    const { lineId, truck_query, expense_date: day, unconfirmedRouteId } = line;
    const expense = supplierExpenseLine(draft, { routeId, day, key: `sup-batch-${lineId}`, unconfirmedRouteId });
    const note = (route: string) => changeBatchLine(list, supplier, lineId, { unconfirmedRouteId: route });
    try {
      const entry = readBookedLine(expense, await postExpenseLine(token, expense, note));
      booked.push({ ...entry, isAnother: unconfirmedRouteId !== '' && entry.isAnother });
      removeBatchLine(list, supplier, lineId);
    } catch (error) {
      const reason = parseApiError(error, 'Failed');
      failures.push(`${truck_query} · ${day}: ${reason}`);
      changeBatchLine(list, supplier, lineId, { problem: reason });
    }
  }
  return { booked, failures, amount: amountOf(draft) };
}

function tellResult({ booked, failures, amount }: BatchResult): void {
  const count = booked.length;
  if (count === 0) void showAlert('Failed', failures[0]);
  else if (failures.length > 0) {
    const text = [`Created ${count} expense(s). Failed ${failures.length}:`, ...failures.slice(0, 3)].join('\n');
    void showAlert('Partially posted', text);
  } else if (booked.every(({ isAnother }) => !isAnother)) {
    void showAlert('Success', `Created ${count} supplier expense(s) — ${amount} on each line.`);
  }
  tellEarlierTries(booked);
}
