import { createLatestGate } from '@/core/actions/latestGate';
import { LOADING, type Loaded } from '@/core/actions/loaded';
import { createDesk, type Desk } from '@/core/desks/desk';
import { readInto } from '@/core/desks/readInto';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, fetchAuthedResourcePost, mutateAuthedResource } from '@/core/http/authedCalls';
import { newRequestKey } from '@/core/http/submissionKey';
import { fieldText, isJsonRecord, recordsIn } from '@/core/json/jsonRecord';
import type { HrMessage } from '@/hr/shell/hrShell';
import { confirmAction, confirmDiscard } from '@/ui/dialogs/confirmAction';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import {
  commitSearchIntoIds,
  type MileageLocation,
  normalName,
  pairWords,
  unpackMileageLocations,
} from './locationSearch';
import { requireAsSent, storeNew } from './storeNew';
import {
  emptyDraft,
  isTemplateUsed,
  type MileageTemplate,
  openedDraft,
  pairsOfDraft,
  readPairs,
  readTemplateRow,
  shownPairs,
  type TemplateDraft,
  templateBody,
} from './template';
import { type MileageFieldKey, NO_PAIR, templateIssues } from './templateChecks';
import {
  driverOption,
  firstOverstay,
  firstRate,
  type MileageDriverRate,
  type OverstayDraft,
  type OverstayLocation,
  overstayBody,
  type RateDraft,
  rateBody,
  readDriverRate,
  readOverstayPlace,
} from './waitingPay';

export interface MileageSetupState {
  readonly templates: Loaded<readonly MileageTemplate[]>;
  readonly locations: Loaded<readonly MileageLocation[]>;
  readonly places: Loaded<readonly OverstayLocation[]>;
  /** Of the open template. */
  readonly rates: Loaded<readonly MileageDriverRate[]>;
  readonly drivers: Loaded<readonly TypeaheadOption[]>;
  readonly draft: TemplateDraft;
  readonly newLocation: string;
  readonly rate: RateDraft;
  readonly overstay: OverstayDraft;
}

export interface MileageSetupDesk extends Desk<MileageSetupState> {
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

interface Host {
  readonly onMessage: HrMessage;
  /** Brings a field into view. */
  goTo(field: MileageFieldKey): void;
}

const TEMPLATES = '/mileage/templates';
const LOCATIONS = '/mileage/locations';
const RATES = '/mileage/driver-rates';
const OVERSTAY = '/mileage/overstay/locations';
/** What holds back the other saves of the panel. */
const SAVING = 'saving';

export function isSaving({ busy }: { readonly busy: ReadonlyMap<string, string> }): boolean {
  return [...busy.values()].includes(SAVING);
}

export function createMileageSetupDesk(token: string, { onMessage, goTo }: Host): MileageSetupDesk {
  const first: MileageSetupState = {
    templates: LOADING,
    locations: LOADING,
    places: LOADING,
    rates: LOADING,
    drivers: LOADING,
    draft: emptyDraft(newRequestKey()),
    newLocation: '',
    rate: firstRate(),
    overstay: firstOverstay(),
  };
  const desk = createDesk(first, (text, isError) => onMessage(text, isError ? 'err' : 'ok'));
  const { getState, setState, subscribe } = desk.store;
  const openings = createLatestGate();
  const previews = createLatestGate();

  const readTemplates = readInto<MileageSetupState, 'templates'>(desk, 'templates', {
    of: [TEMPLATES],
    ask: async () => recordsIn(await fetchAuthedResource(TEMPLATES, token)).map(readTemplateRow),
    failure: 'Mileage templates could not be loaded.',
  });
  const readLocations = readInto<MileageSetupState, 'locations'>(desk, 'locations', {
    of: [LOCATIONS],
    ask: async () => unpackMileageLocations(await fetchAuthedResource(LOCATIONS, token)),
  });
  const readPlaces = readInto<MileageSetupState, 'places'>(desk, 'places', {
    of: ['/mileage/configuration'],
    async ask() {
      const reply = await fetchAuthedResource('/mileage/configuration', token);
      return recordsIn(isJsonRecord(reply) ? reply.overstayLocations : []).map(readOverstayPlace);
    },
  });
  const readRates = readInto<MileageSetupState, 'rates'>(desk, 'rates', {
    of: [RATES],
    async ask() {
      const { id } = getState().draft;
      if (!id) return [];
      const query = new URLSearchParams({ template_id: id });
      return recordsIn(await fetchAuthedResource(`${RATES}?${query}`, token)).map(readDriverRate);
    },
  });
  readInto<MileageSetupState, 'drivers'>(desk, 'drivers', {
    of: ['/hr/employees'],
    ask: async () => recordsIn(await fetchAuthedResource('/hr/employees', token)).flatMap(driverOption),
  });

  const places = () => getState().locations.value ?? [];
  const change = (part: Partial<TemplateDraft>) => setState(({ draft }) => ({ draft: { ...draft, ...part } }));
  /** Only while the editor still holds the template that `draft` was of. */
  const changeIfOpen = ({ draftId }: TemplateDraft, part: (now: TemplateDraft) => Partial<TemplateDraft>) => {
    const now = getState().draft;
    if (now.draftId === draftId) change(part(now));
  };

  /** Shows what one driver gets for the template that is open now. */
  function begin(draft: TemplateDraft): void {
    openings.enter();
    setState(({ rate }) => ({ draft, rates: LOADING, rate: { ...firstRate(), stage: rate.stage, from: rate.from } }));
    void readRates();
  }

  function reset(): void {
    begin(emptyDraft(newRequestKey()));
    setState({ newLocation: '' });
  }

  async function askPairs(): Promise<readonly string[]> {
    const pass = previews.enter();
    const { draft } = getState();
    const reply = await fetchAuthedResourcePost(`${TEMPLATES}/preview-pairs`, token, pairsQuery(draft), {
      onlyReads: true,
    });
    const found = isJsonRecord(reply) ? reply : {};
    if (!pass.current) return [];
    changeIfOpen(draft, () => ({ serverPairs: readPairs(found.pairs) }));
    return Array.isArray(found.blocked) ? found.blocked.map((text) => fieldText(text) || 'A pair was blocked.') : [];
  }

  let asked = '';
  subscribe(({ draft }) => {
    const query = JSON.stringify(pairsQuery(draft));
    if (query === asked) return;
    asked = query;
    if (draft.originIds.length === 0 || draft.destinationIds.length === 0) return;
    askPairs().then(
      ([blocked]) => blocked && onMessage(blocked, 'err'),
      () => undefined,
    );
  });

  /** Typed searches become chosen places first. True when what is left can be saved. */
  function isReadyToSave(): boolean {
    const { draft } = getState();
    const origin = commitSearchIntoIds(draft.originSearch, places(), draft.originIds);
    const destination = commitSearchIntoIds(draft.destinationSearch, places(), draft.destinationIds);
    change({
      originIds: origin.ids,
      destinationIds: destination.ids,
      originSearch: origin.leftoverQuery && draft.originSearch,
      destinationSearch: destination.leftoverQuery && draft.destinationSearch,
    });
    const now = getState().draft;
    const issues = templateIssues(now, shownPairs(now, places()));
    const refuse = (message: string, field: MileageFieldKey) => {
      onMessage(message, 'err');
      goTo(field);
      return false;
    };
    if (origin.error) return refuse(origin.error, 'origin');
    if (destination.error) return refuse(destination.error, 'destination');
    const [issue] = issues;
    if (issue) return refuse(issue.message, issue.field);
    // The server's pairs show what was stored: it is saved only with places that are known here.
    return pairsOfDraft(now, places()).some(({ excluded }) => !excluded) || refuse(NO_PAIR, 'pairs');
  }

  /** Gives the template's id. */
  async function store(draft: TemplateDraft, isShared: boolean): Promise<string> {
    const body = templateBody(draft, places(), isShared);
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
      read: readTemplates,
      isAlike: ({ name, from }, sent) =>
        normalName(name) === normalName(fieldText(sent.name)) && from === sent.effective_from,
    });
    if (stored.isEarlier && !stored.id) requireAsSent(stored, draft.name);
    return stored.isEarlier ? correct(stored.id) : stored.id;
  }

  return {
    ...desk,
    change: (part) => change({ ...part, isTyped: true }),
    async openTemplate(id) {
      if (getState().draft.isTyped && !(await confirmDiscard('template'))) return;
      const pass = openings.enter();
      await desk.press(
        `open ${id}`,
        async () => {
          const reply = await fetchAuthedResource(apiPath`/mileage/templates/${id}`, token);
          if (!pass.current) return undefined;
          const draft = openedDraft(reply, id, newRequestKey());
          begin(draft);
          goTo('name');
          return `Opened ${draft.name}. Existing trip snapshots were not changed.`;
        },
        'This template could not be opened.',
        SAVING,
      );
    },
    async saveTemplate() {
      if (isSaving(getState()) || !isReadyToSave()) return;
      const { draft, templates } = getState();
      const included = pairsOfDraft(draft, places()).filter(({ excluded }) => !excluded);
      const snapshots = templates.value?.find(({ id }) => id === draft.id)?.snapshots ?? 0;
      await desk.press(
        'template',
        async () => {
          const isShared = draft.id !== '' && snapshots > 0;
          if (isShared) {
            const isSure = await confirmAction(
              `${included.length} pair(s) share this template`,
              `Editing updates ${included.map(pairWords).join(', ')}. Historical snapshots stay. Continue?`,
              { confirmText: 'Continue' },
            );
            if (!isSure) return undefined;
          }
          changeIfOpen(draft, () => ({ isTyped: false }));
          const id = await store(draft, isShared).catch((error: unknown) => {
            changeIfOpen(draft, () => ({ isTyped: true }));
            throw error;
          });
          const kept = draft.id ? 'kept this template' : 'stored';
          const saved = `Saved. ${included.length} pair(s) ${kept}. Existing trip snapshots were not changed.`;
          changeIfOpen(draft, (now) => ({ id: id || now.id, saved }));
          if (!draft.id) void readRates();
          return saved;
        },
        'Template was not saved. Typed values were kept.',
        SAVING,
      );
    },
    async removeTemplate(row) {
      const isSure = await confirmAction(
        row.isActive ? 'Remove template' : 'Template already inactive',
        isTemplateUsed(row)
          ? 'This template has trip snapshots or driver rates. Deactivate it so history stays?'
          : 'Delete this unused template? This does not change genuine trips.',
        { confirmText: 'Continue' },
      );
      if (!isSure) return;
      await desk.press(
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
    async startNew() {
      if (!getState().draft.isTyped || (await confirmDiscard('template'))) reset();
    },
    async previewPairs() {
      await desk.press(
        'pairs',
        async () => {
          const [blocked] = await askPairs();
          if (blocked) throw new Error(blocked);
          const included = getState().draft.serverPairs.filter(({ excluded }) => !excluded).length;
          return `Preview ${included} included pair(s). Exclude any that should not share this template.`;
        },
        'Pair preview failed.',
      );
    },
    async addLocation() {
      const { newLocation, draft } = getState();
      const name = newLocation.trim();
      if (name.length < 2) return onMessage('Type the name of the location first.', 'err');
      await desk.press(
        'location',
        async () => {
          // Two places of one name could not be told apart when they are searched.
          const known = places().find(({ label }) => normalName(label) === normalName(name));
          const { id } = known ?? (await storeLocation(name));
          if (getState().newLocation === newLocation) setState({ newLocation: '' });
          if (!known) await readLocations();
          changeIfOpen(draft, ({ destinationIds }) => ({
            destinationIds: !id || destinationIds.includes(id) ? destinationIds : [...destinationIds, id],
          }));
          return `Stored location ${known?.label ?? name}. Added as a destination chip.`;
        },
        'Location was not saved.',
      );
    },
    async saveRate() {
      const { draft, rate } = getState();
      if (isSaving(getState())) return;
      const body = rateBody(draft.id, rate);
      await desk.press(
        'rate',
        async () => {
          const title = `The rate of ${rate.driver.label}`;
          const stored = await storeNew<MileageDriverRate>(token, {
            path: RATES,
            body,
            form: `driver rate ${draft.id} ${rate.driver.id} ${body.stage_sequence_no} ${rate.from}`,
            title,
            rows: () => getState().rates.value ?? [],
            read: readRates,
            isAlike: ({ driverId, stage, amount, from }, sent) =>
              driverId === sent.driver_employee_id &&
              stage === sent.stage_sequence_no &&
              amount === sent.amount &&
              from === sent.effective_from,
          });
          requireAsSent(stored, title);
          return 'Driver-specific rate stored. Existing trip snapshots were not changed.';
        },
        'Driver rate was not saved.',
        SAVING,
      );
    },
    async saveOverstay() {
      const { overstay } = getState();
      if (isSaving(getState())) return;
      await desk.press(
        'overstay',
        async () => {
          const stored = await storeNew<OverstayLocation>(token, {
            path: OVERSTAY,
            body: overstayBody(overstay),
            form: `overstay ${normalName(overstay.name)}`,
            title: overstay.name,
            rows: () => getState().places.value ?? [],
            read: readPlaces,
            isAlike: ({ name, rate, basis }, sent) =>
              normalName(name) === normalName(fieldText(sent.location_name)) &&
              rate === sent.rate_amount &&
              basis === sent.rate_basis,
          });
          requireAsSent(stored, overstay.name);
          if (getState().overstay === overstay) {
            setState({ overstay: { ...overstay, name: '', rate: '', freeDays: '7' } });
          }
          return 'Overstay location stored. Mileage templates were not changed. Existing requests keep their stored rules.';
        },
        'Overstay location was not saved. Typed values were kept.',
        SAVING,
      );
    },
    async deactivate({ id }) {
      const isSure = await confirmAction(
        'Deactivate overstay location',
        'Deactivate this overstay location? Mileage templates stay.',
        { confirmText: 'Continue' },
      );
      if (!isSure) return;
      await desk.press(
        `deactivate ${id}`,
        async () => {
          await mutateAuthedResource('POST', apiPath`/mileage/overstay/locations/${id}/deactivate`, token, {});
          return 'Overstay location deactivated.';
        },
        'Overstay location was not changed.',
      );
    },
  };

  function storeLocation(name: string) {
    return storeNew<MileageLocation>(token, {
      path: LOCATIONS,
      body: { name },
      form: `mileage location ${normalName(name)}`,
      title: `The location ${name}`,
      rows: places,
      read: readLocations,
      isAlike: ({ label }, sent) => normalName(label) === normalName(fieldText(sent.name)),
    });
  }
}

function pairsQuery({ originIds, destinationIds, excluded }: TemplateDraft) {
  return { origin_ids: originIds, destination_ids: destinationIds, excluded_pair_keys: excluded };
}
