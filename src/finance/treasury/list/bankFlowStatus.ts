import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldText } from '@/core/json/jsonRecord';
import { readBankFlowId } from '@/records/treasury/bankFlowId';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import { sendForm } from '@/resource-list/forms/sendForm';
import { bankFlowLabel } from '../movements/moneyMovements';

const SETTLED = /approved|closed|done/i;

/** Approves a cash deposit or withdrawal, or reopens an approved one. */
export const toggleBankFlowStatus: RowAction = (list, flow, reload) => {
  const { flags } = list.getSetup();
  const label = bankFlowLabel(flags);
  const id = readBankFlowId(flow);
  if (!id) return;
  const status = SETTLED.test(fieldText(flow.status)) ? 'open' : 'approved';
  void sendForm(list, {
    send: (token) => mutateAuthedResource('PUT', `${flags.cleanPath}${apiPath`/${id}`}`, token, { status }),
    reload,
    success: () => ['Success', `${label} marked as ${status}.`],
    failure: ['Status update failed', `Failed to update ${label.toLowerCase()} status.`],
  });
};
