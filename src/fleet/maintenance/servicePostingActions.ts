import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, isYesValue, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';
import { UNREADABLE_AMOUNT } from '@/core/money/amountTyping';
import { formatWhole } from '@/core/money/moneyText';
import {
  LINES_KEPT_NOTE,
  type OpenServiceRecord,
  SERVICE_STEP_BUSY_KEY,
  type ServiceFormInternals,
} from './serviceFormInternals';
import { missingExternalSupplierMessage } from './serviceLines';
import { buildServiceCostingBody, hasUnreadableNumber } from './serviceRecord';

export type ServiceApprovalStep = 'submit' | 'approve' | 'reject';

const SAVE_FIRST = `Save the changes first.${LINES_KEPT_NOTE}`;

const STEPS: Readonly<
  Record<ServiceApprovalStep, { readonly body: JsonRecord; readonly done: string; readonly failed: string }>
> = {
  submit: { body: {}, done: 'Sent for approval. No money moved.', failed: 'Not submitted.' },
  approve: { body: {}, done: 'Approved. No expense yet.', failed: 'Not approved.' },
  reject: {
    body: { reason: 'Rejected after review' },
    done: 'Rejected. No expense was created.',
    failed: 'Not rejected.',
  },
};

export function createServicePostingActions({ fleet, store, keep }: ServiceFormInternals) {
  const { token, tell } = fleet;
  const { getState, setState } = store;

  /** Returns null if the form has unsaved changes, and tells the user to save them first. */
  function storedRecord(): OpenServiceRecord | null {
    const { record, form } = getState();
    if (form === record.saved) return record;
    tell(SAVE_FIRST);
    return null;
  }

  return {
    async previewServiceCosting(): Promise<void> {
      const { vehicle } = fleet.store.getState();
      const { form, record } = getState();
      if (!vehicle) return tell(`Select the vehicle first.${LINES_KEPT_NOTE}`);
      if (hasUnreadableNumber(form)) return tell(UNREADABLE_AMOUNT);
      const ask = async () => {
        const body = buildServiceCostingBody(form, vehicle);
        const reply = await mutateAuthedResource('POST', '/fleet/services/preview-costing', token, body);
        if (getState().record.opening !== record.opening) return undefined;
        const preview = isJsonRecord(reply) ? reply : {};
        setState({ decisions: readRecords(preview.decisions).map(decisionLine) });
        return isYesValue(preview.blocked) ? `Blocked: ${reasonsOf(preview)}${LINES_KEPT_NOTE}` : costText(preview);
      };
      await fleet.runAction(SERVICE_STEP_BUSY_KEY, ask, `Costing could not be previewed.${LINES_KEPT_NOTE}`);
    },

    async takeStep(step: ServiceApprovalStep): Promise<void> {
      const { body, done, failed } = STEPS[step];
      const { lines, labour, other, labourSupplier } = getState().form;
      // Nobody can add a supplier after the approval.
      const missing = step === 'submit' && missingExternalSupplierMessage(lines, labour, other, labourSupplier.id);
      if (missing) return tell(missing);
      const record = storedRecord();
      if (!record) return;
      const send = async () => {
        await mutateAuthedResource('POST', apiPath`/fleet/services/${record.id}/${step}`, token, body);
        return done;
      };
      await fleet.runAction(SERVICE_STEP_BUSY_KEY, send, failed);
    },

    async postServiceExpense(): Promise<void> {
      const record = storedRecord();
      if (!record) return;
      const post = async () => {
        const reply = await mutateAuthedResource('POST', apiPath`/fleet/services/${record.id}/post`, token, {});
        const answer = isJsonRecord(reply) ? reply : {};
        const postedIds = postedIdsOf(answer);
        keep(record.opening, { isPosted: true, postedIds });
        return postedText(isYesValue(answer.duplicate), postedIds);
      };
      await fleet.runAction(SERVICE_STEP_BUSY_KEY, post, 'Expense was not posted.');
    },
  };
}

function decisionLine({ label, item, amount, sourceReference }: JsonRecord): string {
  return [label, item, formatWhole(amountOrZero(amount)), sourceReference].map(fieldText).join(' · ');
}

function reasonsOf({ blockReasons }: JsonRecord): string {
  return Array.isArray(blockReasons) ? blockReasons.map(fieldText).join(' ') : '';
}

function costText({ newCost, linkedOnly }: JsonRecord): string {
  const amount = (value: unknown) => formatWhole(amountOrZero(value));
  return `Preview only. New cost ${amount(newCost)}. Already posted ${amount(linkedOnly)}. No money moved.`;
}

function postedIdsOf({ expenseIds, monthlyExpenseId, expenseId }: JsonRecord): readonly string[] {
  const ids = Array.isArray(expenseIds) && expenseIds.length > 0 ? expenseIds : [monthlyExpenseId, expenseId];
  return ids.map(fieldText).filter(Boolean);
}

function postedText(isDuplicate: boolean, ids: readonly string[]): string {
  if (isDuplicate) return 'Already posted. No extra expense, stock issue, or payment was created.';
  if (ids.length === 0) return 'Posted. Stock or linked costs only. No extra purchase expense.';
  return `Posted once. Payment stays in Finance. Expense ${ids.join(', ')}.`;
}
