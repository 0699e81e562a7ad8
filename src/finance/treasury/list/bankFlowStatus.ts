import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { fieldText } from '@/core/json/jsonRecord';
import { showAlert } from '@/platform/dialogs';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';

import { readBankFlowId } from './bankFlowId';
import { bankFlowSlice } from './bankFlowSlice';

const SETTLED = /approved|closed|done/i;

/** Approves a cash deposit or withdrawal, or opens an approved one again. */
export async function toggleBankFlowStatus(list: OpenList, flow: Row): Promise<void> {
  const { flags, session } = list.opening();
  const id = readBankFlowId(flow);
  if (!id || !session.token || list.read(bankFlowSlice).balanceTransferMutating) return;
  const status = SETTLED.test(fieldText(flow.status)) ? 'open' : 'approved';
  list.write(bankFlowSlice, { balanceTransferMutating: true });
  try {
    await mutateAuthedResource('PUT', `${flags.cleanPath}${apiPath`/${id}`}`, session.token, { status });
    await list.reload();
    void showAlert('Success', `${flags.bankFlowLabel} marked as ${status}.`);
  } catch (error) {
    const fallback = `Failed to update ${flags.bankFlowLabel.toLowerCase()} status.`;
    void showAlert('Status update failed', parseApiError(error, fallback));
  } finally {
    list.write(bankFlowSlice, { balanceTransferMutating: false });
  }
}
