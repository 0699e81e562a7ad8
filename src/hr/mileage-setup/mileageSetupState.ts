import { LOADING, type Loaded } from '@/core/actions/loaded';
import { newRequestKey } from '@/core/http/submissionKey';
import type { ViewModel } from '@/core/view-models/viewModel';
import type { TypeaheadOption } from '@/ui/typeahead/types';
import {
  createDriverRateDraft,
  createOverstayDraft,
  type DriverRateDraft,
  type MileageDriverRate,
  type OverstayDraft,
  type OverstayLocation,
} from './driverPayRates';
import type { MileageLocation } from './locationSearch';
import { emptyDraft, type MileageTemplate, type MileageTemplateDraft } from './template';

export interface MileageSetupState {
  readonly templates: Loaded<readonly MileageTemplate[]>;
  readonly locations: Loaded<readonly MileageLocation[]>;
  readonly places: Loaded<readonly OverstayLocation[]>;
  /** The driver rates of the open template. */
  readonly rates: Loaded<readonly MileageDriverRate[]>;
  readonly drivers: Loaded<readonly TypeaheadOption[]>;
  readonly draft: MileageTemplateDraft;
  /** The open template as it was loaded or last saved. Null for a new one. */
  readonly stored: MileageTemplateDraft | null;
  readonly newLocation: string;
  readonly rate: DriverRateDraft;
  readonly overstay: OverstayDraft;
}

export function createInitialMileageSetupState(): MileageSetupState {
  return {
    templates: LOADING,
    locations: LOADING,
    places: LOADING,
    rates: LOADING,
    drivers: LOADING,
    draft: emptyDraft(newRequestKey()),
    stored: null,
    newLocation: '',
    rate: createDriverRateDraft(),
    overstay: createOverstayDraft(),
  };
}

/** Marks a save in progress. The panel's other save buttons are disabled meanwhile. */
export const SAVE_IN_PROGRESS = 'saving';

export function isMileageSetupSaving({ busy }: { readonly busy: ReadonlyMap<string, string> }): boolean {
  return [...busy.values()].includes(SAVE_IN_PROGRESS);
}

export function changeTemplateDraft(
  { store }: ViewModel<MileageSetupState>,
  part: Partial<MileageTemplateDraft>,
): void {
  store.setState(({ draft }) => ({ draft: { ...draft, ...part } }));
}

/**
 * Remembers the saved template, to compare the user's next changes with. Ignored if another template has been opened
 * meanwhile.
 */
export function updateSavedTemplate({ store }: ViewModel<MileageSetupState>, stored: MileageTemplateDraft): void {
  if (store.getState().draft.draftId === stored.draftId) store.setState({ stored });
}

/** Changes the editor's draft, unless another template has been opened since `draft`. */
export function changeTemplateDraftIfOpen(
  viewModel: ViewModel<MileageSetupState>,
  { draftId }: MileageTemplateDraft,
  part: (now: MileageTemplateDraft) => Partial<MileageTemplateDraft>,
): void {
  const now = viewModel.store.getState().draft;
  if (now.draftId === draftId) changeTemplateDraft(viewModel, part(now));
}
