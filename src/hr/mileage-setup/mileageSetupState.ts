import { LOADING, type Loaded } from '@/core/actions/loaded';
import { newRequestKey } from '@/core/http/submissionKey';
import type { ViewModel } from '@/core/view-models/viewModel';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import type { MileageLocation } from './locationSearch';
import { emptyDraft, type MileageTemplate, type TemplateDraft } from './template';
import {
  firstOverstay,
  firstRate,
  type MileageDriverRate,
  type OverstayDraft,
  type OverstayLocation,
  type RateDraft,
} from './waitingPay';

export interface MileageSetupState {
  readonly templates: Loaded<readonly MileageTemplate[]>;
  readonly locations: Loaded<readonly MileageLocation[]>;
  readonly places: Loaded<readonly OverstayLocation[]>;
  /** The driver rates of the open template. */
  readonly rates: Loaded<readonly MileageDriverRate[]>;
  readonly drivers: Loaded<readonly TypeaheadOption[]>;
  readonly draft: TemplateDraft;
  /** The open template as it was loaded or last saved. Null for a new one. */
  readonly stored: TemplateDraft | null;
  readonly newLocation: string;
  readonly rate: RateDraft;
  readonly overstay: OverstayDraft;
}

export function firstState(): MileageSetupState {
  return {
    templates: LOADING,
    locations: LOADING,
    places: LOADING,
    rates: LOADING,
    drivers: LOADING,
    draft: emptyDraft(newRequestKey()),
    stored: null,
    newLocation: '',
    rate: firstRate(),
    overstay: firstOverstay(),
  };
}

/** Marks a save in progress. The panel's other save buttons are disabled meanwhile. */
export const SAVING = 'saving';

export function isSaving({ busy }: { readonly busy: ReadonlyMap<string, string> }): boolean {
  return [...busy.values()].includes(SAVING);
}

export function changeDraft({ store }: ViewModel<MileageSetupState>, part: Partial<TemplateDraft>): void {
  store.setState(({ draft }) => ({ draft: { ...draft, ...part } }));
}

/**
 * Remembers the saved template, to compare the user's next changes with. Ignored if another template has been opened
 * meanwhile.
 */
export function rememberSavedTemplate({ store }: ViewModel<MileageSetupState>, stored: TemplateDraft): void {
  if (store.getState().draft.draftId === stored.draftId) store.setState({ stored });
}

/** Changes the editor's draft, unless another template has been opened since `draft`. */
export function changeIfOpen(
  viewModel: ViewModel<MileageSetupState>,
  { draftId }: TemplateDraft,
  part: (now: TemplateDraft) => Partial<TemplateDraft>,
): void {
  const now = viewModel.store.getState().draft;
  if (now.draftId === draftId) changeDraft(viewModel, part(now));
}
