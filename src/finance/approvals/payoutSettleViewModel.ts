import { LOADING, type Loaded } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, fetchAuthedResourcePost } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { formatUnconfirmedStep, sendStepOnce } from '@/core/http/sendStepOnce';
import { isSameData } from '@/core/json/isSameData';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { type ActionMessage, createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import { type FundingOption, fundingPickerOptions } from '@/records/funding/fundingPicker';
import { rowsToFundingSources } from '@/records/funding/fundingSources';
import { settlementAccountOptions, settlementAccounts } from '@/records/funding/settlementAccounts';

import type { ShownMessage } from '@/ui/pages/Notice';
import type { ApprovalRequestStatus } from './approvalsInternals';
import {
  buildPayoutPreviewBody,
  buildPayoutSettlementBody,
  type PayoutPreview,
  type PayoutSettlementForm,
  previewOnlyNotice,
  readPayoutPreview,
} from './payoutSettlement';

export interface OwnerPayoutRequest {
  readonly token: string;
  readonly requestId: string;
  /** True if the owner hasn't confirmed a payout account yet. */
  readonly detailsRequired: boolean;
  /** True if the money should go to an account that the owner has confirmed. */
  readonly requiresExternalPayout: boolean;
  /** Called after a settlement was booked. */
  onDone(): void;
  /** Reloads the request and returns its current state. */
  loadRequestStatus(): Promise<ApprovalRequestStatus>;
  /** Shows the result of a press outside the panel, because the panel disappears once the request is settled. */
  tell(told: ShownMessage): void;
}

interface SettleState extends PayoutSettlementForm {
  readonly suppliers: Loaded<readonly FundingOption[]>;
  readonly accounts: Loaded<readonly FundingOption[]>;
  readonly preview: { readonly asked: JsonRecord; readonly answer: PayoutPreview } | null;
  readonly isSettled: boolean;
}

export interface PayoutSettleViewModel extends ViewModel<SettleState> {
  change(form: Partial<PayoutSettlementForm>): void;
  preview(): Promise<boolean>;
  /** Settles the payout, or only previews it if `previewOnlyNotice` gives a reason. */
  settle(): Promise<unknown>;
}

const NONE = { id: '', label: '' };

export function createPayoutSettleViewModel(request: OwnerPayoutRequest): PayoutSettleViewModel {
  const { token, requestId, requiresExternalPayout, onDone, loadRequestStatus, tell } = request;
  const path = apiPath`/truck-owner/payout-requests/${requestId}`;
  const viewModel: ViewModel<SettleState> = createViewModel<SettleState>(
    {
      funding: requiresExternalPayout ? 'selcom_disbursement' : 'owner_ledger',
      isLedgerConfirmed: false,
      supplier: NONE,
      account: NONE,
      suppliers: LOADING,
      accounts: LOADING,
      preview: null,
      isSettled: false,
    },
    (text, isError) => tell({ text, isError, isWarning: !isError }),
  );
  const { getState, setState } = viewModel.store;
  const rowsOf = async (list: string) => normalizeApiListResponse(await fetchAuthedResource(list, token));
  autoLoadField(viewModel, 'suppliers', {
    dependsOn: ['/suppliers'],
    load: async () => fundingPickerOptions(rowsToFundingSources(await rowsOf('/suppliers'), [])),
  });
  autoLoadField(viewModel, 'accounts', {
    dependsOn: ['/bank-accounts'],
    load: async () => settlementAccountOptions(settlementAccounts(await rowsOf('/bank-accounts')), 'TZS'),
  });

  /** `notice` is shown while the preview loads, and stays beside it. */
  function preview(notice = ''): Promise<boolean> {
    tell({ text: notice, isError: false, isWarning: true });
    return viewModel.runAction(
      'payout',
      async () => {
        const asked = buildPayoutPreviewBody(getState());
        const reply = await fetchAuthedResourcePost(`${path}/settle-preview`, token, asked, { onlyReads: true });
        setState({ preview: { asked, answer: readPayoutPreview(reply) } });
        return notice;
      },
      'Preview failed. Nothing was paid.',
      'preview',
    );
  }

  async function post(): Promise<ActionMessage | undefined> {
    const step = {
      record: `request:${requestId}`,
      path: `${path}/settle`,
      body: buildPayoutSettlementBody(getState(), businessDay()),
      title: 'The settlement',
    } as const;
    const end = await sendStepOnce(token, step, loadRequestStatus, (now) => now.isSettled);
    if (end.status === 'unclear') return formatUnconfirmedStep(end, end.currentState.text);
    // Keeps the button disabled if the list can't be reloaded.
    setState({ isSettled: true });
    onDone();
    return 'The settlement is recorded.';
  }

  return {
    ...viewModel,
    change: setState,
    preview: () => preview(),
    settle() {
      const notice = previewOnlyNotice(getState(), requiresExternalPayout);
      return notice ? preview(notice) : viewModel.runAction('payout', post, 'Settlement was not posted.', 'settle');
    },
  };
}

/** The preview, if it belongs to what is chosen now. */
export function getCurrentPayoutPreview({ preview, ...form }: SettleState): PayoutPreview | null {
  return preview && isSameData(preview.asked, buildPayoutPreviewBody(form)) ? preview.answer : null;
}
