import { apiPath } from '@/core/http/apiPath';
import type { ViewModel } from '@/core/view-models/viewModel';
import type { PickedDocument } from '@/platform/documentPicker';
import {
  type AllocationBoardState,
  type AllocationForm,
  createAllocationBoardInternals,
} from './allocationBoardInternals';
import { createAllocationFormActions } from './allocationFormActions';
import { type AllocationCard, moveCancelled, readSavedAllocationCard } from './allocationLanes';
import { createTruckPdfActions } from './truckPdfActions';

export interface AllocationBoardViewModel extends ViewModel<AllocationBoardState> {
  openForm(card: AllocationCard, kind: AllocationForm['kind']): void;
  change(changes: Partial<AllocationForm>): void;
  /** Asks first if the user has entered something. */
  closeForm(): Promise<void>;
  save(): Promise<void>;
  cancelAllocation(card: AllocationCard): Promise<void>;
  uploadPdf(card: AllocationCard, file: PickedDocument): Promise<void>;
  shareStoredPdf(card: AllocationCard, fallback: string): Promise<void>;
}

export function createAllocationBoardViewModel(token: string): AllocationBoardViewModel {
  const internals = createAllocationBoardInternals(token);
  const { viewModel, changeCards, putCard, write } = internals;
  return {
    ...viewModel,
    ...createAllocationFormActions(internals),
    ...createTruckPdfActions(internals),

    async cancelAllocation({ truckId }) {
      await viewModel.runAction(truckId, async () => {
        const path = apiPath`/trucks/allocation-board/${truckId}/cancel`;
        const card = readSavedAllocationCard(await write('cancel', truckId, path, {}));
        if (card) putCard(card);
        else changeCards((cards) => moveCancelled(cards, truckId));
        viewModel.store.setState(({ form }) => (form?.truckId === truckId ? { form: null } : {}));
      }, ['Not cancelled', 'The waiting allocation could not be cancelled.']);
    },
  };
}
