/*
 * Converts mileage templates between the server's records, the rows of the saved list and the
 * draft in the editor. Missing fields in a reply become empty text, zero or a default, so reading
 * doesn't depend on a complete record. The draft keeps amounts as typed text, which is parsed when
 * the request body is built. Pairs are derived from the chosen location ids and the loaded
 * locations, so both have to be known before there are any.
 */
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { amountOrNull, amountOrZero } from '@/core/money/amounts';
import { formatDecimalAmountTyping, parseAmountInput } from '@/core/money/amountTyping';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import { readIsoDay } from '@/core/time/readIsoDay';
import type { PickerChoice } from '@/ui/typeahead/choicePickerProps';

import { findLocationsByIds, localMileagePairs, type MileageLocation, type MileagePair } from './locationSearch';
import {
  activeStages,
  allocatedTotal,
  findCommonStageMode,
  type MileageStageDraft,
  makeStage,
  parseStageValue,
} from './stageCards';

/** A row in the list of saved templates. */
export interface MileageTemplate {
  readonly id: string;
  readonly name: string;
  readonly isActive: boolean;
  readonly origin: string;
  readonly destination: string;
  readonly total: number;
  /**
   * The supplier's name, or the id if the reply has no name. `supplierName` stays empty then, so
   * the search doesn't match ids.
   */
  readonly supplier: string;
  readonly supplierName: string;
  readonly from: string;
  readonly to: string;
  /**
   * Text for display: the stages joined by ' · ', or only their number, such as '3 stages', if the
   * reply doesn't list them.
   */
  readonly stages: string;
  /**
   * Above 0, saving a change to the template asks for confirmation first.
   */
  readonly snapshots: number;
  readonly driverRates: number;
}

export function readMileageTemplate(row: JsonRecord): MileageTemplate {
  const text = (name: string) => fieldText(row[name]);
  // A percentage is shown as it was sent, so 'Gate' with 40 becomes 'Gate 40%'. Any other mode is
  // treated as an amount of money.
  const stages = readRecords(row.stages).map(({ name, mode, value }) =>
    [fieldText(name), mode === 'percent' ? `${fieldText(value)}%` : formatMoneyWhole(amountOrZero(value))].join(' '),
  );
  // Only an explicit `active: false` makes a template inactive. If the field is missing, it counts
  // as active.
  return {
    id: text('id'),
    name: text('name'),
    isActive: row.active !== false,
    origin: text('origin'),
    destination: text('destination'),
    total: amountOrZero(row.totalAmount),
    supplier: text('supplierName') || text('supplierId'),
    supplierName: text('supplierName'),
    from: readIsoDay(row.effectiveFrom),
    to: readIsoDay(row.effectiveTo),
    stages: stages.join(' · ') || `${text('stageCount') || 0} stages`,
    snapshots: amountOrZero(row.tripSnapshots),
    driverRates: amountOrZero(row.driverRateCount),
  };
}

export function filterMileageTemplates(rows: readonly MileageTemplate[], search: string): readonly MileageTemplate[] {
  // An empty search becomes '', which every text includes, so all rows stay.
  const wanted = search.trim().toLowerCase();
  return rows.filter(({ name, origin, destination, supplierName }) =>
    [name, origin, destination, supplierName].join(' ').toLowerCase().includes(wanted),
  );
}

/** Whether trips or driver rates use the template. If so, it can be deactivated but not deleted. */
export function isTemplateUsed({ snapshots, driverRates }: MileageTemplate): boolean {
  return snapshots > 0 || driverRates > 0;
}

/** The template in the editor. */
export interface MileageTemplateDraft {
  /** New for each template that is opened or started, so that a late answer never changes another template. */
  readonly draftId: string;
  /** Empty for a template that isn't saved yet. */
  readonly id: string;
  readonly name: string;
  /**
   * The label as it was last saved. It is sent only if the chosen ids give no label from the
   * loaded locations.
   */
  readonly originLabel: string;
  readonly destinationLabel: string;
  readonly originIds: readonly string[];
  readonly destinationIds: readonly string[];
  /**
   * Typed text that hasn't become an id yet. Saving tries to turn it into `originIds` first.
   */
  readonly originSearch: string;
  readonly destinationSearch: string;
  /**
   * Keys of the pairs that are left out, such as 'a>b'.
   */
  readonly excluded: readonly string[];
  /** The saved pairs of origin and destination. Shown until the locations have loaded. */
  readonly serverPairs: readonly MileagePair[];
  /**
   * The typed text. If all filled stages are amounts, their sum is sent instead.
   */
  readonly total: string;
  /** The saved total, which may be more exact than the form's. Null once the total or a stage was changed. */
  readonly storedTotal: number | null;
  readonly from: string;
  readonly supplier: PickerChoice;
  /**
   * May contain empty cards, which `activeStages` leaves out of totals and requests.
   */
  readonly stages: readonly MileageStageDraft[];
  /** The message after the last save. */
  readonly saved: string;
  /** Whether there are unsaved changes. */
  readonly isTyped: boolean;
}

/**
 * Also the base for a loaded template, so fields that the reply doesn't fill, such as the
 * searches, start empty instead of keeping values of the template before.
 */
export function emptyDraft(draftId: string): MileageTemplateDraft {
  return {
    draftId,
    id: '',
    name: '',
    originLabel: '',
    destinationLabel: '',
    originIds: [],
    destinationIds: [],
    originSearch: '',
    destinationSearch: '',
    excluded: [],
    serverPairs: [],
    total: '',
    storedTotal: null,
    from: businessDay(),
    supplier: { id: '', label: '' },
    stages: [makeStage()],
    saved: '',
    isTyped: false,
  };
}

/**
 * A pair is excluded only if the server sends exactly true. A missing flag means that it is
 * included.
 */
export function readMileagePairs(value: unknown): readonly MileagePair[] {
  return readRecords(value).map((pair) => ({
    key: fieldText(pair.key),
    originName: fieldText(pair.originName),
    destinationName: fieldText(pair.destinationName),
    excluded: pair.excluded === true,
  }));
}

/**
 * A reply that isn't a record gives an empty draft with the asked id. The caller chooses
 * `draftId`: a new one when a template is opened, the current one when a newer version is compared
 * with the open draft.
 */
export function readMileageTemplateDraft(reply: unknown, askedId: string, draftId: string): MileageTemplateDraft {
  const row = isJsonRecord(reply) ? reply : {};
  const text = (name: string) => fieldText(row[name]);
  // Ids that arrive as numbers become text, so 7 and '7' are the same, and empty ones are dropped.
  const ids = (list: unknown) => (Array.isArray(list) ? list.map(fieldText).filter(Boolean) : []);
  const serverPairs = readMileagePairs(row.pairs);
  // Each stage gets a new card id from `makeStage`. The approval has to be overwritten, because a
  // new card starts with true.
  const stages = readRecords(row.stages).map(
    (stage): MileageStageDraft => ({
      ...makeStage(stage.mode === 'percent' ? 'percent' : 'fixed'),
      name: fieldText(stage.name),
      value: formatDecimalAmountTyping(fieldText(stage.value), -1),
      requiresApproval: stage.requiresApproval === true,
      geofence: fieldText(stage.geofence),
    }),
  );
  const empty = emptyDraft(draftId);
  // Without a readable start date the draft takes the current business day, and without stages it
  // gets one empty card.
  return {
    ...empty,
    id: text('id') || askedId,
    name: text('name'),
    originLabel: text('origin'),
    destinationLabel: text('destination'),
    originIds: ids(row.origin_ids),
    destinationIds: ids(row.destination_ids),
    serverPairs,
    excluded: serverPairs.filter(({ excluded }) => excluded).map(({ key }) => key),
    total: formatDecimalAmountTyping(text('totalAmount')),
    storedTotal: amountOrNull(row.totalAmount),
    from: readIsoDay(row.effectiveFrom) || empty.from,
    supplier: { id: text('supplierId'), label: text('supplierName') },
    stages: stages.length > 0 ? stages : empty.stages,
  };
}

/**
 * Excluded pairs stay in the result with their flag set, so callers that need only the included
 * ones have to filter.
 */
export function buildMileagePairs(
  draft: MileageTemplateDraft,
  locations: readonly MileageLocation[],
): readonly MileagePair[] {
  const { originIds, destinationIds, excluded } = draft;
  return localMileagePairs(
    findLocationsByIds(locations, originIds),
    findLocationsByIds(locations, destinationIds),
    excluded,
  );
}

export function buildVisibleMileagePairs(
  draft: MileageTemplateDraft,
  locations: readonly MileageLocation[],
): readonly MileagePair[] {
  const pairs = buildMileagePairs(draft, locations);
  if (pairs.length > 0) return pairs;
  // The flag comes from the draft instead of the saved pair, so a pair that the user has just
  // switched shows its new state.
  return draft.serverPairs.map((pair) => ({ ...pair, excluded: draft.excluded.includes(pair.key) }));
}

function draftTotal({ stages, total, storedTotal }: MileageTemplateDraft): number {
  // A `storedTotal` of null or 0 is passed over. For example, a saved 100.55 is sent as it is, but
  // after its only stage is changed to 200 the sum 200 is sent. Percentages, mixed modes and a
  // draft without filled stages use the typed total.
  return storedTotal || (findCommonStageMode(stages) === 'fixed' ? allocatedTotal(stages) : parseAmountInput(total));
}

/** The request body. `isShared` means that trips already use the template, and the user has confirmed the change. */
export function buildTemplateBody(
  draft: MileageTemplateDraft,
  locations: readonly MileageLocation[],
  isShared: boolean,
) {
  // Prefers the current labels of the locations, joined by commas, over the saved label.
  const labelOf = (ids: readonly string[], known: string) =>
    joinFilled(
      findLocationsByIds(locations, ids).map(({ label }) => label),
      ', ',
    ) || known;
  return {
    name: draft.name,
    origin_label: labelOf(draft.originIds, draft.originLabel),
    destination_label: labelOf(draft.destinationIds, draft.destinationLabel),
    origin_ids: draft.originIds,
    destination_ids: draft.destinationIds,
    excluded_pair_keys: draft.excluded,
    currency: 'TZS',
    total_amount: draftTotal(draft),
    supplier_id: draft.supplier.id,
    effective_from: draft.from,
    edit_mode: isShared ? 'update_shared' : null,
    stages: buildStagesBody(draft.stages),
  };
}

export function buildStagesBody(stages: readonly MileageStageDraft[]) {
  // Empty cards are dropped before numbering, so A, an empty card and B become 1 and 2. The order
  // of the cards is the order of the stages, and a blank geofence is sent as null.
  return activeStages(stages).map((stage, at) => ({
    sequence: at + 1,
    name: stage.name.trim(),
    mode: stage.mode,
    value: parseStageValue(stage),
    requires_approval: stage.requiresApproval,
    geofence_label: stage.geofence.trim() || null,
  }));
}
