import { LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { readRecords } from '@/core/json/jsonRecord';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel } from '@/core/view-models/viewModel';
import type { ShowInlineMessage } from '@/core/view-models/viewModelReads';
import { focusFirstInvalidField } from '@/ui/keyboard/invalidFields';
import type { PickerChoice } from '@/ui/typeahead/choicePickerProps';

import { HR_REQUEST_FAILED } from '../hrShell';
import {
  type MileagePaymentPreview,
  type MileageRequest,
  type MileageStatus,
  readMileagePreview,
  readMileageRequest,
  readMileageStatus,
} from './mileageRequests';

export interface MileageApprovalsState {
  readonly status: MileageStatus;
  /** The request that a notification is about. Only this one is then listed. Empty if there is none. */
  readonly noticedId: string;
  readonly requests: Loaded<readonly MileageRequest[]>;
  /** The request that is being rejected or gets another supplier. Null if there is none. */
  readonly deciding: { readonly id: string; readonly on: 'rejection' | 'supplier' } | null;
  readonly rejectReason: string;
  readonly supplier: PickerChoice;
  readonly supplierReason: string;
  /** The request whose payment is shown. */
  readonly previewed: MileageRequest | null;
  readonly preview: Loaded<MileagePaymentPreview | null>;
  readonly amount: string;
  /** What remains to be paid of a request after a payment, by request id. The preview doesn't include this. */
  readonly outstanding: Readonly<Record<string, number>>;
  readonly errors: Readonly<Partial<Record<'rejectReason' | 'supplier' | 'supplierReason' | 'amount', string>>>;
}

export const MILEAGE_REQUESTS_PATH = '/mileage/requests';
/** Clears the fields, so that nothing typed for one request is used for another. */
export const EMPTY_MILEAGE_DECISION = {
  deciding: null,
  rejectReason: '',
  supplier: { id: '', label: '' },
  supplierReason: '',
  errors: {},
} as const;

/** What all parts of the mileage approvals share. */
export type MileageApprovalsInternals = ReturnType<typeof createMileageApprovalsInternals>;

export function createMileageApprovalsInternals(
  token: string,
  first: Pick<MileageApprovalsState, 'status' | 'noticedId'>,
  showInlineMessage: ShowInlineMessage,
) {
  const viewModel = createViewModel<MileageApprovalsState>(
    {
      ...first,
      requests: LOADING,
      ...EMPTY_MILEAGE_DECISION,
      previewed: null,
      preview: ready(null),
      amount: '',
      outstanding: {},
    },
    showInlineMessage,
  );
  const { getState, setState } = viewModel.store;

  const readRequests = autoLoadField(viewModel, 'requests', {
    dependsOn: [MILEAGE_REQUESTS_PATH],
    async load() {
      const { noticedId, status } = getState();
      const query = new URLSearchParams(noticedId ? { id: noticedId } : { status });
      const rows = readRecords(await fetchAuthedResource(`${MILEAGE_REQUESTS_PATH}?${query}`, token)).map(
        readMileageRequest,
      );
      const now = noticedId && readMileageStatus(rows[0]?.status ?? '');
      // Selects the status filter that matches the request.
      if (now && getState().noticedId === noticedId) setState({ status: now });
      return rows;
    },
    failure: (error) =>
      getState().noticedId ? 'This mileage request could not be opened.' : parseApiError(error, HR_REQUEST_FAILED),
  });
  const readPreview = autoLoadField(viewModel, 'preview', {
    dependsOn: [MILEAGE_REQUESTS_PATH],
    async load() {
      const { previewed } = getState();
      if (!previewed) return null;
      return readMileagePreview(await fetchAuthedResource(apiPath`/mileage/requests/${previewed.id}/preview`, token));
    },
    failure: "Couldn't load the payment preview.",
  });

  function refuse(errors: MileageApprovalsState['errors']): void {
    setState({ errors });
    focusFirstInvalidField();
  }

  return { token, viewModel, readRequests, readPreview, refuse };
}
