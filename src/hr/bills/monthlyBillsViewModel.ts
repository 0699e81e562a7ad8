import { LOADING, type Loaded } from '@/core/actions/loaded';
import { businessDay } from '@/core/time/businessTime';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import type { ShowHrMessage } from '@/hr/shell/hrShell';
import { fetchMonthlyBills, MONTHLY_BILLS_PATH } from '@/records/payroll/fetchMonthlyBills';
import {
  filterMonthlyBills,
  type HrMonthlyExpenseRow,
  type MonthlyBillFilter,
  type MonthlyBills,
  monthlyBillsToPay,
  unpayableReason,
} from '@/records/payroll/monthlyBills';
import { isCompleteMonth } from '@/records/payroll/payrollMonth';
import {
  type BillPaymentActions,
  type BillPaymentDraft,
  createBillPaymentActions,
  createBillPaymentDraft,
  requireLoadedList,
} from './billPaymentActions';

interface MonthlyBillsState extends BillPaymentDraft, MonthlyBillFilter {
  /** As typed, so possibly incomplete. */
  readonly month: string;
  readonly read: Loaded<MonthlyBills & { readonly month: string }>;
}

export interface MonthlyBillsViewModel extends ViewModel<MonthlyBillsState> {
  readonly form: BillPaymentActions;
  filter(part: Partial<MonthlyBillFilter>): void;
  /** Loads the month as soon as it is typed completely. */
  typeMonth(month: string): void;
  pick(bill: HrMonthlyExpenseRow): void;
}

export function createMonthlyBillsViewModel(token: string, onMessage: ShowHrMessage): MonthlyBillsViewModel {
  const first: MonthlyBillsState = {
    ...createBillPaymentDraft(),
    month: lastClosedMonth(businessDay()),
    category: 'all',
    status: 'all',
    search: '',
    read: LOADING,
  };
  const viewModel = createViewModel(first, (text, isError) => onMessage(text, isError ? 'err' : 'ok'));
  const { getState, setState } = viewModel.store;
  let wanted = first.month;
  const read = autoLoadField<MonthlyBillsState, 'read'>(viewModel, 'read', {
    dependsOn: [MONTHLY_BILLS_PATH],
    async load() {
      const month = wanted;
      return { month, ...(await fetchMonthlyBills(token, month)) };
    },
    failure: 'HR monthly expenses could not be loaded.',
  });
  const form = createBillPaymentActions({ ...viewModel, refuse: (sentence) => onMessage(sentence, 'err') }, token, {
    keyPrefix: 'hr',
    month: () => getState().read.value?.month ?? '',
    toPay: () => buildMonthlyBillsView(getState()).toPay,
    freshen: () => requireLoadedList(getState().read, read),
    noAccount: 'Choose a funding account. Nothing was recorded.',
    nothingToPay: 'Select an unpaid HR bill with an existing company expense. Allocation is not a bill.',
    reviewed: 'Review the HR payment. Nothing has been recorded.',
    recordedWords: () => 'HR expense payment recorded. The funding account was updated once.',
    onFound: () => undefined,
  });
  return {
    ...viewModel,
    form,
    filter: (part) => setState({ ...part, review: null }),
    typeMonth(month) {
      setState({ month, review: null });
      if (!isCompleteMonth(month)) return;
      wanted = month;
      void read().then(({ message }) => message && wanted === month && onMessage(message, 'err'));
    },
    pick(bill) {
      if (bill.isPayable) form.toggle(bill.id);
      else onMessage(unpayableReason(bill), 'err');
    },
  };
}

export function buildMonthlyBillsView({ read, category, status, search, selected }: MonthlyBillsState) {
  const inView = filterMonthlyBills(read.value?.rows ?? [], { category, status, search });
  return { inView, toPay: monthlyBillsToPay(inView, selected) };
}

/** The month before `day`, as YYYY-MM. */
function lastClosedMonth(day: string): string {
  const [year = 0, month = 1] = day.split('-').map(Number);
  return new Date(Date.UTC(year, month - 2, 1)).toISOString().slice(0, 7);
}
