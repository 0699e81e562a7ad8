/*
 * Lets the office approve, reject, change or confirm the issue of one diesel request. The store
 * holds the loaded request together with the typed fields, and the actions build their bodies from
 * both. `take` is the common path: it checks the amounts, sends the step, reloads the request if
 * needed and empties the saved fields. What comes back as text is shown in `message`, while a
 * confirmed step shows up in the request.
 */
import { LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { parseAmountInput, UNREADABLE_AMOUNT } from '@/core/money/amountTyping';
import { autoLoadField, withReadableError } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import { NOTHING_TOLD, type ShownMessage } from '@/ui/pages/Notice';

import {
  buildDieselIssueBody,
  type DieselRequest,
  type DieselRequestAction,
  fetchDieselRequest,
  formatDieselRequestStatus,
  sendDieselRequestAction,
} from './dieselRequest';

interface DieselState {
  readonly request: Loaded<DieselRequest>;
  /** Null until the user types. Until then, the field shows the litres from the request. */
  readonly litres: string | null;
  readonly reason: string;
  readonly issued: string;
  readonly supplier: string;
  /** Empty means today. */
  readonly issuedOn: string;
  readonly receipt: string;
  readonly message: ShownMessage;
}

/** What the office can do with one diesel request. Each action returns true if the request may have changed. */
export interface OfficeDieselViewModel extends ViewModel<DieselState> {
  approve(): Promise<boolean>;
  reject(): Promise<boolean>;
  changeLitres(): Promise<boolean>;
  confirmIssue(): Promise<boolean>;
}

/**
 * An emptied field stays empty, since only null falls through to the request. There, approved
 * litres come before suggested ones: '400' approved and '350' suggested show '400'.
 */
export function getDisplayedLitres({ litres, request: { value } }: DieselState): string {
  return litres ?? (value?.approvedLitres || value?.suggestedLitres || '');
}

export function createOfficeDieselViewModel(token: string, id: string): OfficeDieselViewModel {
  const viewModel: ViewModel<DieselState> = createViewModel<DieselState>(
    {
      request: LOADING,
      litres: null,
      reason: '',
      issued: '',
      supplier: '',
      issuedOn: '',
      receipt: '',
      message: NOTHING_TOLD,
    },
    // The request itself shows successful steps. So every message here is an error or a warning.
    (text, isError) => setState({ message: { text, isError, isWarning: !isError } }),
  );
  const { getState, setState } = viewModel.store;
  autoLoadField(viewModel, 'request', {
    dependsOn: [apiPath`/fleet/diesel-requests/${id}`],
    load: () => withReadableError(fetchDieselRequest(token, id), 'Diesel request could not be loaded.'),
  });

  /** `sent` empties the fields of the form that were saved. */
  async function take(step: DieselRequestAction, body: JsonRecord, sent: Partial<DieselState>, button: string) {
    // JSON has no NaN and would turn it into null, so an unreadable amount has to be stopped here.
    // Bodies without amounts, such as a rejection, pass.
    if (Object.values(body).some(Number.isNaN)) {
      setState({ message: { text: UNREADABLE_AMOUNT, isError: true } });
      return false;
    }
    // Remembers the request that the user acted on. `reload` overwrites the one in the store, so
    // reading it later would compare the new request with itself.
    const before = getState().request.value;
    return viewModel.runAction(
      'step',
      async () => {
        const reload = async () => {
          const now = await fetchDieselRequest(token, id);
          setState({ request: ready(now) });
          // If the status or a quantity differs, the fields count as saved. If nothing differs,
          // they keep their values so the user can try again. Without an earlier request there is
          // nothing to compare, and they are emptied.
          if (!before || formatDieselRequestStatus(now) !== formatDieselRequestStatus(before)) setState(sent);
          return now;
        };
        // Used for the 'issue' step alone. Going from '100' to '160' issued litres shows that the
        // confirmation arrived.
        const isIssued = (now: DieselRequest) => now.issuedLitres !== before?.issuedLitres;
        const unclear = await sendDieselRequestAction(
          token,
          id,
          step,
          body,
          reload,
          step === 'issue' ? isIssued : undefined,
        );
        // Covers the confirmed case, in which the comparison inside `reload` may not have emptied
        // the fields.
        if (!unclear) setState(sent);
        return unclear;
      },
      'The diesel request was not changed. No fuel was bought.',
      button,
    );
  }

  // Shared by the three actions that send a reason. Null makes the litres field follow the request
  // again.
  const decided = { litres: null, reason: '' };
  return {
    ...viewModel,
    // Sends the litres that the field shows, so approving without typing accepts the approved or
    // suggested litres of the request.
    approve: () => {
      const approved_litres = parseAmountInput(getDisplayedLitres(getState()));
      return take('decide', { action: 'approve', approved_litres, reason: getState().reason }, decided, 'approve');
    },
    // Sends no litres. A reason of spaces alone is replaced by 'Rejected'.
    reject: () =>
      take('decide', { action: 'reject', reason: getState().reason.trim() || 'Rejected' }, decided, 'reject'),
    changeLitres: () => {
      const approved_litres = parseAmountInput(getDisplayedLitres(getState()));
      return take('approved-litres', { approved_litres, reason: getState().reason }, decided, 'change');
    },
    // Without a loaded request there are no orders, and the body then has only the typed supplier.
    // Supplier and date aren't emptied afterwards, so they are ready for the next confirmation.
    confirmIssue: () =>
      take(
        'issue',
        buildDieselIssueBody(getState(), getState().request.value?.orders ?? []),
        { issued: '', receipt: '' },
        'issue',
      ),
  };
}
