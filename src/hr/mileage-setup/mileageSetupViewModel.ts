import { createLatestGate } from '@/core/actions/latestGate';
import { LOADING } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { newRequestKey } from '@/core/http/submissionKey';
import { isJsonRecord } from '@/core/json/jsonRecord';
import type { ViewModel } from '@/core/view-models/viewModel';
import { confirmAction, confirmDiscard } from '@/ui/dialogs/confirmAction';

import { createMileageSetupInternals, type Host } from './mileageSetupInternals';
import { changeDraft, type MileageSetupState, SAVING } from './mileageSetupState';
import { createPayRules } from './payRules';
import { saveTemplate } from './saveTemplate';
import { emptyDraft, isTemplateUsed, type MileageTemplate, openedDraft, type TemplateDraft } from './template';
import { createTemplatePlaces } from './templatePlaces';
import { firstRate, type OverstayLocation } from './waitingPay';

export interface MileageSetupViewModel extends ViewModel<MileageSetupState> {
  change(part: Partial<TemplateDraft>): void;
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

export function createMileageSetupViewModel(token: string, host: Host): MileageSetupViewModel {
  const internals = createMileageSetupInternals(token, host);
  const { viewModel, reads } = internals;
  const { getState, setState } = viewModel.store;
  const openings = createLatestGate();

  /** Opens a template in the editor and loads its driver rates. */
  function begin(draft: TemplateDraft): void {
    openings.enter();
    setState(({ rate }) => ({
      draft,
      stored: draft.id ? draft : null,
      rates: LOADING,
      rate: { ...firstRate(), stage: rate.stage, from: rate.from },
    }));
    void reads.rates();
  }

  function reset(): void {
    begin(emptyDraft(newRequestKey()));
    setState({ newLocation: '' });
  }

  return {
    ...viewModel,
    ...createTemplatePlaces(internals),
    ...createPayRules(internals),
    change(part) {
      const changesTotal = part.total !== undefined || part.stages !== undefined;
      changeDraft(viewModel, { ...part, isTyped: true, ...(changesTotal && { storedTotal: null }) });
    },
    saveTemplate: () => saveTemplate(internals),
    async openTemplate(id) {
      if (getState().draft.isTyped && !(await confirmDiscard('template'))) return;
      const pass = openings.enter();
      await viewModel.runAction(
        `open ${id}`,
        async () => {
          const reply = await fetchAuthedResource(apiPath`/mileage/templates/${id}`, token);
          if (!pass.current) return undefined;
          const draft = openedDraft(reply, id, newRequestKey());
          begin(draft);
          host.goTo('name');
          return `Opened ${draft.name}. Existing trip snapshots were not changed.`;
        },
        'This template could not be opened.',
        SAVING,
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
          if (getState().draft.id === row.id) reset();
          return isJsonRecord(reply) && reply.action === 'deactivated'
            ? 'Template deactivated. Trip snapshots were kept.'
            : 'Unused template deleted.';
        },
        'Template was not removed.',
        SAVING,
      );
    },
  };
}
