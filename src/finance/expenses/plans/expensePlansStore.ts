import { createStore } from 'zustand/vanilla';

import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import { isClearRefusal } from '@/core/http/submissionKey';
import { businessDay } from '@/core/time/businessTime';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { showAlert } from '@/platform/dialogs';

import { type InstallmentAmountDraft, type MonthlyExpenseInstallmentPlan, readExpensePlan } from './expensePlan';
import { EXPENSE_PLANS_PATH } from './postExpensePlans';

export interface ExpensePlanDraft extends InstallmentAmountDraft {
  readonly supplier: ListChoice;
  readonly name: string;
  /** YYYY-MM-DD */
  readonly startDate: string;
  readonly description: string;
}

export interface ExpensePlanFields {
  readonly truck: ListChoice;
  readonly supplier: ListChoice;
  readonly name: string;
  readonly amount: string;
  readonly months: string;
  readonly nextPostDate: string;
  readonly description: string;
}

export interface ExpensePlanEdit extends ExpensePlanFields {
  readonly planId: string;
  /** The fields when the form was opened. */
  readonly opened: ExpensePlanFields;
}

export interface ExpensePlansState {
  readonly plans: readonly MonthlyExpenseInstallmentPlan[];
  readonly isLoading: boolean;
  readonly isLoaded: boolean;
  readonly error: string;
  /** True while a change is being saved. */
  readonly isBusy: boolean;
  readonly trucks: readonly ListChoice[];
  readonly truckSearch: string;
  readonly form: ExpensePlanDraft;
  readonly edit: ExpensePlanEdit | null;
}

const NO_CHOICE: ListChoice = { id: '', label: '' };

export function createExpensePlanDraft(): ExpensePlanDraft {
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

/** The state and functions that all parts of the plans share. */
export type ExpensePlansStore = ReturnType<typeof createExpensePlansStore>;

export function createExpensePlansStore() {
  const store = createStore<ExpensePlansState>(() => ({
    plans: [],
    isLoading: false,
    isLoaded: false,
    error: '',
    isBusy: false,
    trucks: [],
    truckSearch: '',
    form: createExpensePlanDraft(),
    edit: null,
  }));
  const { getState, setState } = store;
  const gate = createLatestRequestGuard();

  async function load(token: string): Promise<void> {
    const pass = gate.enter();
    setState({ isLoading: true, error: '' });
    try {
      const reply = await fetchAuthedResource(EXPENSE_PLANS_PATH, token, { priority: true });
      if (pass.current) setState({ plans: normalizeApiListResponse(reply).map(readExpensePlan), isLoaded: true });
    } catch (error) {
      if (pass.current) setState({ error: parseApiError(error, "Couldn't load the installment plans.") });
    }
    if (pass.current) setState({ isLoading: false });
  }

  async function whileBusy(work: () => Promise<void>): Promise<void> {
    if (getState().isBusy) return;
    setState({ isBusy: true });
    try {
      await work();
    } finally {
      setState({ isBusy: false });
    }
  }

  /** If the change may have been saved anyway, also reloads the plans. */
  async function tellFailure(token: string, error: unknown, fallback: string): Promise<void> {
    const isClear = isClearRefusal(error);
    const sentence = parseApiError(error, fallback);
    if (!isClear) await load(token);
    await showAlert(isClear ? 'Failed' : 'Not confirmed', sentence);
  }

  return { store, load, whileBusy, tellFailure };
}
