/*
 * Saves the template in the editor. Typed searches become location ids first, then the draft is
 * checked, and a template that trips already use needs the user's consent. A new template is
 * created once, with retries recognised by its draft id, while an opened one is fetched again,
 * merged with what colleagues have saved and then replaced. The user can type or open something
 * else during the requests, so later changes to the draft and its stored copy apply only if the
 * `draftId` still matches.
 */
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { mergeFormWithLatest, requireLatestRecord } from '@/core/view-models/mergeFormWithLatest';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import {
  commitSearchIntoIds,
  findLocationsByIds,
  formatMileagePair,
  type MileagePair,
  normalizeLocationName,
} from './locationSearch';
import { MILEAGE_TEMPLATES_PATH, type MileageSetupInternals } from './mileageSetupInternals';
import {
  changeTemplateDraft,
  changeTemplateDraftIfOpen,
  isMileageSetupSaving,
  SAVE_IN_PROGRESS,
  updateSavedTemplate,
} from './mileageSetupState';
import { requireSavedValuesMatch, saveNewRecordOnce } from './saveNewRecordOnce';
import {
  buildMileagePairs,
  buildTemplateBody,
  buildVisibleMileagePairs,
  type MileageTemplate,
  type MileageTemplateDraft,
  readMileageTemplateDraft,
} from './template';
import { MISSING_PAIR_MESSAGE, type MileageFieldKey, validateMileageTemplate } from './templateChecks';
import { TEMPLATE_FORM_PARTS } from './templateFormParts';

export async function saveTemplate(internals: MileageSetupInternals): Promise<void> {
  const { viewModel, reads } = internals;
  const { getState } = viewModel.store;
  // The busy check comes first because `isReadyToSave` already changes the draft and may show a
  // message.
  if (isMileageSetupSaving(getState()) || !isReadyToSave(internals)) return;
  // Read after `isReadyToSave`, which has just put the ids of typed locations into the draft. An
  // earlier copy would lack them.
  const { draft, stored: opened, templates } = getState();
  // Looks up the locations at each call, since `store` may have reloaded them in between.
  const includedIn = (template: MileageTemplateDraft) =>
    buildMileagePairs(template, getState().locations.value ?? []).filter(({ excluded }) => !excluded);
  const snapshots = templates.value?.find(({ id }) => id === draft.id)?.snapshots ?? 0;
  await viewModel.runAction(
    'template',
    async () => {
      // Only trip snapshots make a template shared. Driver rates alone don't lead to the question.
      const isShared = draft.id !== '' && snapshots > 0;
      if (isShared && !(await confirmShared(includedIn(draft)))) return undefined;
      // Cleared before the request, because typing while it runs sets `isTyped` again through
      // `change`. Clearing it after the answer would hide those newer changes from the discard
      // question.
      changeTemplateDraftIfOpen(viewModel, draft, () => ({ isTyped: false }));
      const stored = await store(internals, { draft, opened, isShared }).catch((error: unknown) => {
        // After a failure the draft counts as unsaved again, and the message of an earlier save is
        // removed.
        changeTemplateDraftIfOpen(viewModel, draft, () => ({ isTyped: true, saved: '' }));
        throw error;
      });
      const kept = draft.id ? 'kept this template' : 'stored';
      const saved = `Saved. ${includedIn(stored).length} pair(s) ${kept}. Existing trip snapshots were not changed.`;
      // The next save takes the PUT path because `store` looks at the id of this stored copy.
      updateSavedTemplate(viewModel, stored);
      // Writes only the id and the message, so whatever was typed during the save stays.
      changeTemplateDraftIfOpen(viewModel, draft, () => ({ id: stored.id, saved }));
      // Needs the id that was just set. Without one, the loader returns an empty list.
      if (!draft.id) void reads.rates();
      return saved;
    },
    'Template was not saved. Typed values were kept.',
    SAVE_IN_PROGRESS,
  );
}

/** Turns typed searches into chosen locations first. Returns whether the template can then be saved. */
function isReadyToSave({ viewModel, host }: MileageSetupInternals): boolean {
  const { draft, locations } = viewModel.store.getState();
  const places = locations.value ?? [];
  const origin = commitSearchIntoIds(draft.originSearch, places, draft.originIds);
  const destination = commitSearchIntoIds(draft.destinationSearch, places, draft.destinationIds);
  // A search that became ids completely is emptied. If something is left over, the whole typed
  // text stays for the user to correct. This happens even if the save is then refused.
  changeTemplateDraft(viewModel, {
    originIds: origin.ids,
    destinationIds: destination.ids,
    originSearch: origin.leftoverQuery && draft.originSearch,
    destinationSearch: destination.leftoverQuery && draft.destinationSearch,
  });
  // Read again, since `draft` still has the ids from before the change above.
  const now = viewModel.store.getState().draft;
  const refuse = (message: string, field: MileageFieldKey) => {
    host.onMessage(message, 'err');
    host.goTo(field);
    return false;
  };
  if (origin.error) return refuse(origin.error, 'origin');
  if (destination.error) return refuse(destination.error, 'destination');
  // Only the first issue is reported, and the user is taken to its field.
  const [issue] = validateMileageTemplate(now, buildVisibleMileagePairs(now, places));
  if (issue) return refuse(issue.message, issue.field);
  // Uses the locations loaded here, not the pairs from the server: those may belong to the last saved version.
  return buildMileagePairs(now, places).some(({ excluded }) => !excluded) || refuse(MISSING_PAIR_MESSAGE, 'pairs');
}

function confirmShared(included: readonly MileagePair[]): Promise<boolean> {
  return confirmAction(
    `${included.length} pair(s) share this template`,
    `Editing updates ${included.map(formatMileagePair).join(', ')}. Historical snapshots stay. Continue?`,
    { confirmText: 'Continue' },
  );
}

interface Saving {
  readonly draft: MileageTemplateDraft;
  /** The template as it was when opened. Null for a new one. */
  readonly opened: MileageTemplateDraft | null;
  readonly isShared: boolean;
}

/** Returns the template as it was saved. */
async function store(
  internals: MileageSetupInternals,
  { draft, opened, isShared }: Saving,
): Promise<MileageTemplateDraft> {
  const { token, viewModel, reads } = internals;
  const { getState } = viewModel.store;
  // Built at the time of sending, so that the labels include locations which `withLatest` has
  // reloaded.
  const bodyOf = (sent: MileageTemplateDraft) => buildTemplateBody(sent, getState().locations.value ?? [], isShared);
  const correct = async (id: string, sent: MileageTemplateDraft): Promise<MileageTemplateDraft> => {
    const reply = await mutateAuthedResource('PUT', apiPath`/mileage/templates/${id}`, token, bodyOf(sent));
    // If the reply has no id, the known one is kept.
    return { ...sent, id: (isJsonRecord(reply) && fieldText(reply.id)) || id };
  };
  if (opened?.id) return correct(opened.id, await withLatest(internals, draft, opened));
  const stored = await saveNewRecordOnce<MileageTemplate>(token, {
    path: MILEAGE_TEMPLATES_PATH,
    body: bodyOf(draft),
    form: `mileage template ${draft.draftId}`,
    title: `The template ${draft.name.trim()}`,
    // Evaluated at each call, so after `read` it returns the reloaded rows.
    rows: () => getState().templates.value ?? [],
    read: reads.templates,
    // The name is compared in normalized form and the start date exactly. Two templates called
    // 'Route' that start on 2027-01-01 and 2027-02-01 are different ones.
    isAlike: ({ name, from }, sent) =>
      normalizeLocationName(name) === normalizeLocationName(fieldText(sent.name)) && from === sent.effective_from,
  });
  // An earlier attempt with other values can be corrected by a PUT, but only with an id. Without
  // one this throws, and the user has to look at the list.
  if (stored.isEarlier && !stored.id) requireSavedValuesMatch(stored, draft.name);
  return stored.isEarlier ? correct(stored.id, draft) : { ...draft, id: stored.id };
}

/** Returns the template to send: the user's changes on top of what colleagues have saved since it was opened. */
async function withLatest(
  { token, viewModel, reads }: MileageSetupInternals,
  draft: MileageTemplateDraft,
  opened: MileageTemplateDraft,
): Promise<MileageTemplateDraft> {
  const { locations } = viewModel.store.getState();
  const reply = await requireLatestRecord(fetchAuthedResource(apiPath`/mileage/templates/${opened.id}`, token));
  // Takes over the `draftId` of the open draft, as `updateSavedTemplate` would ignore the latest
  // version under another one.
  const latest = readMileageTemplateDraft(reply, opened.id, draft.draftId);
  const places = [...latest.originIds, ...latest.destinationIds];
  // Finding fewer locations than ids, such as 2 for a, b and c, means that the loaded list lacks
  // one. Its label and pairs would be missing without a reload.
  if (findLocationsByIds(locations.value ?? [], places).length < places.length) await reads.locations();
  const lay = (typed: MileageTemplateDraft) => mergeFormWithLatest(TEMPLATE_FORM_PARTS, { opened, typed, latest });
  // Merges into the draft as it is now, which may hold newer typing than the `draft` being saved.
  // The version to send is merged separately below.
  changeTemplateDraftIfOpen(viewModel, draft, (now) => lay(now).form);
  updateSavedTemplate(viewModel, latest);
  const { form, requireNoClash } = lay(draft);
  // Throws only after the editor and the stored copy have taken in the latest version. The next
  // save therefore compares with values the user has been told about, and the same clash doesn't
  // stop it again.
  requireNoClash();
  return form;
}
