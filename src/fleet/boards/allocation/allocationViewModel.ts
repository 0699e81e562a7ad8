import { apiPath } from '@/core/http/apiPath';
import type { ViewModel } from '@/core/view-models/viewModel';
import type { ChosenDocument } from '@/platform/documentPicker';
import { createAllocationForms } from './allocationForms';
import { type AllocationForm, type AllocationState, createAllocationInternals } from './allocationInternals';
import { type AllocationCard, moveCancelled, readWrittenCard } from './allocationLanes';
import { createCardPdf } from './cardPdf';

export interface AllocationViewModel extends ViewModel<AllocationState> {
  openForm(card: AllocationCard, kind: AllocationForm['kind']): void;
  change(changes: Partial<AllocationForm>): void;
  /** Asks first if the user has entered something. */
  closeForm(): Promise<void>;
  save(): Promise<void>;
  cancelAllocation(card: AllocationCard): Promise<void>;
  uploadPdf(card: AllocationCard, file: ChosenDocument): Promise<void>;
  shareStoredPdf(card: AllocationCard, fallback: string): Promise<void>;
}

export function createAllocationViewModel(token: string): AllocationViewModel {
  const internals = createAllocationInternals(token);
  const { viewModel, changeCards, putCard, write } = internals;
  return {
    ...viewModel,
    ...createAllocationForms(internals),
    ...createCardPdf(internals),

    async cancelAllocation({ truckId }) {
      await viewModel.runAction(truckId, async () => {
        const path = apiPath`/trucks/allocation-board/${truckId}/cancel`;
        const card = readWrittenCard(await write('cancel', truckId, path, {}));
        if (card) putCard(card);
        else changeCards((cards) => moveCancelled(cards, truckId));
        viewModel.store.setState(({ form }) => (form?.truckId === truckId ? { form: null } : {}));
      }, ['Not cancelled', 'The waiting allocation could not be cancelled.']);
    },
  };
}
