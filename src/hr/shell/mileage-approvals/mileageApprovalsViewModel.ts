/*
 * Assembles the view model behind the mileage tab. The internals create the store and the reads,
 * and the decision and payment actions are built on those same internals, so all of them share one
 * state. The load takes its filter from the store, which is why `show` and `follow` must set it
 * before they read.
 */
import { LOADING } from '@/core/actions/loaded';
import type { ViewModel } from '@/core/view-models/viewModel';
import type { ShowInlineMessage } from '@/core/view-models/viewModelReads';
import { createMileageApprovalsInternals, type MileageApprovalsState } from './mileageApprovalsInternals';
import { createMileageDecisionActions } from './mileageDecisionActions';
import { createMileagePaymentActions } from './mileagePaymentActions';
import type { MileageRequest, MileageStatus } from './mileageRequests';

export interface MileageApprovalsViewModel extends ViewModel<MileageApprovalsState> {
  show(status: MileageStatus): Promise<void>;
  follow(requestId: string): Promise<void>;
  approve(request: MileageRequest): Promise<void>;
  /**
   * The first press opens the fields that the decision needs. The second one sends it. `changeSupplier` works the same
   * way.
   */
  reject(request: MileageRequest): Promise<void>;
  changeSupplier(request: MileageRequest): Promise<void>;
  openPayment(request: MileageRequest): Promise<void>;
  pay(): Promise<boolean>;
}

export function createMileageApprovalsViewModel(
  token: string,
  first: Pick<MileageApprovalsState, 'status' | 'noticedId'>,
  showInlineMessage: ShowInlineMessage,
): MileageApprovalsViewModel {
  const internals = createMileageApprovalsInternals(token, first, showInlineMessage);
  const { viewModel, readRequests } = internals;
  const { setState } = viewModel.store;
  return {
    ...viewModel,
    ...createMileageDecisionActions(internals),
    ...createMileagePaymentActions(internals),
    // `noticedId` has to be cleared because the load prefers it to `status`: if it were still set,
    // choosing 'approved' would fetch the noticed request again.
    async show(status) {
      setState({ status, noticedId: '', requests: LOADING });
      await readRequests();
    },
    // Leaves `status` alone. Once the request has arrived, the load selects the status that
    // matches it.
    async follow(noticedId) {
      setState({ noticedId });
      await readRequests();
    },
  };
}
