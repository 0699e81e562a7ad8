import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedArrayQuiet, mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { LATEST_NOT_LOADED } from '@/core/json/mergeWithLatest';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { changedFields } from '@/core/json/sentFields';
import { amountOrZero } from '@/core/money/amounts';
import { parseWholeAmountInput } from '@/core/money/amountTyping';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { businessDay, formatShortDate } from '@/core/time/businessTime';
import { readIsoDay } from '@/core/time/readIsoDay';
import { showAlert, showChoiceDialog } from '@/platform/dialogs';
import {
  type BankStatementRowMutate,
  bankStatementRowMutateDeletePath,
  bankStatementRowMutateUpdatePath,
} from '@/records/treasury/statementActions';
import type { BankStatementDisplayRow } from '@/reports/bank/statementDisplayRows';
import type { OpenList } from '@/resource-list/contract/openList';
import { mergeDraftWithLatest } from '@/resource-list/forms/mergeDraftWithLatest';
import { createRecordForms, type RecordForm } from '@/resource-list/forms/recordForms';
import { sendCorrection } from '@/resource-list/forms/sendCorrection';
import { sendForm } from '@/resource-list/forms/sendForm';

import { formatEditableAmount, parseEditedAmount } from '../movements/editableAmount';
import { reloadListAndStatement } from './bankStatements';

interface BankLedgerEditDraft {
  /** Id of the edited line, from `buildStatementLineId`. */
  readonly lineId: string;
  /** Only for the payment of an invoice. */
  readonly invoiceId: string;
  readonly amount: string;
  readonly date: string;
  readonly notes: string;
  readonly method: string;
}

/** One form for each account. Editing another line replaces what was in it. */
export const statementLineForms = createRecordForms<BankLedgerEditDraft>('statementLines', {
  lineId: '',
  invoiceId: '',
  amount: '',
  date: '',
  notes: '',
  method: 'bank',
});

/** The methods for cash deposits and withdrawals. */
export const CASH_METHODS = {
  deposit: ['cash', 'mobile', 'bank'],
  withdraw: ['check', 'mobile', 'bank', 'atm', 'cash'],
} as const;

const ELSEWHERE = 'Badilisha rekodi hii kutoka moduli yake (Transactions, Cash Transfer, n.k.).';
const ON_INVOICE =
  'Malipo haya yana dola. Yabadilishe kwenye invoice yake: fungua invoice, kisha bonyeza "Edit payment".';
const DATE = fieldList('date', 'created_at');
const PAID_ON = fieldList('payment_date', 'date', 'created_at');
const NOTES = fieldList('description', 'notes', 'note');

/** Identifies a line of the statement, also after a reload. */
export function buildStatementLineId({ kind, recordId }: BankStatementRowMutate): string {
  return `${kind} ${recordId}`;
}

export async function startStatementLineEdit(
  list: OpenList,
  accountId: string,
  { raw, mutate }: BankStatementDisplayRow,
  currency: string,
): Promise<void> {
  if (!mutate) return;
  const isPayment = mutate.kind === 'invoice_payment';
  const invoiceId = isPayment ? fieldText(raw.invoice_id) : '';
  const record = isPayment ? await findPayment(list, invoiceId, mutate.recordId) : raw;
  const isInDollars = isPayment && (currency === 'USD' || (record !== null && hasDollars(record)));
  if (!record || isInDollars) {
    void showAlert('Edit', isInDollars ? ON_INVOICE : ELSEWHERE);
    return;
  }
  statementLineForms.getForm(list, accountId).open({
    ...(isPayment ? paymentDraft(record) : { amount: formatEditableAmount(record.amount), date: dayOf(record, DATE) }),
    lineId: buildStatementLineId(mutate),
    invoiceId,
    notes: firstPresentText(record, NOTES),
    method: fieldText(record.method).toLowerCase() || 'bank',
  });
}

function paymentDraft(payment: JsonRecord): Pick<BankLedgerEditDraft, 'amount' | 'date'> {
  return { amount: formatEditableAmount(payment.amount_paid), date: dayOf(payment, PAID_ON) };
}

function dayOf(record: JsonRecord, fields: typeof DATE): string {
  return readIsoDay(firstPresentText(record, fields)) || businessDay();
}

/** Payments with a USD amount can only be edited on their invoice. */
function hasDollars(payment: JsonRecord): boolean {
  return amountOrZero(payment.amount_paid_usd) !== 0;
}

/** Loads the payment itself, because the amount in the statement may include VAT. Null if that fails. */
async function findPayment(list: OpenList, invoiceId: string, id: string): Promise<JsonRecord | null> {
  const { token } = list.getSetup().session;
  if (!token || !invoiceId) return null;
  const payments = await fetchAuthedArrayQuiet(apiPath`/transactions/invoices/${invoiceId}`, token);
  return payments.find((known) => fieldText(known.id) === id) ?? null;
}

export function saveStatementLineEdit(list: OpenList, accountId: string, mutate: BankStatementRowMutate): void {
  const form = statementLineForms.getForm(list, accountId);
  const { openedDraft, draft } = form.state;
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
  const changes = changedFields(cashBody(openedDraft), cashBody(draft));
  void sendCorrection(list, changes, {
    form,
    reload: () => reloadListAndStatement(list, accountId),
    send: async (token) =>
      isPayment
        ? mutateAuthedResource('POST', path, token, await correctedPayment(list, form, mutate.recordId))
        : mutateAuthedResource('PUT', path, token, changes),
    success: () => ['Imehifadhiwa', 'Transaction imesasishwa.'],
    failure: ['Imeshindikana', 'Could not save changes.'],
  });
}

/** The server needs both amount and date. What the user hasn't changed is sent as it is on the server now. */
async function correctedPayment(
  list: OpenList,
  form: RecordForm<BankLedgerEditDraft>,
  paymentId: string,
): Promise<JsonRecord> {
  const { openedDraft } = form.state;
  const payment = await findPayment(list, openedDraft.invoiceId, paymentId);
  if (!payment) throw new Error(LATEST_NOT_LOADED);
  if (hasDollars(payment)) throw new Error(ON_INVOICE);
  const { amount, date } = mergeDraftWithLatest(
    form,
    { ...openedDraft, ...paymentDraft(payment) },
    {
      valueText: (field, latest) =>
        field === 'amount' ? formatMoneyWithCents(amountOrZero(payment.amount_paid)) : formatShortDate(latest.date),
    },
  );
  return {
    transaction_id: paymentId,
    amount_paid: parseEditedAmount(amount, payment.amount_paid),
    payment_date: date.trim(),
  };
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

export async function deleteStatementLine(
  list: OpenList,
  accountId: string,
  { mutate, date, amountText, headline }: BankStatementDisplayRow,
): Promise<void> {
  if (!mutate) return;
  const question = `Una uhakika unafuta hii?\n\n${date} · ${amountText}\n${headline}`;
  const isSure = await showChoiceDialog('Futa transaction', question, [
    { label: 'Ghairi', value: false, tone: 'cancel' },
    { label: 'Futa', value: true, tone: 'destructive' },
  ]);
  if (!isSure) return;
  await sendForm(list, {
    reload: () => reloadListAndStatement(list, accountId),
    send: (token) => mutateAuthedResource('DELETE', bankStatementRowMutateDeletePath(mutate), token),
    saved() {
      const form = statementLineForms.getForm(list, accountId);
      if (form.state.draft.lineId === buildStatementLineId(mutate)) form.closeAndReset();
    },
    success: () => ['Imefutwa', 'Transaction imeondolewa.'],
    failure: ['Imeshindikana', 'Could not delete.'],
  });
}
