import { LOADING, type Loaded } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { formatUnconfirmedStep, sendStepOnce } from '@/core/http/sendStepOnce';
import { fieldText, isJsonRecord, readRecords } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { amountOrNull } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import { moneyInt } from '@/records/payroll/payrollAmounts';

/** A planned installment. It is only paid if `postings` has a payment for it. */
interface SalaryObligation {
  readonly id: string;
  readonly label: string;
  readonly periodStart: string;
  readonly periodEnd: string;
  readonly amount: number;
  readonly status: string;
}

export interface SalaryPaymentRecord {
  readonly id: string;
  readonly isReversed: boolean;
  readonly amount: number;
  readonly paidOn: string;
  readonly recordedAt: string;
  readonly method: string;
  readonly fundingSourceName: string;
  readonly reference: string;
  readonly expenseId: string;
  readonly expensePaymentId: string;
  readonly canReverse: boolean;
  readonly canDelete: boolean;
}

interface SalaryHistory {
  readonly obligations: readonly SalaryObligation[];
  readonly postings: readonly SalaryPaymentRecord[];
}

interface HistoryState {
  readonly history: Loaded<SalaryHistory>;
  readonly reason: string;
}

/** Planned installments and salary payments of one employee. Create a new view model for each employee. */
export interface SalaryHistoryViewModel extends ViewModel<HistoryState> {
  readHistory(): Promise<Loaded<SalaryHistory>>;
  /** Both return the message for the user. They throw if the step failed or is unconfirmed. */
  reverse(payment: SalaryPaymentRecord): Promise<string>;
  remove(payment: SalaryPaymentRecord): Promise<string>;
}

export function createSalaryHistoryViewModel(token: string, employeeId: string): SalaryHistoryViewModel {
  const viewModel = createViewModel<HistoryState>({ history: LOADING, reason: '' });
  const ask = async () => {
    const query = new URLSearchParams({ employee_id: employeeId });
    return readSalaryHistory(await fetchAuthedResource(`/hr/payroll/payment-history?${query}`, token));
  };
  const readHistory = autoLoadField(viewModel, 'history', {
    dependsOn: ['/hr/payroll/payment-history'],
    load: () =>
      ask().catch((error: unknown) => {
        throw new Error(parseApiError(error, "Couldn't load the payment history."));
      }),
  });

  /** If the step is unconfirmed, the reloaded history shows whether it was done. */
  async function take(payment: SalaryPaymentRecord, step: Parameters<typeof sendStepOnce>[1], done: string) {
    const readPayment = async () => (await ask()).postings.find(({ id }) => id === payment.id);
    const end = await sendStepOnce(token, step, readPayment, (now) => !now || now.isReversed);
    if (end.status === 'unclear') throw new Error(formatUnconfirmedStep(end, standing(end.currentState)));
    return (isJsonRecord(end.answer) && fieldText(end.answer.message)) || done;
  }

  return {
    ...viewModel,
    readHistory,
    async reverse(payment) {
      const words = await take(
        payment,
        {
          record: `salary:payment/${payment.id}`,
          path: apiPath`/hr/payroll/installment-payments/${payment.id}/reverse`,
          body: { reason: viewModel.store.getState().reason.trim() },
          title: 'The reversal',
        },
        'The payment is reversed. The original record remains. A bank or mobile transfer was not recalled.',
      );
      viewModel.store.setState({ reason: '' });
      return words;
    },
    remove: (payment) =>
      take(
        payment,
        {
          record: `salary:payment/${payment.id}`,
          method: 'DELETE',
          path: apiPath`/hr/payroll/installment-payments/${payment.id}`,
          title: 'The deletion',
        },
        'The unposted payment attempt was deleted. No funding balance was changed.',
      ),
  };
}

function standing(payment: SalaryPaymentRecord | undefined): string {
  if (!payment) return 'The payment is no longer in the history.';
  return `The payment of ${formatMoneyWhole(payment.amount)} is ${payment.isReversed ? 'reversed' : 'still posted'}.`;
}

function readSalaryHistory(reply: unknown): SalaryHistory {
  const lists = isJsonRecord(reply) ? reply : {};
  return {
    obligations: readRecords(lists.obligations).map((row) => ({
      id: fieldText(row.id),
      label: fieldText(row.label),
      periodStart: fieldText(row.periodStart),
      periodEnd: fieldText(row.periodEnd),
      amount: moneyInt(amountOrNull(row.amount)),
      status: fieldText(row.status),
    })),
    postings: readRecords(lists.postings).map((row) => ({
      id: fieldText(row.id),
      isReversed: fieldText(row.status) === 'reversed',
      amount: moneyInt(amountOrNull(row.amount)),
      paidOn: fieldText(row.paidOn),
      recordedAt: fieldText(row.recordedAt),
      method: fieldText(row.method),
      fundingSourceName: fieldText(row.fundingSourceName),
      reference: fieldText(row.reference),
      expenseId: fieldText(row.expenseId),
      expensePaymentId: fieldText(row.expensePaymentId),
      canReverse: row.canReverse === true,
      canDelete: row.canDelete === true,
    })),
  };
}

/** The question before a payment is reversed. It names the employee. */
export function reversalConfirmationMessage(who: string, payment: SalaryPaymentRecord, reason: string): string {
  const { amount, paidOn, fundingSourceName, expenseId, expensePaymentId } = payment;
  const entries = joinFilled(
    [expenseId && `expense ${expenseId}`, expensePaymentId && `expense payment ${expensePaymentId}`],
    ', ',
  );
  return `Reverse ${who}, ${formatMoneyWhole(amount)}, ${paidOn}, ${fundingSourceName}. Linked entries: ${entries || 'none listed'}. Reason: ${reason}. This restores the internal ledger. It does not recall a bank or mobile transfer.`;
}
