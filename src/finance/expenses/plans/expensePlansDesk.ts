/*
 * Keeps the state of the installment plans and runs their reads and writes. Writes go through
 * whileBusy one at a time, and a successful edit, cancellation or due run reloads the plans.
 * Creating posts the form for the selected trucks, and showPosted decides from the outcome which
 * trucks stay selected and whether the form starts afresh. A failed edit, correction, cancellation
 * or due run ends in tellFailure, which rereads the plans unless the server clearly refused.
 */
import { createStore, type StoreApi } from 'zustand/vanilla';

import { createLatestGate } from '@/core/actions/latestGate';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import { isClearRefusal, newRequestKey } from '@/core/http/submissionKey';
import { fieldText, isJsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { changedFields } from '@/core/json/sentFields';
import { readableAmount } from '@/core/money/amounts';
import { parseWholeAmountInput } from '@/core/money/amountTyping';
import { formatWhole } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { askChoice, showAlert } from '@/platform/dialogs';
import { offerCorrection } from '@/ui/submissions/earlierRecord';

import {
  type AmountEntry,
  conversionNote,
  isMonthCount,
  type MonthlyExpenseInstallmentPlan,
  readExpensePlan,
  readMonths,
  resolveInstallmentTzs,
} from './expensePlan';
import { EXPENSE_PLANS, type PostedPlans, postedOutcome, postPlans } from './postPlans';

export interface ExpensePlanForm extends AmountEntry {
  readonly supplier: ListChoice;
  readonly name: string;
  /** YYYY-MM-DD */
  readonly startDate: string;
  readonly description: string;
}

interface PlanFields {
  readonly truck: ListChoice;
  readonly supplier: ListChoice;
  readonly name: string;
  readonly amount: string;
  readonly months: string;
  readonly nextPostDate: string;
  readonly description: string;
}

export interface ExpensePlanEdit extends PlanFields {
  readonly planId: string;
  /** As the form was when it was opened. */
  readonly opened: PlanFields;
}

export interface ExpensePlansState {
  readonly plans: readonly MonthlyExpenseInstallmentPlan[];
  readonly isLoading: boolean;
  /**
   * Stays true after the first successful load, even if a later one fails.
   */
  readonly isLoaded: boolean;
  /**
   * Set by load alone; failed writes are told in an alert.
   */
  readonly error: string;
  /** A write is under way. */
  readonly isBusy: boolean;
  readonly trucks: readonly ListChoice[];
  readonly truckSearch: string;
  readonly form: ExpensePlanForm;
  readonly edit: ExpensePlanEdit | null;
}

export interface ExpensePlansDesk {
  readonly store: StoreApi<ExpensePlansState>;
  load(token: string): Promise<void>;
  createPlan(token: string, onPosted?: () => void): Promise<void>;
  startEdit(plan: MonthlyExpenseInstallmentPlan): void;
  saveEdit(token: string, plan: MonthlyExpenseInstallmentPlan, onPosted?: () => void): Promise<void>;
  cancelPlan(token: string, plan: MonthlyExpenseInstallmentPlan): Promise<void>;
  runDueInstallments(token: string, onPosted?: () => void): Promise<void>;
}

/**
 * Two minutes, for the one request that posts the due installments of all plans.
 */
const RUN_TIMEOUT_MS = 120_000;
/**
 * An empty id stands for no supplier; createPlan then leaves supplier_id out.
 */
const NO_CHOICE: ListChoice = { id: '', label: '' };

/**
 * A function, not a constant, because startDate has to be the business day at the moment the form
 * is cleared.
 */
function firstExpensePlan(): ExpensePlanForm {
  return {
    amountRaw: '',
    countRaw: '36',
    mode: 'monthly',
    currency: 'TZS',
    rateRaw: '',
    supplier: NO_CHOICE,
    name: '',
    startDate: businessDay(),
    description: '',
  };
}

export function createExpensePlansDesk(): ExpensePlansDesk {
  const store = createStore<ExpensePlansState>(() => ({
    plans: [],
    isLoading: false,
    isLoaded: false,
    error: '',
    isBusy: false,
    trucks: [],
    truckSearch: '',
    form: firstExpensePlan(),
    edit: null,
  }));
  const { getState, setState } = store;
  // Lets only the latest load write to the store. If the reload after a save overtakes a slower
  // load, the slow reply is dropped and can't bring back the old list.
  const gate = createLatestGate();
  /** Names the form to what it sends: new once all its plans are booked. */
  let formKey = newRequestKey();

  // Doesn't reject when the read fails: the message goes to error and the earlier plans stay.
  // Callers can therefore await it and go on to their own message.
  async function load(token: string): Promise<void> {
    const pass = gate.enter();
    setState({ isLoading: true, error: '' });
    try {
      const reply = await fetchAuthedResource(EXPENSE_PLANS, token, { priority: true });
      if (pass.current) setState({ plans: normalizeApiListResponse(reply).map(readExpensePlan), isLoaded: true });
    } catch (error) {
      if (pass.current) setState({ error: parseApiError(error, 'Could not load installment plans.') });
    }
    // Needs the check as well, since an overtaken load must not end the loading state while the
    // newer one still runs.
    if (pass.current) setState({ isLoading: false });
  }

  async function whileBusy(work: () => Promise<void>): Promise<void> {
    // No await lies between this check and the next line, so a second tap finds isBusy true. Its
    // work is dropped, not queued.
    if (getState().isBusy) return;
    setState({ isBusy: true });
    try {
      await work();
    } finally {
      // Runs after a throw too; otherwise one failure would block all later writes.
      setState({ isBusy: false });
    }
  }

  /** Reads the plans again where the server may have done what failed, and says which of both it is. */
  async function tellFailure(token: string, error: unknown, fallback: string): Promise<void> {
    const isClear = isClearRefusal(error);
    const sentence = parseApiError(error, fallback);
    // Awaited before the alert, so the list has been read again by the time the user is told that
    // the result is unconfirmed.
    if (!isClear) await load(token);
    await showAlert(isClear ? 'Failed' : 'Not confirmed', sentence);
  }

  /** What isn't in the books as it was sent stays selected, with the form. */
  async function showPosted(
    token: string,
    { saved, left, earlier, hasUnclear }: PostedPlans,
    onPosted?: () => void,
  ): Promise<void> {
    // With truck A saved, B left and C booked earlier, B and C stay selected and the form keeps
    // its text. The key is kept too, because B is still to be sent.
    const trucks = [...left, ...earlier.map(({ truck }) => truck)];
    // Sent again, those in whose place an earlier plan is booked are others.
    if (left.length === 0) formKey = newRequestKey();
    setState({ trucks, ...(trucks.length === 0 && { truckSearch: '', form: firstExpensePlan() }) });
    // If all trucks were refused, there is nothing new to read or to tell the caller. An unclear
    // result counts as a possible change.
    if (saved + earlier.length === 0 && !hasUnclear) return;
    await load(token);
    onPosted?.();
  }

  return {
    store,
    load,

    async createPlan(token, onPosted) {
      // Taken once, before any await, so typing during the request doesn't change what is sent.
      const { trucks, form } = getState();
      const amount = resolveInstallmentTzs(form);
      const name = form.name.trim();
      if (trucks.length === 0) return showAlert('Missing truck', 'Select at least one truck.');
      if (!name) return showAlert('Missing name', 'Expense name is required.');
      if ('error' in amount) return showAlert('Invalid amount', amount.error);
      await whileBusy(async () => {
        // The user's text comes first and the conversion note on a line of its own; an empty part
        // drops out together with its line break.
        const description = [form.description.trim(), conversionNote(form, amount)].filter(Boolean).join('\n');
        // The same body serves all selected trucks. Spreading an empty string adds no key, so a
        // missing supplier or description isn't sent at all.
        const body = {
          ...(form.supplier.id && { supplier_id: form.supplier.id }),
          expense_name: name,
          ...(description && { description }),
          monthly_amount: amount.monthlyTzs,
          installment_count: amount.months,
          start_date: form.startDate.trim(),
        };
        const posted = await postPlans(token, trucks, body, formKey);
        // Comes before the alerts, so the selection and the list are settled while the user reads
        // them.
        await showPosted(token, posted, onPosted);
        const { earlier, saved, failures } = posted;
        // Skipped if the only outcome is earlier plans; the offer below deals with those.
        if (saved + failures.length > 0) await showAlert(...postedOutcome(posted, amount, form.startDate));
        if (earlier.length === 0 || !(await offerCorrection(earlier.map(({ record }) => record)))) return;
        try {
          // One after another: the first failure ends the loop, later records aren't tried, and
          // the trucks stay selected.
          for (const { record } of earlier) await record.correct?.(token);
        } catch (error) {
          return tellFailure(token, error, 'Could not update installment plan.');
        }
        // With earlier emptied, only the trucks in left stay selected; if there are none, the form
        // is cleared.
        await showPosted(token, { ...posted, earlier: [] }, onPosted);
        return showAlert('Corrected', 'The plans are as the form says now.');
      });
    },

    startEdit(plan) {
      if (!plan.id) return;
      const opened = {
        truck: { id: plan.truckId, label: plan.truck },
        supplier: { id: plan.supplierId, label: plan.supplier },
        name: plan.name,
        amount: formatWhole(plan.monthlyAmount),
        months: String(plan.months),
        nextPostDate: plan.nextPostDate,
        description: plan.description,
      };
      setState({ edit: { planId: plan.id, opened, ...opened } });
    },

    async saveEdit(token, plan, onPosted) {
      // The fields come from the open edit, but the path and the posted months from plan, so the
      // caller must pass the plan that was opened.
      const { edit } = getState();
      if (!edit) return;
      const monthlyAmount = parseWholeAmountInput(edit.amount);
      const months = readMonths(edit.months);
      const complaint = editComplaint(edit, monthlyAmount, months, plan.postedMonths);
      if (complaint) return showAlert(...complaint);
      // Compares what would be sent, not what was typed. If nothing differs, the edit closes
      // without a request.
      const changes = changedFields(planBody(edit.opened), planBody(edit));
      if (Object.keys(changes).length === 0) return setState({ edit: null });
      await whileBusy(async () => {
        try {
          await mutateAuthedResource('PATCH', `${EXPENSE_PLANS}${apiPath`/${plan.id}`}`, token, changes);
        } catch (error) {
          return tellFailure(token, error, 'Could not update installment plan.');
        }
        // Reached only after a successful PATCH; a failed one returns above and keeps the edit
        // open with its text.
        setState({ edit: null });
        await load(token);
        onPosted?.();
        return showAlert('Plan updated', 'Installment plan changes saved.');
      });
    },

    async cancelPlan(token, plan) {
      if (!plan.id) return;
      const question = 'Stop future auto-posts? Already posted indirect expenses stay in the list.';
      // Asked outside whileBusy, so an open question doesn't hold up other writes.
      const isSure = await askChoice('Cancel plan', question, [
        { label: 'No', value: false, tone: 'cancel' },
        { label: 'Cancel plan', value: true, tone: 'destructive' },
      ]);
      if (!isSure) return;
      await whileBusy(async () => {
        try {
          await mutateAuthedResource('POST', `${EXPENSE_PLANS}${apiPath`/${plan.id}/cancel`}`, token, {});
        } catch (error) {
          return tellFailure(token, error, 'Could not cancel plan.');
        }
        // The open edit may belong to another plan, whose unsaved text has to stay.
        if (getState().edit?.planId === plan.id) setState({ edit: null });
        await load(token);
      });
    },

    async runDueInstallments(token, onPosted) {
      await whileBusy(async () => {
        let reply: unknown;
        try {
          reply = await mutateAuthedResource(
            'POST',
            `${EXPENSE_PLANS}/run-due`,
            token,
            {},
            { timeoutMs: RUN_TIMEOUT_MS },
          );
        } catch (error) {
          // Without a clear refusal some installments may have been posted, so the caller is told
          // even though the run failed. tellFailure reloads the list in the same case.
          if (!isClearRefusal(error)) onPosted?.();
          return tellFailure(token, error, 'Could not post due installments.');
        }
        await load(token);
        onPosted?.();
        return showAlert(...runOutcome(reply));
      });
    },
  };
}

type Told = readonly [title: string, message: string];

function planBody(plan: PlanFields) {
  return {
    truck_id: plan.truck.id,
    supplier_id: plan.supplier.id || null,
    expense_name: plan.name.trim(),
    description: plan.description.trim() || null,
    monthly_amount: parseWholeAmountInput(plan.amount),
    installment_count: readMonths(plan.months),
    next_post_date: plan.nextPostDate.trim().slice(0, 10),
  };
}

/**
 * Returns the first complaint only. Amount and months come in parsed; NaN fails amount > 0 and is
 * refused like zero.
 */
function editComplaint(edit: ExpensePlanEdit, amount: number, months: number, posted: number): Told | null {
  if (!edit.truck.id) return ['Missing truck', 'Select a truck.'];
  if (!edit.name.trim()) return ['Missing name', 'Expense name is required.'];
  if (!(amount > 0)) return ['Invalid amount', 'Monthly installment amount must be a positive whole number.'];
  if (!isMonthCount(months)) return ['Invalid count', 'Number of months must be between 1 and 360.'];
  // With 5 months posted, 5 passes and 4 is refused.
  if (months < posted) return ['Invalid count', `Total months cannot be less than already posted (${posted}).`];
  if (!/^\d{4}-\d\d-\d\d/.test(edit.nextPostDate.trim())) {
    return ['Invalid date', 'Next post date must be YYYY-MM-DD.'];
  }
  return null;
}

function runOutcome(reply: unknown): Told {
  const { expensesPosted, plansChecked, errors } = isJsonRecord(reply) ? reply : {};
  // 0 and NaN are both falsy in the tests below, so neither is reported as a posted count.
  const [posted, checked] = [expensesPosted, plansChecked].map((count) => Math.round(readableAmount(count)));
  // Keeps the alert short: errors after the fifth aren't listed.
  const lines = recordsIn(errors)
    .slice(0, 5)
    .map(({ expense_name, plan_id, error }) => {
      const plan = fieldText(expense_name) || fieldText(plan_id) || 'Plan';
      return `${plan}: ${fieldText(error) || 'Failed'}`;
    });
  // Has to come before the test for errors alone, which would hide what was posted. With 3 posted,
  // 4 checked and one error, the text starts "Posted 3 of 4 due plan(s)." and names the error
  // below.
  if (lines.length > 0 && posted) {
    return ['Partially posted', [`Posted ${posted} of ${checked} due plan(s).`, '', 'Errors:', ...lines].join('\n')];
  }
  if (lines.length > 0) return ['Failed', lines.join('\n')];
  if (posted) return ['Installments posted', `Posted ${posted} indirect expense(s) from ${checked} due plan(s).`];
  return [
    'Nothing due',
    checked ? 'Due plans were checked but no new expenses were posted.' : 'No installment plans are due today.',
  ];
}
