import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, recordsIn, saysYes } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import { UNREADABLE_AMOUNT } from '@/core/money/amountTyping';
import { formatWhole } from '@/core/money/moneyText';
import { KEPT, type OpenService, type ServiceInternals, STEP } from './serviceInternals';
import { missingExternalSupplierMessage } from './serviceLines';
import { costingBody, hasUnreadableNumber } from './serviceRecord';

export type ServiceStep = 'submit' | 'approve' | 'reject';

const SAVE_FIRST = `Save the changes first.${KEPT}`;

const STEPS: Readonly<
  Record<ServiceStep, { readonly body: JsonRecord; readonly done: string; readonly failed: string }>
> = {
  submit: { body: {}, done: 'Sent for approval. No money moved.', failed: 'Not submitted.' },
  approve: { body: {}, done: 'Approved. No expense yet.', failed: 'Not approved.' },
  reject: {
    body: { reason: 'Rejected after review' },
    done: 'Rejected. No expense was created.',
    failed: 'Not rejected.',
  },
};

export function createServicePosting({ fleet, store, keep }: ServiceInternals) {
  const { token, tell } = fleet;
  const { getState, setState } = store;

  /** Returns null if the form has unsaved changes, and tells the user to save them first. */
  function storedRecord(): OpenService | null {
    const { record, form } = getState();
    if (form === record.saved) return record;
    tell(SAVE_FIRST);
    return null;
  }

  return {
    async previewServiceCosting(): Promise<void> {
      const { vehicle } = fleet.store.getState();
      const { form, record } = getState();
      if (!vehicle) return tell(`Select the vehicle first.${KEPT}`);
      if (hasUnreadableNumber(form)) return tell(UNREADABLE_AMOUNT);
      const ask = async () => {
        const body = costingBody(form, vehicle);
        const reply = await mutateAuthedResource('POST', '/fleet/services/preview-costing', token, body);
        if (getState().record.opening !== record.opening) return undefined;
        const preview = isJsonRecord(reply) ? reply : {};
        setState({ decisions: recordsIn(preview.decisions).map(decisionLine) });
        return saysYes(preview.blocked) ? `Blocked: ${reasonsOf(preview)}${KEPT}` : costText(preview);
      };
      await fleet.runAction(STEP, ask, `Costing could not be previewed.${KEPT}`);
    },

    async takeStep(step: ServiceStep): Promise<void> {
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
      await fleet.runAction(STEP, send, failed);
    },

    async postServiceExpense(): Promise<void> {
      const record = storedRecord();
      if (!record) return;
      const post = async () => {
        const reply = await mutateAuthedResource('POST', apiPath`/fleet/services/${record.id}/post`, token, {});
        const answer = isJsonRecord(reply) ? reply : {};
        const postedIds = postedIdsOf(answer);
        keep(record.opening, { isPosted: true, postedIds });
        return postedText(saysYes(answer.duplicate), postedIds);
      };
      await fleet.runAction(STEP, post, 'Expense was not posted.');
    },
  };
}

function decisionLine({ label, item, amount, sourceReference }: JsonRecord): string {
  return [label, item, formatWhole(readableAmount(amount)), sourceReference].map(fieldText).join(' · ');
}

function reasonsOf({ blockReasons }: JsonRecord): string {
  return Array.isArray(blockReasons) ? blockReasons.map(fieldText).join(' ') : '';
}

function costText({ newCost, linkedOnly }: JsonRecord): string {
  const amount = (value: unknown) => formatWhole(readableAmount(value));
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
