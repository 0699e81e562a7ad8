import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import { commitSearchIntoIds, type MileagePair, normalName, pairWords } from './locationSearch';
import { type MileageSetupRoom, TEMPLATES } from './mileageSetupRoom';
import { changeDraft, changeIfOpen, isSaving, SAVING } from './mileageSetupState';
import { requireAsSent, storeNew } from './storeNew';
import { type MileageTemplate, pairsOfDraft, shownPairs, type TemplateDraft, templateBody } from './template';
import { type MileageFieldKey, NO_PAIR, templateIssues } from './templateChecks';

/** Saves the template that the editor holds, unless something in it is wrong. */
export async function saveTemplate(room: MileageSetupRoom): Promise<void> {
  const { desk, reads } = room;
  const { getState } = desk.store;
  if (isSaving(getState()) || !isReadyToSave(room)) return;
  const { draft, templates, locations } = getState();
  const included = pairsOfDraft(draft, locations.value ?? []).filter(({ excluded }) => !excluded);
  const snapshots = templates.value?.find(({ id }) => id === draft.id)?.snapshots ?? 0;
  await desk.press(
    'template',
    async () => {
      const isShared = draft.id !== '' && snapshots > 0;
      if (isShared && !(await confirmShared(included))) return undefined;
      changeIfOpen(desk, draft, () => ({ isTyped: false }));
      const id = await store(room, draft, isShared).catch((error: unknown) => {
        changeIfOpen(desk, draft, () => ({ isTyped: true }));
        throw error;
      });
      const kept = draft.id ? 'kept this template' : 'stored';
      const saved = `Saved. ${included.length} pair(s) ${kept}. Existing trip snapshots were not changed.`;
      changeIfOpen(desk, draft, (now) => ({ id: id || now.id, saved }));
      if (!draft.id) void reads.rates();
      return saved;
    },
    'Template was not saved. Typed values were kept.',
    SAVING,
  );
}

/** Typed searches become chosen places first. True when what is left can be saved. */
function isReadyToSave({ desk, host }: MileageSetupRoom): boolean {
  const { draft, locations } = desk.store.getState();
  const places = locations.value ?? [];
  const origin = commitSearchIntoIds(draft.originSearch, places, draft.originIds);
  const destination = commitSearchIntoIds(draft.destinationSearch, places, draft.destinationIds);
  changeDraft(desk, {
    originIds: origin.ids,
    destinationIds: destination.ids,
    originSearch: origin.leftoverQuery && draft.originSearch,
    destinationSearch: destination.leftoverQuery && draft.destinationSearch,
  });
  const now = desk.store.getState().draft;
  const refuse = (message: string, field: MileageFieldKey) => {
    host.onMessage(message, 'err');
    host.goTo(field);
    return false;
  };
  if (origin.error) return refuse(origin.error, 'origin');
  if (destination.error) return refuse(destination.error, 'destination');
  const [issue] = templateIssues(now, shownPairs(now, places));
  if (issue) return refuse(issue.message, issue.field);
  // The server's pairs show what was stored: it is saved only with places that are known here.
  return pairsOfDraft(now, places).some(({ excluded }) => !excluded) || refuse(NO_PAIR, 'pairs');
}

function confirmShared(included: readonly MileagePair[]): Promise<boolean> {
  return confirmAction(
    `${included.length} pair(s) share this template`,
    `Editing updates ${included.map(pairWords).join(', ')}. Historical snapshots stay. Continue?`,
    { confirmText: 'Continue' },
  );
}

/** Gives the template's id. */
async function store(
  { token, desk, reads }: MileageSetupRoom,
  draft: TemplateDraft,
  isShared: boolean,
): Promise<string> {
  const { getState } = desk.store;
  const body = templateBody(draft, getState().locations.value ?? [], isShared);
  const correct = async (id: string) => {
    const reply = await mutateAuthedResource('PUT', apiPath`/mileage/templates/${id}`, token, body);
    return (isJsonRecord(reply) && fieldText(reply.id)) || id;
  };
  if (draft.id) return correct(draft.id);
  const stored = await storeNew<MileageTemplate>(token, {
    path: TEMPLATES,
    body,
    form: `mileage template ${draft.draftId}`,
    title: `The template ${draft.name.trim()}`,
    rows: () => getState().templates.value ?? [],
    read: reads.templates,
    isAlike: ({ name, from }, sent) =>
      normalName(name) === normalName(fieldText(sent.name)) && from === sent.effective_from,
  });
  if (stored.isEarlier && !stored.id) requireAsSent(stored, draft.name);
  return stored.isEarlier ? correct(stored.id) : stored.id;
}
