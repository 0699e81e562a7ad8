import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedArrayQuiet, mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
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
import { sendForm } from '@/resource-list/forms/sendForm';

import { editableAmount, editedAmount } from '../movements/editedAmount';
import { reloadWithStatement } from './bankStatements';

interface BankLedgerEditDraft {
  /** The line that is corrected, as `lineIdOf` names it. */
  readonly lineId: string;
  readonly amount: string;
  /** What is booked: it stays while nobody types another amount. */
  readonly booked: string;
  readonly date: string;
  readonly notes: string;
  readonly method: string;
}

/** One for each account: another line takes the form over. */
export const lineForms = recordForms<BankLedgerEditDraft>('statementLines', {
  lineId: '',
  amount: '',
  booked: '',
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
  const booked = fieldText(isPayment ? record.amount_paid : record.amount);
  lineForms.at(list, accountId).open({
    lineId: lineIdOf(mutate),
    amount: editableAmount(booked),
    booked,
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
  const { draft } = form.state;
  const path = bankStatementRowMutateUpdatePath(mutate);
  if (!path) {
    void showAlert('Edit', ELSEWHERE);
    return;
  }
  const amount = editedAmount(draft.amount, draft.booked);
  const date = draft.date.trim();
  const complaint = (!(amount >= 1) && 'Weka kiasi sahihi.') || (!date && 'Tarehe inahitajika.');
  if (complaint) {
    void showAlert('Edit', complaint);
    return;
  }
  const body =
    mutate.kind === 'invoice_payment'
      ? { transaction_id: mutate.recordId, amount_paid: amount, payment_date: date }
      : cashBody(draft, amount, date);
  void sendForm(list, {
    form,
    readAgain: () => reloadWithStatement(list, accountId),
    send: (token) => mutateAuthedResource(mutate.kind === 'invoice_payment' ? 'POST' : 'PUT', path, token, body),
    success: () => ['Imehifadhiwa', 'Transaction imesasishwa.'],
    failure: ['Imeshindikana', 'Could not save changes.'],
  });
}

function cashBody(draft: BankLedgerEditDraft, amount: number, date: string): JsonRecord {
  const notes = draft.notes.trim();
  const method = draft.method.trim();
  return {
    amount,
    total_amount: amount,
    date,
    ...(notes && { notes, note: notes, description: notes }),
    ...(method && { method }),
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
