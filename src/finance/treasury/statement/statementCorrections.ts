import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedArrayQuiet, mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { changedFields } from '@/core/json/sentFields';
import { parseWholeAmountInput } from '@/core/money/amountTyping';
import { businessDay } from '@/core/time/businessTime';
import { leadingDay } from '@/core/time/leadingDay';
import { askChoice, showAlert } from '@/platform/dialogs';
import {
  type BankStatementRowMutate,
  bankStatementRowMutateDeletePath,
  bankStatementRowMutateUpdatePath,
} from '@/records/treasury/statementActions';
import type { BankStatementDisplayRow } from '@/reports/bank/statementDisplayRows';
import type { OpenList } from '@/resource-list/contract/openList';
import { recordForms } from '@/resource-list/forms/recordForms';
import { sendCorrection } from '@/resource-list/forms/sendCorrection';
import { sendForm } from '@/resource-list/forms/sendForm';

import { editableAmount } from '../movements/editedAmount';
import { reloadWithStatement } from './bankStatements';

interface BankLedgerEditDraft {
  /** The line that is corrected, as `lineIdOf` names it. */
  readonly lineId: string;
  readonly amount: string;
  readonly date: string;
  readonly notes: string;
  readonly method: string;
}

/** One for each account: another line takes the form over. */
export const lineForms = recordForms<BankLedgerEditDraft>('statementLines', {
  lineId: '',
  amount: '',
  date: '',
  notes: '',
  method: 'bank',
});

/** How cash comes in and goes out. */
export const CASH_METHODS = {
  deposit: ['cash', 'mobile', 'bank'],
  withdraw: ['check', 'mobile', 'bank', 'atm', 'cash'],
} as const;

const ELSEWHERE = 'Badilisha rekodi hii kutoka moduli yake (Transactions, Cash Transfer, n.k.).';
const DATE = fieldList('date', 'created_at');
const PAID_ON = fieldList('payment_date', 'date', 'created_at');
const NOTES = fieldList('description', 'notes', 'note');

/** Stays the same when the statement is read again. */
export function lineIdOf({ kind, recordId }: BankStatementRowMutate): string {
  return `${kind} ${recordId}`;
}

export async function startLineEdit(
  list: OpenList,
  accountId: string,
  { raw, mutate }: BankStatementDisplayRow,
  currency: string,
): Promise<void> {
  if (!mutate) return;
  const isPayment = mutate.kind === 'invoice_payment';
  const record = isPayment ? await findPayment(list, raw, mutate.recordId, currency) : raw;
  if (!record) {
    void showAlert('Edit', ELSEWHERE);
    return;
  }
  lineForms.at(list, accountId).open({
    lineId: lineIdOf(mutate),
    amount: editableAmount(isPayment ? record.amount_paid : record.amount),
    date: leadingDay(firstPresentText(record, isPayment ? PAID_ON : DATE)) || businessDay(),
    notes: firstPresentText(record, NOTES),
    method: fieldText(record.method).toLowerCase() || 'bank',
  });
}

/** The payment's own record: its line in the statement may hold the VAT too. Null for dollars, and when it can't be had. */
async function findPayment(list: OpenList, line: JsonRecord, id: string, currency: string): Promise<JsonRecord | null> {
  const { token } = list.opening().session;
  const invoiceId = fieldText(line.invoice_id);
  if (!token || !invoiceId || currency === 'USD') return null;
  const payments = await fetchAuthedArrayQuiet(apiPath`/transactions/invoices/${invoiceId}`, token);
  const payment = payments.find((known) => fieldText(known.id) === id);
  return payment && fieldText(payment.amount_paid) ? payment : null;
}

export function saveLineEdit(list: OpenList, accountId: string, mutate: BankStatementRowMutate): void {
  const form = lineForms.at(list, accountId);
  const { opened, draft } = form.state;
  const path = bankStatementRowMutateUpdatePath(mutate);
  if (!path) {
    void showAlert('Edit', ELSEWHERE);
    return;
  }
  const complaint =
    (!(parseWholeAmountInput(draft.amount) >= 1) && 'Weka kiasi sahihi.') ||
    (!draft.date.trim() && 'Tarehe inahitajika.');
  if (complaint) {
    void showAlert('Edit', complaint);
    return;
  }
  const isPayment = mutate.kind === 'invoice_payment';
  const bodyOf = isPayment ? paymentBody : cashBody;
  const changes = changedFields(bodyOf(opened), bodyOf(draft));
  void sendCorrection(list, changes, {
    form,
    readAgain: () => reloadWithStatement(list, accountId),
    send: (token) =>
      isPayment
        ? mutateAuthedResource('POST', path, token, { transaction_id: mutate.recordId, ...changes })
        : mutateAuthedResource('PUT', path, token, changes),
    success: () => ['Imehifadhiwa', 'Transaction imesasishwa.'],
    failure: ['Imeshindikana', 'Could not save changes.'],
  });
}

function paymentBody({ amount, date }: BankLedgerEditDraft): JsonRecord {
  return { amount_paid: parseWholeAmountInput(amount), payment_date: date.trim() };
}

function cashBody(draft: BankLedgerEditDraft): JsonRecord {
  const amount = parseWholeAmountInput(draft.amount);
  const notes = draft.notes.trim();
  return {
    amount,
    total_amount: amount,
    date: draft.date.trim(),
    notes,
    note: notes,
    description: notes,
    method: draft.method,
  };
}

export async function deleteLine(
  list: OpenList,
  accountId: string,
  { mutate, date, amountText, headline }: BankStatementDisplayRow,
): Promise<void> {
  if (!mutate) return;
  const question = `Una uhakika unafuta hii?\n\n${date} · ${amountText}\n${headline}`;
  const isSure = await askChoice('Futa transaction', question, [
    { label: 'Ghairi', value: false, tone: 'cancel' },
    { label: 'Futa', value: true, tone: 'destructive' },
  ]);
  if (!isSure) return;
  await sendForm(list, {
    readAgain: () => reloadWithStatement(list, accountId),
    send: (token) => mutateAuthedResource('DELETE', bankStatementRowMutateDeletePath(mutate), token),
    saved() {
      const form = lineForms.at(list, accountId);
      if (form.state.draft.lineId === lineIdOf(mutate)) form.finish();
    },
    success: () => ['Imefutwa', 'Transaction imeondolewa.'],
    failure: ['Imeshindikana', 'Could not delete.'],
  });
}
