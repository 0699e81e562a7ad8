/*
 * Assembles the view model of the panel from the shared store, the location and rate actions, and
 * the actions on whole templates that are defined here. Opening a template, starting a new one and
 * removing the open one all end in `begin`, which replaces the draft, its stored copy and the
 * rates together. They share one guard, so the last of them wins and a template that arrives late
 * is dropped. `isTyped` in the draft decides whether opening or starting anew asks the user first.
 */
import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { LOADING } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { newRequestKey } from '@/core/http/submissionKey';
import { isJsonRecord } from '@/core/json/jsonRecord';
import type { ViewModel } from '@/core/view-models/viewModel';
import { confirmAction, confirmDiscard } from '@/ui/dialogs/confirmAction';
import { createDriverRateDraft, type OverstayLocation } from './driverPayRates';
import { createMileageRateActions } from './mileageRateActions';
import { createMileageSetupInternals, type MileageSetupHost } from './mileageSetupInternals';
import { changeTemplateDraft, type MileageSetupState, SAVE_IN_PROGRESS } from './mileageSetupState';
import { saveTemplate } from './saveTemplate';
import {
  emptyDraft,
  isTemplateUsed,
  type MileageTemplate,
  type MileageTemplateDraft,
  readMileageTemplateDraft,
} from './template';
import { createTemplateLocationActions } from './templateLocationActions';

export interface MileageSetupViewModel extends ViewModel<MileageSetupState> {
  change(part: Partial<MileageTemplateDraft>): void;
  openTemplate(id: string): Promise<void>;
  saveTemplate(): Promise<void>;
  removeTemplate(row: MileageTemplate): Promise<void>;
  startNew(): Promise<void>;
  previewPairs(): Promise<void>;
  addLocation(): Promise<void>;
  saveRate(): Promise<void>;
  saveOverstay(): Promise<void>;
  deactivate(place: OverstayLocation): Promise<void>;
}

export function createMileageSetupViewModel(token: string, host: MileageSetupHost): MileageSetupViewModel {
  const internals = createMileageSetupInternals(token, host);
  const { viewModel, reads } = internals;
  const { getState, setState } = viewModel.store;
  const openings = createLatestRequestGuard();

  /** Opens a template in the editor and loads its driver rates. */
  function begin(draft: MileageTemplateDraft): void {
    // Makes the pass of an opening that is still under way outdated. If the user opens A and then
    // starts a new template, A's reply finds `pass.current` false and changes nothing.
    openings.enter();
    // The rate form keeps `stage` and `from` for the next template, and its other fields go back
    // to their defaults.
    setState(({ rate }) => ({
      draft,
      stored: draft.id ? draft : null,
      rates: LOADING,
      rate: { ...createDriverRateDraft(), stage: rate.stage, from: rate.from },
    }));
    // Has to follow `setState`, because the loader takes the template id from the draft in the
    // store.
    void reads.rates();
  }

  function reset(): void {
    // The new key keeps late answers for the previous draft away from this one, and its first save
    // from counting as a retry of the one before.
    begin(emptyDraft(newRequestKey()));
    setState({ newLocation: '' });
  }

  return {
    ...viewModel,
    ...createTemplateLocationActions(internals),
    ...createMileageRateActions(internals),
    change(part) {
      // `draftTotal` prefers `storedTotal`, so a changed total or stage must clear it. Otherwise a
      // saved 100.55 would still be sent after the user typed 200. Comparing with undefined makes
      // an emptied total ('') count as a change too.
      const changesTotal = part.total !== undefined || part.stages !== undefined;
      changeTemplateDraft(viewModel, { ...part, isTyped: true, ...(changesTotal && { storedTotal: null }) });
    },
    saveTemplate: () => saveTemplate(internals),
    async openTemplate(id) {
      if (getState().draft.isTyped && !(await confirmDiscard('template'))) return;
      // Taken only after the user has agreed, so a refused question doesn't cancel an opening that
      // is under way.
      const pass = openings.enter();
      await viewModel.runAction(
        `open ${id}`,
        async () => {
          const reply = await fetchAuthedResource(apiPath`/mileage/templates/${id}`, token);
          if (!pass.current) return undefined;
          const draft = readMileageTemplateDraft(reply, id, newRequestKey());
          begin(draft);
          host.goTo('name');
          return `Opened ${draft.name}. Existing trip snapshots were not changed.`;
        },
        'This template could not be opened.',
        SAVE_IN_PROGRESS,
      );
    },
    async startNew() {
      if (!getState().draft.isTyped || (await confirmDiscard('template'))) reset();
    },
    async removeTemplate(row) {
      const isSure = await confirmAction(
        row.isActive ? 'Remove template' : 'Template already inactive',
        isTemplateUsed(row)
          ? 'This template has trip snapshots or driver rates. Deactivate it so history stays?'
          : 'Delete this unused template? This does not change genuine trips.',
        { confirmText: 'Continue', destructive: true },
      );
      if (!isSure) return;
      await viewModel.runAction(
        `remove ${row.id}`,
        async () => {
          const reply = await mutateAuthedResource('DELETE', apiPath`/mileage/templates/${row.id}`, token, {});
          // The id is compared after the request, so a template that was opened while it ran stays
          // in the editor.
          if (getState().draft.id === row.id) reset();
          // The server's reply decides which message is shown, not the list row that the question
          // was based on.
          return isJsonRecord(reply) && reply.action === 'deactivated'
            ? 'Template deactivated. Trip snapshots were kept.'
            : 'Unused template deleted.';
        },
        'Template was not removed.',
        SAVE_IN_PROGRESS,
      );
    },
  };
}
