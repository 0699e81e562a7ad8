/*
 * Turns the user's words into a draft of a truck change, finds the records that it names, and
 * words the questions and the summary. mergeTruckEditFromText stores names as typed and clears
 * their ids, resolveTruckEditDraft fills the ids from the lists, and draftMissingField tells what
 * to ask next. A label without its id is a name that hasn't been found yet, and both merging and
 * resolving depend on that. No function alters the draft it gets: each change makes a new object.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { truckOwnerDisplayName } from '@/records/matching/truckOwners';
import { truckMatchHints } from '@/records/trucks/plateMatch';
import { normTruckPlate } from '@/records/trucks/plates';
import { readTruckOwnerDisplay } from '@/records/trucks/truckOwner';
import { readTruckRegistrationName, readTruckRegistrationNameId } from '@/records/trucks/truckRows';

import { createPhraseRegex, createPoliteExactPhraseRegex, createStartPhraseRegex } from '../../language/phrases';
import { isValidDate, readReplyDate } from '../../reading/readReplyDate';
import { platesIn } from '../../reading/readReplyPlate';
import { createReplyPartsReader } from '../../reading/replyParts';
import { findCompany } from '../companies';
import { findOwner, ownerNotFoundMessage } from '../personal/ownerNames';
import { readStoredDraft } from '../storedDraft';
import { buildTruckChoice, findTruck, readChosenPlate, type TruckChoice } from '../trucks';

/** Gives a truck another owner, or registers it under another company. */
export type TruckEditDraft = TruckChoice & {
  /** The new values. Empty if the user hasn't named any. */
  readonly ownerId?: string;
  /**
   * As typed at first, and the label of the found record once `ownerId` is set.
   */
  readonly ownerLabel?: string;
  /** The owner's recorded name. The label may also have a phone number, to tell two owners apart. */
  readonly ownerName?: string;
  /**
   * Unset while `registrationNameLabel` is only typed. A new label must clear it, or the old
   * company would be saved under the new name.
   */
  readonly registrationNameId?: string;
  readonly registrationNameLabel?: string;
  /** The last day under the old company name. */
  readonly transferDate?: string;
  /** The truck's present values. */
  readonly presentOwner?: string;
  readonly presentName?: string;
  /**
   * Compared with `registrationNameId` to tell whether the company really changes.
   */
  readonly presentNameId?: string;
};

/**
 * Shared by OPENS and `partsOf`, so a phrase added here is known to both.
 */
const OPENINGS = 'edit truck, update truck, change truck, badilisha lori, rekebisha lori';
const OPENS = createPhraseRegex(OPENINGS);
const SHOWS = createStartPhraseRegex('open, show, fungua, export, list');
/**
 * Also matches a mere mention, such as "truck owner report". That is why a start needs
 * isChangeRequest as well.
 */
const NAMED = /\btruck owner\b|\bmmiliki wa lori\b|\bregistration name\b.*\btruck\b|\bjina la usajili\b.*\blori\b/i;
const CHANGES = createPhraseRegex('badilisha, badili, edit, update, change, mmiliki mpya, owner mpya, new owner');
const OF_TRUCKS = createPhraseRegex('truck, lori, owner, mmiliki, registration, usajili');
const BARE = createPoliteExactPhraseRegex('edit truck, badilisha lori, update truck');

const partsOf = createReplyPartsReader(
  OPENINGS,
  ['transfer', 'transfer date, transfer, tarehe ya hamisho, hamisho'],
  ['owner', 'mmiliki mpya, owner mpya, new owner, truck owner, owner, mmiliki, mwenye'],
  ['registration', 'registration name, registration, jina la usajili, reg name, usajili, jina'],
  ['truck', 'truck, lori, gari, plate, namba'],
);
export const TRUCK_EDIT_PHRASES = partsOf.vocabulary;

export function isTruckEditStart(text: string): boolean {
  // Has to come first: "open truck owner" would otherwise match NAMED.
  if (SHOWS.test(text.trim())) return false;
  // A change word alone is too little. "Update registration ya T 125 DEF" has no opening phrase,
  // but "update" and "registration" together are enough.
  return OPENS.test(text) || NAMED.test(text) || (CHANGES.test(text) && OF_TRUCKS.test(text));
}

/** Does the text ask for a change, and not only mention what could be changed? */
export function isChangeRequest(text: string): boolean {
  return OPENS.test(text) || CHANGES.test(text);
}

export function isBareTruckEditStart(text: string): boolean {
  return BARE.test(text.trim());
}

/**
 * `amount` and `date` come with every stored draft and are dropped, since a truck edit has
 * neither. `nearPlates` is a list and is read apart from the texts. Anything else stored there
 * counts as no suggestions.
 */
export function readTruckEditDraft(stored: JsonRecord): TruckEditDraft {
  const {
    amount: _,
    date: __,
    ...texts
  } = readStoredDraft(
    stored,
    ...(['truckQuery', 'truckLabel', 'truckId', 'ownerId', 'ownerLabel', 'ownerName', 'registrationNameId'] as const),
    ...(['registrationNameLabel', 'transferDate', 'presentOwner', 'presentName', 'presentNameId'] as const),
  );
  return { ...texts, nearPlates: Array.isArray(stored.nearPlates) ? stored.nearPlates.map(fieldText) : undefined };
}

/** Applies a reply. All values come from `words`, the user's own words. */
export function mergeTruckEditFromText(draft: TruckEditDraft, text: string, words = text): TruckEditDraft {
  // An answer to suggested plates is read as nothing else. After T 103 DQC and T 103 DQE, "2"
  // takes the second and leaves the owner, company and date as they were.
  const chosen = readChosenPlate(draft, words);
  if (chosen) return { ...draft, ...chosen };
  const [plate = ''] = platesIn(words);
  // The plate is cut out first, so that it can't end up in the name of an owner or a company.
  const { named, bare } = partsOf(words.replace(plate, ' '));
  const afterTruck = named.truck ?? '';
  // What follows a word for truck is a plate only if it has a digit. Without one it may be the new
  // name.
  const truck = plate || (/\d/.test(afterTruck) ? afterTruck : '');
  // "Badilisha mmiliki wa lori T 125 DEF kuwa Tuvi" (change the owner of the truck T 125 DEF to Tuvi)
  const newName = truck === afterTruck ? '' : afterTruck.replace(/^(?:kuwa|awe|to)\s+/i, '');
  // In "badilisha mmiliki wa lori T 103 DQC kuwa Esther Swai" the owner's label has no value of
  // its own, so the name after the truck is used. Text without a label is an owner only while a
  // typed owner hasn't been found, which lets the user answer with just the corrected name.
  const owner = named.owner || (named.owner === '' && newName) || (draft.ownerLabel && !draft.ownerId ? bare : '');
  const isNameOpen = draft.registrationNameLabel && !draft.registrationNameId;
  // If both names are open, text without a label goes to the owner and the company stays open.
  const name = named.registration || (named.registration === '' && newName) || (!owner && isNameOpen ? bare : '');
  // Read from the whole reply, so "2026-11-30" without a label answers the question about the
  // transfer.
  const transferDate = readReplyDate(words);
  // Only what was said replaces the draft's values. "Lori T 810 DVD" changes the truck and keeps
  // the owner already typed. Each new name loses its old id and is looked up again.
  return {
    ...draft,
    ...(truck && buildTruckChoice(truck)),
    ...(owner && { ownerLabel: owner, ownerId: undefined }),
    ...(name && { registrationNameLabel: name, registrationNameId: undefined }),
    ...(transferDate && { transferDate }),
  };
}

export function startTruckEditDraft(text: string, words = text): TruckEditDraft {
  return mergeTruckEditFromText({}, text, words);
}

/**
 * `owners` and `registrationNames` may be empty if the draft has no name to look up.
 */
interface TruckEditLists {
  readonly trucks: readonly JsonRecord[];
  readonly owners: readonly JsonRecord[];
  readonly registrationNames: readonly JsonRecord[];
}

/**
 * Errors don't undo the draft: what was found is kept beside them.
 */
interface ResolvedEdit {
  readonly draft: TruckEditDraft;
  readonly errors: readonly string[];
}

/**
 * Compares the first four characters of both plates. T 103 DQE and T 103 DQC begin alike, so the
 * reason given is the different ending.
 */
function reasonFor(typed = ''): (plate: string) => string {
  const start = normTruckPlate(typed).slice(0, 4);
  return (plate) =>
    normTruckPlate(plate).startsWith(start)
      ? 'namba inafanana, herufi za mwisho tofauti'
      : 'labda herufi moja imekosewa';
}

/** Finds the truck and its present values. */
export function applyTruckMatch(draft: TruckEditDraft, trucks: readonly JsonRecord[]): ResolvedEdit {
  const { truckQuery } = draft;
  // No error here, because draftMissingField asks for the truck.
  if (!truckQuery) return { draft, errors: [] };
  const found = findTruck(trucks, draft, reasonFor(truckQuery));
  if (found.truck) {
    const { truck, choice } = found;
    const present = {
      presentOwner: readTruckOwnerDisplay(truck),
      presentName: readTruckRegistrationName(truck),
      presentNameId: readTruckRegistrationNameId(truck),
    };
    // `present` comes last, so that the values of a truck chosen earlier don't stay behind under
    // the new plate.
    return { draft: { ...draft, ...choice, ...present }, errors: [] };
  }
  const unknown = `Sikupata lori "${truckQuery}". Jaribu: ${truckMatchHints(trucks)}. Andika namba sahihi — mfano T 125 DEF.`;
  // The draft takes the suggested plates along, so the next reply can pick one by number, ending
  // or a yes.
  return { draft: { ...draft, ...found.choice }, errors: [found.isNear ? found.alert : unknown] };
}

/** Finds the records for the names in the draft. */
export function resolveTruckEditDraft(
  draft: TruckEditDraft,
  { trucks, owners, registrationNames }: TruckEditLists,
): ResolvedEdit {
  const matched = applyTruckMatch(draft, trucks);
  // If the plate is unclear, we ask for it before anything else.
  if (matched.draft.nearPlates) return matched;
  const { ownerId, ownerLabel, registrationNameId, registrationNameLabel: typedName } = draft;
  // Undefined means that there was nothing to look up, null that the search found nobody. Only
  // null leads to an error below, so the two mustn't be merged.
  const owner = !ownerId && ownerLabel ? findOwner(owners, ownerLabel) : undefined;
  const name = !registrationNameId && typedName ? findCompany(registrationNames, typedName) : undefined;
  // An owner's row without an `id` is known by its `user_id`. Both names are looked up even if one
  // fails, so the user hears of both errors at once.
  return {
    draft: {
      ...matched.draft,
      ...(owner && {
        ownerId: fieldText(owner.row.id) || fieldText(owner.row.user_id),
        ownerLabel: owner.label,
        ownerName: truckOwnerDisplayName(owner.row),
      }),
      ...(name && { registrationNameId: name.id, registrationNameLabel: name.label }),
    },
    errors: [
      ...matched.errors,
      ...(owner === null ? [ownerNotFoundMessage(owners, ownerLabel ?? '')] : []),
      ...(name === null ? [`Sikupata jina la usajili "${typedName}". Angalia Menu → Registration names.`] : []),
    ],
  };
}

/**
 * Ids are compared without regard to case. No chosen company is no change, while a truck without a
 * present company counts as changed by any chosen one.
 */
export function registrationNameChanged({ registrationNameId, presentNameId = '' }: TruckEditDraft): boolean {
  return registrationNameId !== undefined && registrationNameId.toLowerCase() !== presentNameId.toLowerCase();
}

export function draftMissingField(draft: TruckEditDraft) {
  const { truckQuery, ownerId, registrationNameId, transferDate } = draft;
  if (!truckQuery) return 'truck';
  // One of the two is enough. "owner" stands for both here, and its question offers both.
  if (!ownerId && !registrationNameId) return 'owner';
  // The date matters only if the company really changes. A new owner alone needs none.
  return registrationNameChanged(draft) && !isValidDate(transferDate ?? '') ? 'transfer_date' : null;
}

export function promptForMissing(field: string): string {
  if (field === 'truck') return 'Ni lori gani? Andika namba — mfano T 125 DEF, T125 EAY.';
  if (field === 'owner') {
    return 'Unataka kubadilisha nini? Andika owner mpya au registration name — mfano "owner Tuvi" au "registration QIM".';
  }
  // draftMissingField names only three fields, so what is left here is the transfer date.
  return (
    'Tarehe ya hamisho ya registration name? (Siku ya mwisho chini ya jina la zamani — mfano 2024-06-30). ' +
    'Andika: transfer date 2024-06-30'
  );
}

export function formatTruckEditIntro(plates = ''): string {
  return [
    'Badilisha truck owner au registration name kwa lori:',
    '• Mfano: Edit truck T 125 DEF owner Tuvi registration QIM transfer date 2024-06-30',
    '• Ukibadilisha registration name, ni lazima tarehe ya hamisho (siku ya mwisho chini ya jina la zamani)',
    '• Nikikosea herufi moja (T125 EAY vs T 125 DEF) nitakuarifu',
    ...(plates ? ['', `Lori kwenye mfumo: ${plates}`] : []),
  ].join('\n');
}

/** The truck's present values, so that the user sees what will change. */
export function formatCurrentTruckDetails({ truckLabel, presentOwner, presentName }: TruckEditDraft): string {
  return joinFilled(
    [`Lori ${truckLabel}`, presentOwner && `owner ${presentOwner}`, presentName && `registration ${presentName}`],
    ' · ',
  );
}

/**
 * Shows the new value where one was given and the present one otherwise, so an owner in the list
 * isn't necessarily a new one. The date appears only with a real change of company.
 */
export function formatTruckEditSummary(draft: TruckEditDraft): string {
  const { truckLabel, presentOwner, presentName } = draft;
  const owner = draft.ownerLabel ?? presentOwner;
  const name = draft.registrationNameLabel ?? presentName;
  return [
    'Thibitisha kubadilisha lori:',
    `• Lori: ${truckLabel || '—'}`,
    ...(owner ? [`• Owner: ${owner}`] : []),
    ...(name ? [`• Registration name: ${name}`] : []),
    ...(registrationNameChanged(draft)
      ? [`• Tarehe ya hamisho (mwisho chini ya jina la zamani): ${draft.transferDate}`]
      : []),
    `• Namba (haibadiliki): ${truckLabel || '—'}`,
  ].join('\n');
}
